/*
 * Finds the rows for handle, espagnolette or lock in a sash's hardware set and works out from them
 * the handle's side, height and place. The locating functions move the cursor of the active leaf's
 * set, which both leaves use, and hand that set back standing on the row, so values must be read
 * before the next locate. Side and reference are stored in the sash by the Seteaza functions, and
 * the geometry relies on these stored fields, so they have to be set first. Heights count from the
 * rebate, and BelowRebate turns them into heights from the edge of the sash or window.
 */
#include "engine/design/hardware-sets/handle.h"

#include "engine/design/hardware-sets/hardware_sides.h"
#include "engine/design/hardware-sets/sash_set.h"
#include "engine/design/hardware-sets/table_walks.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/functions/hardware/set_rows.h"
#include "engine/model/additions.h"
#include "engine/model/order.h"
#include "engine/vocabulary/sides.h"
#include "foundation/numbers/rounding.h"

namespace {

TZDClientDataSet* OpenSetOf(const TRama& sash) {
    // A sash without an opening and a set that is closed both end as null, so callers need a
    // single test. A set that isn't null also proves that FParinteOchi may be dereferenced.
    TZDClientDataSet* set = sash.FParinteOchi ? cdsSetFerOchiActiv(*sash.FParinteOchi) : nullptr;
    return set && set->Active() ? set : nullptr;
}

TZDClientDataSet* LocateForLeaf(const TRama& sash, bool (*locate)(TDataSet&, bool)) {
    TZDClientDataSet* set = OpenSetOf(sash);
    // The set belongs to the active leaf, but FActiv is that of this leaf, so an inactive leaf
    // finds its own rows in the shared set.
    return set && locate(*set, sash.FParinteOchi->FActiv) ? set : nullptr;
}

TZDClientDataSet* LocateOnFace(const TRama& sash, decltype(&LocateTipArticol_RO_ManerInt) locate) {
    TZDClientDataSet* set = OpenSetOf(sash);
    const TOchi* leaf = sash.FParinteOchi;
    // The face follows the opening direction of the active leaf, also when the sash asked about is
    // the inactive one.
    return set && locate(*set, leaf->FActiv,
                         leaf->OchiActivOricare()->FDeschidereInterior ? pieInt : pieExt)
               ? set
               : nullptr;
}

QString HandlesOf(const TRama& sash, bool activeLeaf, const QString& column) {
    TOwnCursor set(OpenSetOf(sash));
    QStringList texts;
    ForEachSetRow(&set, [&](const TCurrentRow& row) {
        if (EsteManer(set, activeLeaf))
            texts.append(row.Text(column));
    });
    return texts.join(", ");
}

TModDeschidere OpeningModeOf(const TRama& sash) {
    return sash.FParinteOchi ? sash.FParinteOchi->FModDeschidere : mdFIX;
}

TLatura* HandleSideOf(const TRama& sash) {
    // Null for a rectangular sash, which has no shape, and for a shape whose handle side hasn't
    // been set.
    return sash.FormaNereg() ? sash.FormaNereg()->FLaturaManerCcv : nullptr;
}

// From a sash to the outermost edge below and on the right of it, with the additional profiles
// there.

double BelowSash(const TFereastraUsa& window, double bottom) {
    // Y grows downwards. With a window 1400 high, 30 of additional profiles below and a bottom at
    // 1350, the distance is 1400 + 30 - 1350 = 80.
    return window.Height() + window.PrSup().FC_TotalExtJos - bottom;
}

double RightOfSash(const TFereastraUsa& window, double right) {
    return window.Width() + window.PrSup().FC_TotalExtDr - right;
}

double MiddleOfShapedSide(const TRama& sash, TTipCotaManer from) {
    const TLatura* side = HandleSideOf(sash);
    if (!side)
        return 0;
    // Within the sash the middle is simply half the side, taken along C_Buza when counting from
    // the rebate and over the full length otherwise.
    if (from != cmDeJos)
        return (from == cmFaltCcv ? side->LengthProfileC(cpBuza) : side->Length()) / 2;
    const TFereastraUsa& window = *sash.FParinteFereastraUsa;
    const double half = side->Length() / 2;
    // The lower end of the side counts here, not the bottom of the sash. If that end lies 50 above
    // the outermost edge and the side is 1000 long, the middle is at 50 + 500 = 550.
    if (sash.FPozLaturaManer == ppSt || sash.FPozLaturaManer == ppDr)
        return BelowSash(window, side->PJos().Y) + half;
    if (sash.FPozLaturaManer != ppSus)
        return 0;
    return sash.FRefLaturaManer == ppDr ? RightOfSash(window, side->PDr().X) + half
                                        : side->PSt().X + half + window.PrSup().FC_TotalExtSt;
}

double MiddleOfRectangle(const TRama& sash, TTipCotaManer from) {
    // With a rebate height of 1200 and a C_Buza of 40 below, the middle is 600 from the rebate and
    // 640 from the edge of the sash.
    if (!HandleIsOnLevelSide(sash))
        return FaltHeight(*sash.FParinteOchi) / 2 + BelowRebate(sash, from);
    return FaltWidth(*sash.FParinteOchi) / 2 + (from == cmFaltCcv ? 0 : sash.ProfilSt().C_Buza) +
           (from == cmDeJos ? sash.Left() : 0);
}

void ScrieInaltimeManerInRand(const TRama& sash, TZDClientDataSet* set, int height) {
    // The row is sought for this leaf, whichever set was passed in. Without an espagnolette or
    // lock row there is nothing to write to.
    if (!sash.FParinteOchi->FcdsSetFer || !set || !set->Active() ||
        !LocateTipArticol_RO_CremonSauBroasca(*set, sash.FParinteOchi->FActiv))
        return;
    // Both columns get the same height, because InaltimeManerDinSet prefers InaltimeManerCeruta
    // unless it is negative when it reports the requested height.
    ChangeCurrentRow(*set, {{"InaltimeManer", height}, {"InaltimeManerCeruta", height}});
    set->MergeChangeLog();
}

/// Where the edges of an opening's own mullions meet the bar of the handle's side, along that side.
std::vector<double> MullionEdgesAtHandle(const TOchi& opening, const TRama& sash) {
    const bool isLevel = HandleIsOnLevelSide(sash);
    std::vector<double> edges;
    if (opening.FFormaNereg) {
        const int id = HandleSideOf(sash)->FProfil.IDUnicProfil;
        // Sides are compared by the id of their profile, since the opening and the sash describe
        // the same bar with different TLatura objects.
        const auto isOnBar = [id](const TLatura* side) {
            return side && side->FProfil.IDUnicProfil == id;
        };
        const auto along = [isLevel](const TPointD& point) { return isLevel ? point.X : point.Y; };
        // Each dividing line has two edges, StI and DrI, and two ends. If either edge touches the
        // bar at an end, both edge points of that end are taken, so the edges come in pairs.
        for (const TImpartLat& line : opening.FFormaNereg->FDimImpartLat) {
            if (isOnBar(line.StI.LatInt1) || isOnBar(line.DrI.LatInt1))
                edges.insert(edges.end(), {along(line.StI.P1), along(line.DrI.P1)});
            if (isOnBar(line.StI.LatInt2) || isOnBar(line.DrI.LatInt2))
                edges.insert(edges.end(), {along(line.StI.P2), along(line.DrI.P2)});
        }
        return edges;
    }
    const TPozitieProfilSDSJ side = sash.FPozLaturaManer;
    // Only mullions that run across the handle's side can end on it: vertical ones on a level
    // side, horizontal ones on an upright side. The opening must also border on the sash's own bar
    // there, not on another mullion.
    if (side == ppJos || opening.FImpartire != (isLevel ? imVERTICAL : imORIZONTAL) ||
        opening.ProfilLatura(side).IDUnicProfil != sash.FOchi->ProfilLatura(side).IDUnicProfil)
        return edges;
    // The dimensions run from axis to axis, so they add up. From a top of 100, dimensions of 400
    // and 500 put the axes at 500 and 1000; a C_Int of 20 then gives the edges 480, 520, 980 and
    // 1020. FDimImpartire needs an entry for each mullion.
    double axis = isLevel ? opening.Left() : opening.Top();
    for (size_t i = 0; const TProfil& mullion : opening.FProfilTeuri) {
        axis += opening.FDimImpartire.at(i++);
        edges.insert(edges.end(), {axis - mullion.C_Int, axis + mullion.C_Int});
    }
    return edges;
}

} // namespace

