/*
 * Swaps the profile of one bar for another that the user picks in a dialog. The dialog is handed a
 * SQL condition, built from the kind of the bar and, unless a setting lifts it, from its width,
 * along with catalogue tables set to the bar's series. The chosen record overwrites the old one in
 * place through the references in the bar's description, after which the joints at both ends are
 * set again. The tables are shared with the dialog, so their series has to be restored before the
 * joints are searched.
 */
#include "engine/operations/change/profile_replacement.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/joints/corner_joints.h"
#include "engine/design/openings/opening_queries.h"
#include "engine/design/shapes/shape_changes.h"
#include "engine/model/model_state.h"
#include "engine/vocabulary/profile_filters.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/sql/text.h"
#include "foundation/text/conversions.h"

namespace {

// The parentheses hold the OR together when the width condition is added with AND.
QString EitherOf(const QString& one, const QString& other) {
    return '(' + one + " OR " + other + ')';
}

bool IsOfSash(const TProfilDeSchimbat& bar) {
    return bar.Rama && bar.Rama->FParinteOchi;
}

// The kinds are tested in this order, so a mullion inside a sash is offered mullions and not sash
// profiles. An empty answer, for other bars outside a sash, means no restriction by kind.
QString FilterByKind(const TProfilDeSchimbat& bar, const TSetariOV& settings) {
    const QString column = "Tip_Profil";
    const QString& type = bar.Profil.TipProfil;
    if (RO_ProfilBandou(type) || RO_ProfilStulp(type))
        return EitherOf(bar.Ochi && bar.Ochi->EOchiInToc() ? RO_FiltruBandouPtToc(column)
                                                           : RO_FiltruBandouPtCcv(column),
                        RO_FiltruStulp(column));
    if (RO_ProfilToc(type) || RO_ProfilPrag(type))
        return settings.SetariDiverse_cbxPermiteSchimbTocPrag
                   ? EitherOf(RO_FiltruToc(column), RO_FiltruPrag(column))
                   : '(' + (RO_ProfilToc(type) ? RO_FiltruToc(column) : RO_FiltruPrag(column)) +
                         ')';
    if (!IsOfSash(bar))
        return {};
    return EitherOf(settings.SetariDiverse_cbxPermiteSchimbCcvIntExt ? RO_FiltruCcv(column)
                    : bar.Rama->DeschidereInterior()                 ? RO_FiltruCcvInterior(column)
                                                                     : RO_FiltruCcvExterior(column),
                    RO_FiltruCcvBandou(column));
}

/// The sides of a frame are to stay equally wide, but for a threshold.
QString FilterByWidth(const TProfilDeSchimbat& bar) {
    // A bar without a side, such as a mullion, has no width to keep.
    const QString& type = bar.Profil.TipProfil;
    if (!bar.Latura || !(IsOfSash(bar) || RO_ProfilToc(type) || RO_ProfilPrag(type)))
        return {};
    const TLatura& side = *bar.Latura;
    // The search starts at the right neighbour, so that the width comes from another side of the
    // frame rather than from the bar being replaced.
    const TLatura* ofFrame =
        FirstThat(side.FParinteFormaN->LaturiDeLa(*side.LDr()),
                  [](const TLatura& each) { return RO_ProfilToc(each.FProfil.TipProfilConsDeb); });
    // A sash side is measured by itself, as is a side for which no frame profile was found. If
    // what remains is a threshold, there is no width to hold to.
    const TProfil& reference = (IsOfSash(bar) || !ofFrame ? side : *ofFrame).FProfil;
    if (RO_ProfilPrag(reference.TipProfilConsDeb))
        return {};
    const QString sameWidth = "C_Total=" + RealInTextCuPunct(reference.C_Total);
    // A frame side next to others 70 wide gets just "C_Total=70". A threshold may also give way to
    // another threshold of whatever width, recognised by Tip_Profil where TipProfilConsDeb is
    // blank.
    if (!RO_ProfilPrag(side.FProfil.TipProfil))
        return sameWidth;
    return sameWidth + " OR " + RO_FiltruPrag("TipProfilConsDeb") +
           " OR ((TipProfilConsDeb='' OR TipProfilConsDeb IS NULL) AND " +
           RO_FiltruPrag("Tip_Profil") + ')';
}

TProfileOferite OfferedFor(const TProfilDeSchimbat& bar) {
    const TSetariOV& settings = bar.FerUsa.FOVEng.SetariOV();
    TProfileOferite offered;
    offered.Filtru = FilterByKind(bar, settings);
    if (!settings.SetariDiverse_cbxPermiteSchimbTocCcv_C_TotalDiferita)
        AdaugaConditieAND(offered.Filtru, FilterByWidth(bar));
    if (const TImpartLat* line = bar.ImpLat) {
        offered.Orientare = line->EsteOrizontal()  ? ppORIZONTAL
                            : line->EsteVertical() ? ppVERTICAL
                                                   : ppDIAGONAL;
        offered.CodLatInt1 = line->Profil1().Cod;
        offered.CodLatInt2 = line->Profil2().Cod;
    }
    return offered;
}

// The neighbour first takes over the bar's identifier for the corner they share, so both records
// name the same joint. The bar is P2 in the first call and P1 in the second, hence the flag for
// its far end: P2P3 to the right, then P0P1 to the left.
void JoinToNeighbours(const TProfilDeSchimbat& bar, TDataSet& joints) {
    using enum TProfile0123Coliniare;
    const TLatura* side = bar.Latura;
    const bool isTurned = side && side->ParinteOchi() && EOchiInTocCuDescExt(*side->ParinteOchi());
    if (!bar.PrSt.IsEmpty()) {
        bar.PrSt.IDUnicImbinareDr = bar.Profil.IDUnicImbinareSt;
        SeteazaImbinarileLaColturiP1P2(
            joints, bar.PrSt, bar.Profil,
            {isTurned, side && side->EsteColiniaraCuLaturaDr() ? P2P3Coliniare : Nu, true});
    }
    if (!bar.PrDr.IsEmpty()) {
        bar.PrDr.IDUnicImbinareSt = bar.Profil.IDUnicImbinareDr;
        SeteazaImbinarileLaColturiP1P2(
            joints, bar.Profil, bar.PrDr,
            {isTurned, side && side->FEsteColiniaraCuLaturaSt ? P0P1Coliniare : Nu, true});
    }
}

} // namespace

bool SchimbaProfil(const TProfilDeSchimbat& bar, IFormSelectieSchimbareProfil* dialog) {
    TBazaDateCDS* tables = bar.FerUsa.FOVEng.VarDefO().FTab.get();
    if (!dialog || !tables)
        return false;
    // A copy, since the record it comes from is overwritten before the series is needed again.
    const QString series = bar.Profil.Serie;
    tables->SeteazaSerie(series);
    dialog->SeteazaTabele(*tables);
    dialog->Initializeaza(bar, OfferedFor(bar));
    // Cancelling and accepting without a profile end alike, with the bar unchanged.
    TProfil chosen = dialog->Executa() ? dialog->ProfilAles() : TProfil();
    if (chosen.IsEmpty())
        return false;
    // The remark belongs to the place in the window, and would go with the old record.
    chosen.Obs = bar.Profil.Obs;
    bar.Profil = std::move(chosen);
    tables->SeteazaSerie(series); // what the dialog has drawn may be of another
    JoinToNeighbours(bar, *tables->cdsImbinariColt);
    // The sides of a sash follow those of its opening: it would lose the cut, and a joint with it.
    if (dialog->ImparteLatura() && bar.Latura && !IsOfSash(bar))
        ImparteInDoua(*bar.Latura);
    return true;
}
