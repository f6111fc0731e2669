/*
 * Repeats the mullions, sashes, glass and glazing bars of a model window in a new one, using the
 * same operations as a designer does. It descends from the frame's opening: a divided one is split
 * alike and its parts are paired with the model's by their centres, while one with a sash is put
 * on a list. That list is worked off afterwards, and a sash's inner opening may add to it. As
 * opening numbers needn't agree between the windows, a separate search finds the counterpart of an
 * opening by its place and kind.
 */
#include "engine/operations/change/series/model_repetition.h"

#include "engine/core/engine_base.h"
#include "engine/design/glass/opening_glass.h"
#include "engine/design/hardware-choice/set_edits.h"
#include "engine/design/hardware-sets/sash_set.h"
#include "engine/design/openings/contours.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/parts/selection.h"
#include "engine/design/structure/copies.h"
#include "engine/operations/create/opening_division.h"
#include "engine/operations/create/sash_creation.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/translation/messages.h"

namespace {

void ImparteCaModelul(TOchi& opening, const TOchi& model) {
    TFereastraUsa& window = *opening.FParinteFereastraUsa;
    const TFormaNereg& shape = *model.FormaNereg();
    // The division acts on the window's selected opening, so this comes before it is constructed.
    SetOchiSel(window, opening.FNrOchi);
    TImpartNereg division(window, model.Ochiuri().size(), ppORIZONTAL);
    division.SetTipImpartire(shape.FTipImpNereg);
    // The side to divide from is found by the midpoint of the model's side, so the new opening
    // must have its shape at nearly the same place.
    if (shape.FTipImpNereg == tinLaturaUnghi && shape.FLaturaImp)
        opening.FormaNereg()->SelecteazaLatura(shape.FLaturaImp->PMijloc());
    division.InitializeazaImpartirea(false);
    // Each line is entered and confirmed before the next, as in the dialog. The arc's height
    // carries its direction as a sign: 50 with a DirBolta of -1 goes in as -50.
    for (const TImpartLat& line : shape.FDimImpartLat) {
        division.SetSimplu_EditDim(line.Dim);
        division.SetEditDreaptaImp(line.DreaptaImp);
        division.SetSimplu_EditHBolta(line.HBolta * line.DirBolta);
        division.SeteazaFiltruProfil(RO_ProfilStulp(line.Profil.TipProfil)
                                         ? TTipPrImplicitImpartire::Stulp
                                         : TTipPrImplicitImpartire::Bandou);
        division.ButtonOKClick();
    }
}

/// Mullions come one after the other, each into a part that the one before has left.
std::vector<TOchi*> UndividedParts(TOchi& opening) {
    // The list grows while it is walked, hence the index: an iterator would not survive the
    // growth. An opening split into A and B, with B split into C and D, gives itself, A, B, C, D;
    // without the divided ones A, C and D remain.
    std::vector<TOchi*> parts{&opening};
    for (size_t i = 0; i < parts.size(); ++i)
        std::ranges::copy(parts[i]->Ochiuri(), std::back_inserter(parts));
    std::erase_if(parts, std::mem_fn(&TOchi::EOchiImpartit));
    return parts;
}

class TModelRepetition {
public:
    explicit TModelRepetition(bool takesGlass) : FTakesGlass(takesGlass) {}

    void Run(TFereastraUsa& window, const TFereastraUsa& model) {
        RefaOchi(*window.Toc()->Ochi(), *model.Toc()->Ochi());
        while (!CcvDeRefacut.empty()) {
            // An inactive leaf comes with its active partner.
            auto next =
                std::ranges::find_if(CcvDeRefacut, &TOchi::FActiv, &TCcvDeRefacut::OchiModel);
            // With no active leaf left, any other is taken; its sash should have come with its
            // partner, or RefaCerceveaua throws.
            if (next == CcvDeRefacut.end())
                next = CcvDeRefacut.begin();
            // A copy, since the entry is erased and the list may grow during the call.
            const TCcvDeRefacut sash = *next;
            CcvDeRefacut.erase(next);
            RefaCerceveaua(*sash.OchiNou, *sash.OchiModel);
        }
    }

private:
    struct TCcvDeRefacut {
        TOchi* OchiNou;
        const TOchi* OchiModel;
    };

    void RefaOchi(TOchi& opening, const TOchi& model) {
        if (model.EOchiImpartit()) {
            RefaOchiuriCopil(opening, model);
        } else if (model.EOchiCuCcv()) {
            // Put off until the openings around it exist too, because placing an active leaf also
            // fills the opening of its partner.
            CcvDeRefacut.push_back({&opening, &model});
        } else {
            if (FTakesGlass)
                SchimbaSimpluTermopan(opening, model.FTermopan);
            CopiazaSprosuri(opening, model);
        }
        SetDifC_Geam(opening, model.FDifC_Geam);
        CopyFields(opening, model, &TOchi::FFixHeight, &TOchi::FAuFostSchimbariManualeInCdsSetFer,
                   &TOchi::FObsOchi, &TOchi::FIDAccLegatDeTermopan);
    }