double BelowRebate(const TRama& sash, TTipCotaManer from) {
    if (from == cmFaltCcv)
        return 0;
    const TFereastraUsa& window = *sash.FParinteFereastraUsa;
    const bool toWindow = from == cmDeJos;
    // An upright side counts from below. With a C_Buza of 40 and the sash 80 above the outermost
    // edge, this gives 40 from the sash's edge and 120 from the window's.
    if (!HandleIsOnLevelSide(sash))
        return sash.ProfilJos().C_Buza + (toWindow ? BelowSash(window, sash.Bottom()) : 0);
    // On a level side the height is a horizontal distance, from the right if the reference says so
    // and from the left in all other cases, ppNu included.
    if (sash.FRefLaturaManer == ppDr)
        return sash.ProfilDr().C_Buza + (toWindow ? RightOfSash(window, sash.Right()) : 0);
    return sash.ProfilSt().C_Buza + (toWindow ? sash.Left() + window.PrSup().FC_TotalExtSt : 0);
}

// Rows

TZDClientDataSet* LocateCremonSauBroasca(const TRama& sash) {
    return LocateForLeaf(sash, LocateTipArticol_RO_CremonSauBroasca);
}

TZDClientDataSet* LocateCremonSauBroasca_OriginalInSet(const TRama& sash) {
    return LocateForLeaf(sash, LocateTipArticol_RO_CremonSauBroasca_OriginalInSet);
}

