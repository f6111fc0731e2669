/*
 * Walks the frames, mullions, openings and sashes of a window and hands each bar, with its cut
 * length and pieces, to AdaugaProfilInConsum. ConsumProfileFerUsa drives the walk and holds a
 * TOfFrame round each step, so that articles are booked on the right frame. Couplings and bars
 * added to sides go through AddElement instead, which adds the bar and copies its cost and weight
 * back to the element. Labels, flags and running totals live in the shared run.Links, so they must
 * be set before a bar is added and read before the next one.
 */
#include "engine/calc/consumption/items/profile_walk.h"

#include "engine/calc/consumption/items/beads.h"
#include "engine/calc/consumption/items/glass.h"
#include "engine/calc/consumption/items/glazing_bars.h"
#include "engine/calc/consumption/items/hardware.h"
#include "engine/calc/consumption/items/profile_piece.h"
#include "engine/calc/consumption/items/sash_gaskets.h"
#include "engine/calc/consumption/order/run.h"
#include "engine/design/joints/mullion_fixing.h"
#include "engine/design/joints/sash_fit.h"
#include "engine/design/joints/side_cutting.h"
#include "engine/design/parts/frame_queries.h"
#include "engine/design/parts/reading_order.h"
#include "engine/model/additions.h"
#include "engine/model/coupling_profile.h"
#include "engine/model/glazing_bars.h"
#include "engine/model/panel.h"
#include "engine/model/side_additions.h"
#include "engine/model/window.h"
#include "engine/rules/links/bar_places.h"
#include "engine/vocabulary/names.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/numbers/rounding.h"

#include <numbers>