    void RefaOchiuriCopil(TOchi& opening, const TOchi& model) {
        ImparteCaModelul(opening, model);
        std::vector<TOchi*> parts = UndividedParts(opening);
        // A line that was not accepted leaves fewer parts, and pairing them would misplace the
        // rest, so the whole repetition is given up.
        if (int(parts.size()) != model.Ochiuri().size())
            throw Exception(opening.FOVEng.RS().rsSauPierdutImpartiriLaRefacereaFerestrei);
        for (const TOchi* child : model.Ochiuri()) {
            // With new centres at 300 and 900, model parts at 310 and 890 find theirs although the
            // mullion has shifted. A part is struck off once used, so two of the model's can't
            // share it.
            const auto nearest = std::ranges::min_element(parts, {}, [&](const TOchi* part) {
                return Distanta(CentruDeGreutate(*part), CentruDeGreutate(*child));
            });
            RefaOchi(**nearest, *child);
            parts.erase(nearest);
        }
    }

    void RefaCerceveaua(TOchi& opening, const TOchi& model) {
        if (model.FActiv)
            PlaceActiveLeaf(opening, model);
        if (!opening.Rama())
            throw Exception("Cerceveaua nu a putut fi pusa");
        opening.Rama()->FMullionTooCloseToTheHandle = model.Rama()->FMullionTooCloseToTheHandle;
        RefaOchi(*opening.Rama()->Ochi(), *model.Rama()->Ochi());
    }

    static void PlaceActiveLeaf(TOchi& opening, const TOchi& model) {
        TFereastraUsa& window = *opening.FParinteFereastraUsa;
        const auto& [code, kind, brand, set] = model.FFeronerie;
        SetOchiSel(window, opening.FNrOchi);
        TCreareCercevea creation(window, model.FModDeschidere);
        creation.SetswDeschidereInterior(model.FDeschidereInterior);
        // This can switch the option on but not off: a default that is already on stays, even if
        // the model has no such profile.
        creation.FswProfilLacrimar |= !model.Rama()->FProfilLacrimar.IsEmpty();
        creation.FPlanCcv = model.Rama()->FPlanCcv;
        creation.SeteazaFeronerieDacaExista(kind, brand, set);
        // Changes made by hand to the hardware are carried over just when the new sash ended up
        // with the model's brand and set, as they refer to the contents of that set. Without the
        // model's table there is nothing to carry over.
        if (!creation.PuneCerceveaua({.cdsSetFer = model.FcdsSetFer.get(),
                                      .cdsSetFerOrig = model.FcdsSetFerOrig.get(),
                                      .CuloareFeronerieAleasa = CuloareFeronerieAleasa(model)}) ||
            opening.FFeronerie[2] != brand || opening.FFeronerie[3] != set || !model.FcdsSetFer)
            return;
        PreiaModificariSetFer(opening, model);
        PreiaModificari_BalamaUsa_Butuc_Broasca(opening, *model.FcdsSetFer);
    }

    const bool FTakesGlass;
    std::vector<TCcvDeRefacut> CcvDeRefacut;
};

} // namespace

// The model's glass is taken when both windows have default glass of the same thickness: 24 and 24
// will do, while with 24 and 40 the new window keeps its own.
void RepeatOpenings(TFereastraUsa& window, const TFereastraUsa& model, bool takesGlass) {
    TModelRepetition(takesGlass &&
                     window.FTermopanImplicit.Grosime == model.FTermopanImplicit.Grosime)
        .Run(window, model);
}

// Answers 0 when the model has no such opening or the window has none of its kind.
int OchiCelMaiApropiat(int nrOchi, const TFereastraUsa& window, const TFereastraUsa& model) {
    const TOchi* wanted = model.OchiDupaNr(nrOchi);
    if (!wanted)
        return 0;
    int nearest = 0;
    double least = 1'000'000;
    for (const TOchi* each : window.FOchiuri) {
        // The distances between the top left and bottom right corners are added: 600 by 1200
        // against 610 by 1200 at the same origin gives 0 + 10 = 10.
        const double distance =
            Distanta({each->Left(), each->Top()}, {wanted->Left(), wanted->Top()}) +
            Distanta({each->Right(), each->Bottom()}, {wanted->Right(), wanted->Bottom()});
        // An opening with a sash and the one inside that sash cover nearly the same area, so both
        // must agree on lying in a sash and on holding one. On a tie the first found stays.
        if (distance < least && !each->FParinteRama == !wanted->FParinteRama &&
            each->EOchiCuCcv() == wanted->EOchiCuCcv()) {
            least = distance;
            nearest = each->FNrOchi;
        }
    }
    return nearest;
}