TZDClientDataSet* LocateCasetaManer(const TRama& sash) {
    return LocateForLeaf(sash, LocateTipArticol_RO_CasetaManer);
}

TZDClientDataSet* LocateMecanismStulp(const TRama& sash) {
    return LocateForLeaf(sash, LocateTipArticol_RO_MecanismStulp);
}

TZDClientDataSet* LocateManer(const TRama& sash, TPozitieProfilSDSJ side) {
    if (side == ppNu)
        return LocateForLeaf(sash, LocateTipArticol_RO_Maner);
    TZDClientDataSet* set = OpenSetOf(sash);
    // The word in the row gets its meaning from the opening, so the search receives this
    // translation along with the side it looks for.
    const auto sideOf = [&](const QString& word) {
        return PozitieLaturaDupaCampulLaturaFero(word, *sash.FParinteOchi);
    };
    return set && LocateTipArticol_RO_Maner(*set, sash.FParinteOchi->FActiv, side, sideOf)
               ? set
               : nullptr;
}

TZDClientDataSet* LocateManerInt(const TRama& sash) {
    return LocateOnFace(sash, LocateTipArticol_RO_ManerInt);
}

TZDClientDataSet* LocateManerExt(const TRama& sash) {
    return LocateOnFace(sash, LocateTipArticol_RO_ManerExt);
}

QString DenumireManer(const TRama& sash) {
    const TDataSet* handle = LocateManer(sash);
    return handle ? TCurrentRow(*handle).Text("Denumire") : QString();
}

QString DenumiriManere(const TRama& sash) {
    return HandlesOf(sash, sash.FParinteOchi && sash.FParinteOchi->FActiv, "Denumire");
}

QString DenumiriManereCcvActiva(const TRama& sash) {
    return HandlesOf(sash, true, "Denumire");
}

QString CoduriManereCcvActiva(const TRama& sash) {
    return HandlesOf(sash, true, "Cod");
}

// Its side

TPozitieManer Intoarce_PozLaturaManer(const TRama& sash) {
    // Without an espagnolette or lock row both fields stay ppNu; the opening mode is not asked in
    // that case.
    TDataSet* set = LocateCremonSauBroasca(sash);
    if (!set)
        return {};
    // Read before the filter is lifted, so that the word surely comes from the row that was
    // located.
    const QString word = TCurrentRow(*set).Text("Latura");
    set->SetFiltered(false);
    // These two words are relative to the hinges, whose side follows from the opening mode: with
    // hinges on the left, OpusBalamale gives the right. The reference stays ppNu here and for a
    // side named outright; only the fallback by opening mode supplies one.
    if (word == "Balamale")
        return {PozLaturaBalamale(sash)};
    if (word == "OpusBalamale")
        return {PozitieProfilOpus(PozLaturaBalamale(sash))};
    const TPozitieProfilSDSJ named = PozProfilDinPozitieProfilRO(word);
    return named != ppNu ? TPozitieManer{named} : Intoarce_PozLaturaManer_DupaModDeschidere(sash);
}