namespace {

/// With what the bender needs at both ends.
double LengthToBend(const TSetariOV& settings, double chord, double radius) {
    // Chord over diameter is the sine of half the arc's angle, and twice the radius times that
    // angle is the arc. A chord of 1000 with a radius of 500 gives sine 1, angle pi/2 and an arc
    // of about 1571. Above 1 asin has no value, so the angle grows in proportion to the sine,
    // which meets asin exactly at 1. A radius of 0 leaves just the two end allowances.
    const double sine = radius > 0 ? chord / (2 * radius) : 0;
    const double angle = sine >= 1 ? std::numbers::pi / 2 * sine : std::asin(sine);
    return 2 * radius * angle + 2 * settings.SetariDiverse_edtAdausLaBolte;
}

TProfileLinks WithLength(TProfileLinks bar, double length, double pieces) {
    bar.Lungime = length;
    bar.NrBuc = pieces;
    return bar;
}

// The length follows the arc where the side is arched, then loses what the joint at either end
// takes: a straight 1200 with 5 at each end goes in as 1190. Only the joint at the start is added
// here, so a corner shared by two sides isn't counted twice.
void AddSideOfFrame(TConsumptionRun& run, TLatura& side, double pieces) {
    const double length = side.AreBolta()
                              ? LengthToBend(run.Settings, side.Length(), side.RazaCerc())
                              : side.Length();
    AdaugaProfilInConsum(run,
                         {.Bar = WithLength(PlaceOfSide(side),
                                            length - JointAtStart(side) - JointAtEnd(side), pieces),
                          .ExtraLength = 2 * run.C_Sudura});
    ConsumImbinareColt(run, side);
}

// Nothing is added without a drip profile, or for a frame that sits in no opening, since the
// opening is what the length is measured on.
void AddDripBar(TConsumptionRun& run, const TRama& sash, double pieces) {
    const TProfil& profile = sash.FProfilLacrimar;
    const TOchi* holder = sash.FParinteOchi;
    if (profile.IsEmpty() || !holder)
        return;
    AdaugaProfilInConsum(
        run, {.Bar = WithLength(PlaceOfDripBar(sash), LengthOfDripBar(*holder, profile), pieces),
              .IsDeliveredByRow = true});
}

// The axis is rounded before the deductions, so their fractions stay in the result. An axis of
// 1200.4 with 20.5 off at either profile and 3 for C_Bandou12 gives 1200 - 41 - 3 = 1156. An end
// that meets an arch adds the allowance, so a mullion between two arches gets it twice.
double LengthOfMullion(const TSetariOV& settings, const TImpartLat& line) {
    const double axis =
        line.AreBolta() ? LengthToBend(settings, line.LungAx(), line.RazaCerc()) : line.LungAx();
    // The left side decides for its end; the right one is asked only where there is no left, and
    // with neither nothing is added.
    const auto forArch = [&](const TLatura* left, const TLatura* right) {
        const TLatura* side = left ? left : right;
        return side && side->AreBolta() ? settings.SetariDiverse_edtAdausLaBandouPeBolta : 0;
    };
    return RotunjesteLaIntreg(axis) - line.Profil1().C_Int - line.Profil2().C_Int -
           line.Profil.C_Bandou12() + forArch(line.St.LatInt1, line.Dr.LatInt1) +
           forArch(line.St.LatInt2, line.Dr.LatInt2);
}

void AddMullion(TConsumptionRun& run, const TBandouSort& mullion, double pieces) {
    const double length = LengthOfMullion(run.Settings, *mullion.PImpLat());
    AdaugaProfilInConsum(run, {WithLength(PlaceOfMullion(mullion), length, pieces)});
}

/// Reports a French mullion that has no sash to close against it.
bool VerificaStulpFaraCercevea(TConsumptionRun& run, const TOchi& opening) {
    // One wrong side is enough. True makes AddGlazing leave the opening without beads, bars and
    // glass.
    const bool isWrong =
        !opening.EOchiCuCcv() && (RO_ProfilStulp(opening.ProfilSt().TipProfilConsDeb) ||
                                  RO_ProfilStulp(opening.ProfilDr().TipProfilConsDeb));
    if (isWrong)
        run.Tell(run.RS.rsOchiulXAreStulpSiNuAreCercevea, {QString::number(opening.FNrOchi)});
    return isWrong;
}

/// The glass unit is an element of its own, with the bars that are inside it.
void AddGlazing(TConsumptionRun& run, TOchi& opening) {
    TTermopan& glass = opening.FTermopan;
    // Cleared before the check, so an opening that is refused keeps no figures from an earlier
    // run.
    glass.Materiale_Pret_Elm = glass.Materiale_GreutateKg_Elm = 0;
    if (VerificaStulpFaraCercevea(run, opening))
        return;
    ConsumSipciSiGarnituriOchi(run, opening);
    const TSprosuri* bars = opening.FSprosuri.get();
    // Applied bars go in before the totals are pushed, so they stay out of the glass unit's price
    // and weight; interior bars go in after it and count in them.
    if (bars && bars->FTip == tsAPLICAT)
        ConsumSprosuri(run, *bars);

    run.Links.PushAndResetPretTotal_Elm();
    // Pops when the function ends, also on an exception, and so after the two totals below are
    // read.
    const auto pop = qScopeGuard([&] { run.Links.PopPretTotal_Elm(); });
    if (bars && bars->FTip == tsINTERIOR)
        ConsumSprosuri(run, *bars);
    ConsumGeamOchi(run, opening);
    glass.Materiale_Pret_Elm = run.Links.PretTotal_Elm;
    glass.Materiale_GreutateKg_Elm = run.Links.GreutateTotalaKg_Elm;
}

/// Adds a bar that is an element of its own, and leaves its labels and its cost with it.
template <class TElement>
void AddElement(TConsumptionRun& run, TElement& element, const TProfileLinks& bar) {
    TLegaturi& links = run.Links;
    // After this reset the totals hold just this bar and its link list, which is what the element
    // takes over below.
    links.ResetPretTotal_Elm();
    links.SeteazaCodUnicElm(element.FProfil.CodUnicElement, int(bar.NrBuc));
    const QScopedValueRollback delivery(links.swLivrarePeFer, bar.LivrarePeFer);
    AdaugaProfilInConsum(run, {bar});
    element.FMateriale_Pret_Elm = links.PretTotal_Elm;
    element.FMateriale_GreutateKg_Elm = links.GreutateTotalaKg_Elm;
}

} // namespace

