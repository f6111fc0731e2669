/*
 * Changes the bars of a finished window, and what depends on them, without building the window
 * again. A bar is recorded several times, once for each opening and contour it borders, so a
 * change has to reach all those records; they are found through the window's openings and, for
 * shaped windows, matched by IDUnicProfil. Cladding and its remarks also go down from a panel to
 * its windows and connecting bars. Flags are raised by some of these functions and not by others,
 * and only the corner joints are followed by a new calculation of points.
 */
#include "engine/design/structure/window_profiles.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/lookup_lists.h"
#include "engine/core/seams/rules.h"
#include "engine/core/settings/settings.h"
#include "engine/design/joints/corner_joints.h"
#include "engine/design/openings/contours.h"
#include "engine/design/parts/mullions.h"
#include "engine/design/parts/window_lookups.h"
#include "engine/design/structure/division.h"
#include "engine/model/additions.h"
#include "engine/model/panel.h"

namespace {

/// All records of its bars: each opening and its contour have their own of those around them.
std::vector<TProfil*> BarsOfWindow(const TFereastraUsa& window) {
    // These point into the openings themselves, so writing through them changes the window. They
    // hold only as long as no opening is removed or rebuilt.
    std::vector<TProfil*> bars;
    for (TOchi* opening : window.FOchiuri) {
        std::ranges::copy(opening->ProfileLaturi(), std::back_inserter(bars));
        std::ranges::copy(opening->ProfileBandouri(), std::back_inserter(bars));
        if (opening->FFormaNC_Int)
            for (TLatura* side : opening->FFormaNC_Int->Laturi())
                bars.push_back(&side->FProfil);
    }
    return bars;
}

// Openings for which EOchiInToc is false, those in sashes, are served with inOuterFrame false.
void SetBeadKind(TFereastraUsa& window, bool inOuterFrame, const QString& kind) {
    window.RaiseFlags();
    for (TOchi* opening : window.FOchiuri)
        if (opening->EOchiInToc() == inOuterFrame)
            opening->FTipSipciSiGarnituri = kind;
}

} // namespace

void AplicaTProfilInToataFerestra(TFereastraUsa& window, TProfil profile) {
    if (!window.FormaNereg())
        return;
    // This walk doesn't go into sashes, so their bars keep their records. The whole record is
    // replaced, not just the fields that differ.
    for (TOchi* opening : OchiuriPrinParcurgereRecursiva(window))
        for (const auto& bars : {opening->ProfileLaturi(), opening->ProfileBandouri()})
            for (TProfil* bar : bars)
                if (bar->IDUnicProfil == profile.IDUnicProfil)
                    *bar = profile;
}

void SeteazaCodOtelTocLatura(TFereastraUsa& window, int nrLatura, const TCodDenOtel& steel,
                             const QString& functieDXF, bool swIx) {
    TOchi& root = *window.Toc()->Ochi();
    // A number without a side gives null, and then nothing changes.
    TProfil* bar = ItemAt(root.ProfileLaturi(), nrLatura);
    if (!bar)
        return;
    bar->CodOtel = steel.Cod;
    bar->DenOtel = steel.Den;
    bar->swIx = swIx;
    if (!window.FormaNereg())
        bar->FuncDXFOtel = functieDXF;
    // The record in the root is changed first and then put on the side, so that it already carries
    // the new steel.
    PuneProfilPeLatura(root, nrLatura, *bar);
}

void RefaceImbinariColtInTocLaProfileDiferite(TFereastraUsa& window) {
    TBazaDateCDS& catalogue = window.FOVEng.TabConsDeb();
    // The series has to be chosen before the joints are read. The catalogue is the engine's, so it
    // stays on this series afterwards.
    catalogue.SeteazaSerie(window.FSerieProfile);
    TZDClientDataSet& joints = *catalogue.cdsImbinariColt;
    if (!window.FormaNereg() || !joints.Active() || joints.IsEmpty())
        return;
    for (TOchi* opening : OchiuriPrinParcurgereRecursiva(window)) {
        SeteazaImbinarileLaColturi(joints, *opening->FFormaNereg, true, false);
        RefaceImbinariBandouriNereg(*opening);
        CalculeazaPuncteInterioare(*opening); // its bars are drawn as they meet now
    }
}