TPozitieManer Intoarce_PozLaturaManer_DupaModDeschidere(const TRama& sash) {
    const TModDeschidere mode = OpeningModeOf(sash);
    return {PozitieLaturaManerDupaModDeschidere(mode), ReferintaLaturaManer(mode)};
}

void Seteaza_PozLaturaManer(TRama& sash) {
    const auto [side, reference] = Intoarce_PozLaturaManer(sash);
    sash.FPozLaturaManer = side;
    sash.FRefLaturaManer = reference;
    // A side other than ppNu comes from a located row, so FParinteOchi is not null further down.
    if (side == ppNu || !sash.FormaNereg())
        return;
    sash.FormaNereg()->FLaturaManerCcv = sash.LaturaPozitie(side);
    if (TFormaNereg* around = sash.FParinteOchi->FormaNereg())
        around->FLaturaManerOchiCuCcv = around->LaturaDupaPozitie(side);
}

void Seteaza_PozLaturaManer_DupaModDeschidere(TRama& sash) {
    // Goes by the opening mode alone and leaves the handle sides in the shapes as they are, unlike
    // Seteaza_PozLaturaManer.
    const auto [side, reference] = Intoarce_PozLaturaManer_DupaModDeschidere(sash);
    sash.FPozLaturaManer = side;
    sash.FRefLaturaManer = reference;
}

TPozitieManer PozLaturaManerChiarSiFaraManer(const TRama& sash) {
    return sash.FPozLaturaManer == ppNu ? Intoarce_PozLaturaManer_DupaModDeschidere(sash)
                                        : TPozitieManer{sash.FPozLaturaManer, sash.FRefLaturaManer};
}

TLatura* LaturaManerChiarSiFaraManer(const TRama& sash) {
    return sash.LaturaPozitie(PozLaturaManerChiarSiFaraManer(sash).Latura);
}

TPozitieProfilSDSJ PozLaturaBalamale(const TRama& sash) {
    return PozitieLaturaBalamale(OpeningModeOf(sash));
}

bool HandleIsOnLevelSide(const TRama& sash) {
    return sash.FPozLaturaManer == ppSus || sash.FPozLaturaManer == ppJos;
}

double XMijlocLatManer(const TRama& sash) {
    const TLatura* side = HandleSideOf(sash);
    // A sash without a shaped handle side answers the middle of its width, even if the handle is
    // on an upright side.
    return side ? side->PMijloc().X : sash.Left() + sash.Width() / 2;
}

double YFaltJosPropriuLatManer(const TRama& sash) {
    const TLatura* side = HandleSideOf(sash);
    if (side && sash.FParinteOchi)
        return side->YFaltJosPropriu();
    // For a handle at the top, the lower end of the rebate is that of the top bar: Top 50 and
    // C_Buza 40 give 90. Otherwise it lies above the bottom bar: Bottom 1350 gives 1310.
    return sash.FPozLaturaManer == ppSus ? sash.Top() + sash.ProfilSus().C_Buza
                                         : sash.Bottom() - sash.ProfilJos().C_Buza;
}

// Its height

int InaltimeManerGasitInSet(TDataSet& set, bool corecteazaDacaEsteDinCota) {
    const TCurrentRow row(set);
    // A position measured along the handle's side from below is itself the height and wins over
    // the column. With Cota 1050 and InaltimeManer 1000 the answer is 1050; with another word in
    // Latura, or a Cota of 0, it is 1000.
    if (!set.FindField("Latura") || row.Text("Latura") != "Maner" || row.Real("Cota") <= 0 ||
        (row.Text("Referinta") != "JosDr" && row.Text("Referinta") != "JosDrLeg"))
        return row.Whole("InaltimeManer");
    const int height = ClampedInt(row.Real("Cota"));
    if (corecteazaDacaEsteDinCota && row.Whole("InaltimeManer") != height)
        (set.IsEditing() ? SetColumns : ChangeCurrentRow)(set, {{"InaltimeManer", height}});
    return height;
}