// FNumber must stay declared before FLabel, because the label is built from the NrRama that
// FNumber has just set. Both old values return when the object dies.
TOfFrame::TOfFrame(TLegaturi& links, const TRama& frame)
    : FNumber(links.NrRama, NrRamaInListaRame(frame)),
      FLabel(links.sSubPozitie2, frame.FParinteFereastraUsa->FSubPozitie2 + "R" +
                                     WithDigits(links.NrRama.toInt(), 2)) {}

void ConsumProfileFerUsa(TConsumptionRun& run, TFereastraUsa& window) {
    if (!window.FormaNereg())
        throw Exception(run.Produs + ": FormaNereg = nil");
    const double pieces = window.NrBucatiTotal();
    AplicaLogica_PrindereBandouCuSetariDinBazaDate(window, run.Tab.cdsProfile);
    // Every frame is cleared before the first bar is added, so a repeated run doesn't build on old
    // values.
    for (TRama* frame : window.FRame) {
        frame->FGramaj = 0;
        frame->FCodBaghetaDinFunctii.clear();
        frame->FDenBaghetaDinFunctii.clear();
    }
    for (const TRama* frame : RameSort(window)) {
        const TOfFrame booked(run.Links, *frame);
        for (TLatura* side : frame->FormaNereg()->Laturi())
            AddSideOfFrame(run, *side, pieces);
        AddDripBar(run, *frame, pieces);
    }
    for (const TBandouSort& mullion : BandouriSort(window)) {
        const TOfFrame booked(run.Links, *mullion.Ochi->RamaInCareEste());
        AddMullion(run, mullion, pieces);
    }
    for (TOchi* opening : OchiuriCuGeamSort(window)) {
        const TOfFrame booked(run.Links, *opening->RamaInCareEste());
        AddGlazing(run, *opening);
    }
    // The outer loop runs over the two steps, so the gaskets of all sashes come before the
    // hardware of the first.
    for (const auto addToSash : {ConsumGarnituriCercevea, ConsumFeronerieOchi}) {
        // Only sashes with a parent opening pass, because the opening is dereferenced below.
        for (const TRama* sash : AllThat(CcvSort(window), &TRama::FParinteOchi)) {
            const TOfFrame booked(run.Links, *sash);
            addToSash(run, *sash->FParinteOchi);
        }
    }
}

void ConsumProfilLegatura(TConsumptionRun& run, TPanou& panel, int index) {
    // The index counts from 0 and must exist; it also makes the label, so index 2 becomes L and 2
    // in three digits.
    TProfilLegatura& coupling = *panel.ProfileLegatura()[index];
    run.Links.ReseteazaVariabileI();
    if (!run.SeteazaSerieCurenta(coupling.FProfil.Serie))
        return;
    coupling.FSubPozitie = coupling.FSubPozitie2 = "L" + WithDigits(index, 3);
    run.SetSubPositions(coupling.FSubPozitie, coupling.FSubPozitie2);
    AddElement(run, coupling,
               WithLength(PlaceOfCoupling(coupling), coupling.FLungime, panel.FNrBucati));
}

void ConsumProfileSupLaturi(TConsumptionRun& run, TObjComanda& item) {
    TLegaturi& links = run.Links;
    links.ReseteazaVariabileI();
    for (const TProfileSupLatura* list : item.PrSup().Liste()) {
        TLatura& side = *list->FLatura;
        for (int number = 1; number <= list->Count(); ++number) {
            TProfilSupLatura& bar = *list->GetProfile(number);
            // The label joins side and bar number: bar 2 on side 3 is S, 3, then 2 in two digits.
            // It is in force only while this object lives, so the bar copies it at once.
            const TSubElement labelled(links, "S" + QString::number(side.NrLatura()) +
                                                  WithDigits(number, 2));
            bar.FSubPozitie = links.sSubPozitie;
            bar.FSubPozitie2 = links.sSubPozitie2;
            // Something that is no profile keeps its label but adds no material here.
            if (!bar.EsteProfil())
                continue;
            AddElement(run, bar,
                       WithLength(PlaceOfAddition(*list, number), LungPr(*list, number),
                                  item.NrBucatiTotal()));
        }
    }
}