// Cladding

void SchimbaCuloarePlacare(TObjComanda& item, const TCuloare& cladding) {
    TPanou* panel = AsPanel(item);
    // A window that has the cladding already keeps its remark and its flags. A panel goes on
    // regardless, as single windows in it may have another one.
    if (!panel && cladding.Culoare == item.FCuloarePlc)
        return;
    item.RaiseFlags();
    item.FCuloarePlc = cladding.Culoare;
    // The remark belonged to the former cladding.
    item.FCuloarePlcObs.clear();
    if (!panel) {
        for (TProfil* bar : BarsOfWindow(AsWindow(item)))
            bar->SchimbaCuloarePlacare(cladding);
        for (TProfileSupLatura* list : item.PrSup().Liste())
            list->SchimbaCuloarePlacare(cladding);
        return;
    }
    // Each window decides for itself again whether anything changes.
    for (TFereastraUsa* window : panel->FerestreUsi())
        if (window->FSerieProfile == panel->FSerieProfile)
            SchimbaCuloarePlacare(*window, cladding);
    for (TProfilLegatura* bar : panel->ProfileLegatura())
        if (bar->FProfil.Serie == panel->FSerieProfile)
            bar->FProfil.SchimbaCuloarePlacare(cladding);
}

void Set_CuloarePlcObs(TObjComanda& item, const QString& obs, const QString& culDeVerificat) {
    // This doesn't decide about the bars: each is asked for its own cladding, which may differ
    // from the item's.
    if (item.FCuloarePlc == culDeVerificat)
        item.FCuloarePlcObs = obs;
    if (const TPanou* panel = AsPanel(item)) {
        for (TFereastraUsa* window : panel->FerestreUsi())
            Set_CuloarePlcObs(*window, obs, culDeVerificat);
        for (TProfilLegatura* bar : panel->ProfileLegatura())
            bar->FProfil.Set_CuloarePlcObs(obs, culDeVerificat);
        return;
    }
    for (TProfil* bar : BarsOfWindow(AsWindow(item)))
        bar->Set_CuloarePlcObs(obs, culDeVerificat);
    for (TProfilSupLatura* bar : item.PrSup().ProfileSupLaturi())
        bar->FProfil.Set_CuloarePlcObs(obs, culDeVerificat);
}

// What goes with the bars

void SetTipSGTocImplicita(TFereastraUsa& window, const QString& value) {
    // Even an unchanged value is passed on, which brings openings with a kind of their own back to
    // it.
    window.FTipSGTocImplicita = value;
    SetBeadKind(window, true, value);
}

void SetTipSGCcvImplicita(TFereastraUsa& window, const QString& value) {
    window.FTipSGCcvImplicita = value;
    SetBeadKind(window, false, value);
}

void SeteazaScurgere(TFereastraUsa& window, const QString& cod, const QString& denumire) {
    if (cod == window.FCodTipScurgere && denumire == window.FTipScurgere)
        return;
    TDataSet& kinds = window.FOVEng.StrLists().cdsScurgereSerii(window.FSerieProfile);
    // Locate also moves to the row it finds, and the fields below are read from there. The code
    // goes first, and an empty one isn't searched for, so the name decides then.
    if (!kinds.Active() ||
        !((!cod.isEmpty() && kinds.Locate("Cod", cod)) || kinds.Locate("TipScurgere", denumire)))
        return;
    window.RaiseFlags();
    // Both values come from the table, so code and name always belong to the same row, even if the
    // caller's name was out of date.
    window.FCodTipScurgere = kinds.FieldByName("Cod").AsString();
    window.FTipScurgere = kinds.FieldByName("TipScurgere").AsString();
}

void ActualizeazaTipFereastra(TFereastraUsa& window, TStringTreeNode* messages) {
    // Without a function in the settings, the type that was chosen stays.
    if (!window.FOVEng.SetariOV().Liste_edtFunctieAutomataTipFereastra.isEmpty())
        window.FTipFereastra = window.FOVEng.Rules().FunctieAutomataTipFereastra(window, messages);
}