int InaltimeManerDinSet(const TRama& sash, TDetaliiCremon* details) {
    TDetaliiCremon unwanted;
    TDetaliiCremon& found = details ? *details : unwanted;
    TDataSet* set = LocateCremonSauBroasca(sash);
    // An inactive leaf often has no row of its own and then reads that of the active leaf, so
    // details may describe the active leaf's espagnolette.
    if (!set && sash.FParinteOchi && sash.FParinteOchi->Inactiv())
        if (const TRama* active = sash.FParinteOchi->OchiActivOricare()->Rama())
            set = LocateCremonSauBroasca(*active);
    // Cleared before the early return, because callers take an empty Cod or TipArt to mean that no
    // row was found.
    found.Reset();
    if (!set)
        return 0;

    const TCurrentRow row(*set);
    found.Cod = row.Text("Cod");
    found.TipArt = row.Text("TipArticol");
    found.Evitare1Bandou = row.Whole("Evitare1Bandou");
    found.Evitare2Bandou = row.Whole("Evitare2Bandou");
    // A negative InaltimeManerCeruta means that no height was requested, and the actual one stands
    // in for it.
    found.InaltimeManerCeruta =
        row.Whole(row.Whole("InaltimeManerCeruta") < 0 ? "InaltimeManer" : "InaltimeManerCeruta");
    found.InaltimeManerFalt = InaltimeManerGasitInSet(*set, false);
    found.Punct = {row.Real("PunctX"), row.Real("PunctY")};
    found.Dornmass = float(row.Real("Dornmass"));
    found.Latura = row.Text("Latura");
    found.Referinta = row.Text("Referinta");
    // This search can move the same cursor off the espagnolette row, so it has to come after all
    // reads through row.
    if (const TDataSet* box = found.Dornmass == 0 ? LocateCasetaManer(sash) : nullptr) {
        found.CodCasetaManer = TCurrentRow(*box).Text("Cod");
        found.Dornmass = float(TCurrentRow(*box).Real("Dornmass"));
    }
    // A negative height is answered as 0, which InaltimeManer treats as not named, while details
    // keep the value as read.
    return std::max(ClampedInt(found.InaltimeManerFalt), 0);
}

int InaltimeManerCerutaDinSet(const TRama& sash) {
    TDetaliiCremon details;
    InaltimeManerDinSet(sash, &details);
    return details.InaltimeManerCeruta;
}

float InaltimeManer(const TRama& sash, TTipCotaManer from, TDetaliiCremon* details) {
    TDetaliiCremon unwanted;
    TDetaliiCremon& found = details ? *details : unwanted;
    const int height = InaltimeManerDinSet(sash, &found);
    if (!sash.FParinteOchi)
        return 0;
    // A named height only needs shifting: 1000 above the rebate with 40 below it gives 1040 from
    // the sash's edge. The half-way rule applies to a height of 0 and only if a row was found,
    // which TipArt shows.
    if (height != 0 || found.TipArt.isEmpty())
        return float(height + BelowRebate(sash, from));
    const auto middle =
        float(sash.FormaNereg() ? MiddleOfShapedSide(sash, from) : MiddleOfRectangle(sash, from));
    found.InaltimeManerFalt = middle;
    return middle;
}

float InaltimeManerSiPtInactiv(const TRama& sash, TTipCotaManer from, TDetaliiCremon* details) {
    TDetaliiCremon unwanted;
    TDetaliiCremon& found = details ? *details : unwanted;
    const float own = InaltimeManer(sash, cmFaltCcv, &found);
    if (!sash.FParinteOchi || sash.FParinteOchi->FActiv || !found.Cod.isEmpty())
        return own;
    const TRama* active = sash.FParinteOchi->OchiActivOricare()->Rama();
    return active ? InaltimeManer(*active, from, &found) : own;
}

float CotaManerDeSusSt(const TRama& sash, TDetaliiCremon* details) {
    TDetaliiCremon unwanted;
    TDetaliiCremon& found = details ? *details : unwanted;
    const double height = InaltimeManer(sash, cmMargineCcv, &found);
    // This also stops a sash without an opening, whose null FParinteOchi would be dereferenced
    // next.
    if (height == 0)
        return 0;
    const TPozitieProfilSDSJ side =
        PozitieLaturaDupaCampulLaturaFero(found.Latura, *sash.FParinteOchi);
    const TPozitieProfilSDSJ from =
        PozitieLaturaDupaCampulReferintaFero(found.Referinta, side, *sash.FParinteOchi);
    // A height along the side must start at one of its two ends. A reference to the side itself or
    // to the opposite one gives no place along it.
    if (from == ppNu || from == side || from == PozitieProfilOpus(side))
        return 0;
    // The height already counts from the sash's edge, so no rebate is added. From below, with
    // Bottom 1350 and a height of 1040, Y is 310.
    return float(from == ppSt    ? sash.Left() + height
                 : from == ppDr  ? sash.Right() - height
                 : from == ppSus ? sash.Top() + height
                                 : sash.Bottom() - height);
}

