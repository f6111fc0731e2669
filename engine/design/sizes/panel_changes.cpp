#include "engine/design/sizes/panel_changes.h"

#include "engine/design/accessories/accessory_functions.h"
#include "engine/design/accessories/window_accessories.h"
#include "engine/design/glass/window_glass.h"
#include "engine/model/accessories.h"
#include "engine/model/additions.h"

void TPanou::SchimbaTermopan(TTermopan glass, QString denTermDeSchimbat) {
    MarkChanged();
    for (TFereastraUsa* window : FerestreUsi())
        window->SchimbaTermopan(glass, denTermDeSchimbat);
    if (denTermDeSchimbat.isEmpty() || denTermDeSchimbat == FTermopanImplicit.Denumire)
        FTermopanImplicit = std::move(glass);
}

void TPanou::SchimbaCuloarePlacare(TCuloare cladding) {
    RaiseFlags();
    FCuloarePlc = cladding.Culoare;
    FCuloarePlcObs.clear();
    for (TFereastraUsa* window : FerestreUsi())
        if (window->FSerieProfile == FSerieProfile)
            window->SchimbaCuloarePlacare(cladding);
    for (TProfilLegatura* bar : ProfileLegatura())
        if (bar->FProfil.Serie == FSerieProfile)
            bar->FProfil.SchimbaCuloarePlacare(cladding);
}

void TPanou::Set_CuloarePlcObs(const QString& obs, const QString& culDeVerificat) {
    if (FCuloarePlc == culDeVerificat)
        FCuloarePlcObs = obs;
    for (TFereastraUsa* window : FerestreUsi())
        window->Set_CuloarePlcObs(obs, culDeVerificat);
    for (TProfilLegatura* bar : ProfileLegatura())
        bar->FProfil.Set_CuloarePlcObs(obs, culDeVerificat);
}

void SchimbaTipSprosuri(TPanou& panel, const TArticolSpros& article, double cTotal,
                        TCuloriSpros colours) {
    for (TFereastraUsa* window : panel.FerestreUsi())
        SchimbaTipSprosuri(*window, article, cTotal, colours);
}

// Accessories

void RefaceAccAsociateCuTermopaneDacaTrebuie(TPanou& panel) {
    for (TFereastraUsa* window : panel.FerestreUsi())
        RefaceAccAsociateCuTermopaneDacaTrebuie(*window);
}

void RefaceDimensiuniAccPePanou(const TPanou& panel) {
    for (TAccesoriu& accessory : panel.Accesorii().FAccesorii) {
        const bool spansPanel =
            accessory.TipSelectieOchi == u"Tocul ferestrei (inclusiv panou)" ||
            accessory.TipSelectieOchi == u"Dimensiunea totala a ferestrei (inclusiv panou)";
        if (accessory.PozitieFerUsa <= 0 && spansPanel)
            CalculeazaSiSeteazaCoteAcc(accessory, &panel, {});
    }
}

std::vector<int> RefaceCuloriAccesorii(TPanou& panel) {
    std::vector<int> failed;
    TAccesorii& list = panel.Accesorii();
    for (int index = 0; index < list.Count(); ++index)
        if (list.FAccesorii[index].SchimbAutoCuloare && !list.FereastraDeCareApartine(index) &&
            !RefaceCuloareAcc(list, index))
            failed.push_back(index);
    return failed;
}

void TPanou::StergePrSupCaAccDacaAccNuMaiExista() {
    FPrSup->DeleteBarsWithoutAccessory();
}

// Prices

void InsumeazaVariabileAdausuri(TPanou& panel) {
    panel.FVariabileAdausuri = panel.FVariabileAdausuriFaraFer;
    for (TVariabila& variable : panel.FVariabileAdausuri)
        for (const TFereastraUsa* window : panel.FerestreUsi())
            variable.Val += ValueOfFirstVariable(window->FVariabileAdausuri, variable.Den);
}