void SeteazaInaltimeManerInSetFortat(TRama& sash, int cotaLaFalt) {
    if (sash.FParinteOchi)
        ScrieInaltimeManerInRand(sash, OpenSetOf(sash), cotaLaFalt);
}

void SeteazaInaltimeManerInSetOrigFortat(TRama& sash, int cotaLaFalt) {
    // The original set is kept at the active leaf's opening, but the row changed in it is the one
    // for this leaf.
    if (sash.FParinteOchi)
        ScrieInaltimeManerInRand(sash, sash.FParinteOchi->OchiActivOricare()->FcdsSetFerOrig.get(),
                                 cotaLaFalt);
}

void CorecteazaInaltimeManer(TRama& sash) {
    TDataSet* set = LocateCremonSauBroasca(sash);
    if (!set)
        return;
    const TCurrentRow row(*set);
    const double half = row.Real("MaxFalt") / 2;
    const int height = row.Whole("InaltimeManer");
    // With MaxFalt 2000 and LungFalt 2400, a height of 1200 leaves 1200 on both sides, more than
    // the half of 1000, and becomes 1000. A height of 1500 leaves only 900 above and stays. A
    // MaxFalt of 0 changes nothing.
    if (half > 0 && half < height && half < row.Real("LungFalt") - height)
        ChangeCurrentRow(*set, {{"InaltimeManer", int(half)}});
}

double CotaDebitareCapatManer(const TRama& sash) {
    const TPozitieProfilSDSJ side = sash.FPozLaturaManer;
    TComandaCFU* order = sash.ParinteComanda();
    // Rectangular sashes have no TLatura for the handle and so answer 0.
    if (!order || !HandleSideOf(sash))
        return 0;
    TOwnCursor cuts(&order->FcdsDimDebGen);
    if (!cuts.Find("PozFerUsa;IDUnicProfil",
                   {sash.FParinteFereastraUsa->FPozitie, HandleSideOf(sash)->FProfil.IDUnicProfil}))
        return 0;
    // A bar runs clockwise from its end A to its end B.
    const bool atEndB = HandleIsOnLevelSide(sash)
                            ? (side == ppSus) == (sash.FRefLaturaManer == ppDr)
                            : side == ppDr;
    const QString end = atEndB ? "B" : "A";
    return TCurrentRow(cuts).Real("C_Dif" + end) + TCurrentRow(cuts).Real("C_Sudura" + end);
}

bool VerificaMullionTooCloseToTheHandle(TRama& sash, const TPointD& handle,
                                        const TDetaliiCremon& details) {
    // A reference to the sash's own field, cleared at once, so an early return doesn't leave an
    // older answer behind.
    bool& tooClose = sash.FMullionTooCloseToTheHandle = false;
    if (sash.FPozLaturaManer == ppNu || (sash.FormaNereg() && !HandleSideOf(sash)))
        return false;
    // The two offsets may come in either order. With -100 and 150 and the handle at 900, the band
    // runs from 800 to 1050, both limits included.
    const auto [from, to] = std::minmax(details.Evitare1Bandou, details.Evitare2Bandou);
    const double place = HandleIsOnLevelSide(sash) ? handle.X : handle.Y;
    for (const TOchi* opening : sash.FParinteFereastraUsa->FOchiuri)
        if (opening == sash.Ochi() || sash.FOchi->IsChild(opening))
            for (const double edge : MullionEdgesAtHandle(*opening, sash))
                tooClose |= edge >= place + from && edge <= place + to;
    return tooClose;
}

void Seteaza_PozLaturaManer_LaToateCercevelele(TFereastraUsa& window) {
    // Sides are read anew from the sets, so a sash whose set has no espagnolette or lock row loses
    // its stored side.
    for (TRama* sash : window.Cercevele())
        Seteaza_PozLaturaManer(*sash);
}
