/*
 * Finds where mullions end on a bar, looks up the lines that stand for mullion groups, and counts
 * fixed mullions. Contact is told by identifier, not by measuring: a division line knows the sides
 * that its two ends meet, and EndOnBar() compares their profiles with the bar. Geometry comes in
 * afterwards, for the distance along a side or to find a joint in an outline.
 */
#include "engine/design/parts/window_mullions.h"

#include "engine/design/parts/mullions.h"
#include "engine/vocabulary/profile_types.h"

namespace {

bool IsOfKinds(const QString& type, TSetOfProfileListaPrinderi kinds) {
    using enum TProfileListaPrinderi;
    // Either a recognised profile type or the literal name will do. An empty set of kinds matches
    // nothing.
    return (kinds.Contains(Bandou) && (RO_ProfilBandou(type) || type == "TipBandou")) ||
           (kinds.Contains(Stulp) && (RO_ProfilStulp(type) || type == "TipStulp"));
}

bool IsOnBar(const TLatura* side, int idProfil) {
    return side && side->FProfil.IDUnicProfil == idProfil;
}

// P1 belongs with LatInt1 and Unghi1, P2 with LatInt2 and Unghi2. If both ends meet the bar, the
// first is given.
std::optional<TPointD> EndOnBar(const TImpartLat& line, int idProfil, bool alsoSlanted) {
    const bool isFirst = IsOnBar(line.LatInt1, idProfil);
    if (!isFirst && !IsOnBar(line.LatInt2, idProfil))
        return std::nullopt;
    // The angle may be off by 1. A line for which NuAreBolta() is false counts as slanted whatever
    // its angle, so it is given only with alsoSlanted.
    const bool isSquare =
        line.NuAreBolta() && Unghi90sau270(isFirst ? line.Unghi1 : line.Unghi2, 1);
    if (!isSquare && !alsoSlanted)
        return std::nullopt;
    return isFirst ? line.P1 : line.P2;
}

bool IsFixedMullion(const TBandouSort& mullion) {
    // Goes by TipProfilConsDeb, whereas IsOfKinds() is given TipProfil, so the counts and the
    // lists of ends can judge one bar differently.
    return RO_ProfilBandou(mullion.Profil().TipProfilConsDeb);
}

int CountFixedMullions(const TFereastraUsa& window, int indexRama, TImpartire direction) {
    return int(std::ranges::count_if(window.Bandouri(), [&](const TBandouSort& mullion) {
        // A negative indexRama takes the mullions of all frames.
        if (!IsFixedMullion(mullion) ||
            (indexRama >= 0 && window.IndexRama(mullion.Ochi->RamaInCareEste()) != indexRama))
            return false;
        const TImpartLat* line = mullion.PImpLat();
        // Without a line the direction of the opening's division counts. With one, the line itself
        // must be horizontal or vertical, so a slanted mullion is in neither count and the two can
        // add up to less than NrMontanti().
        if (!line)
            return mullion.Ochi->FImpartire == direction;
        return direction == imORIZONTAL ? line->EsteDreaptaOrizontala()
                                        : line->EsteDreaptaVerticala();
    }));
}

} // namespace

// The result points into the opening's own list, so do not keep it across changes to that list.
TImpartLat* GroupLineOf(const TOchi& opening, int idGrupa) {
    if (opening.FFormaNereg)
        for (TImpartLat& line : opening.FFormaNereg->FDimImpartLatGrupa)
            if (line.IDGrupa == idGrupa)
                return &line;
    return nullptr;
}

// Where they rest

bool ProfilDupaIDAreBandouPeEl(const TFereastraUsa& window, int idProfil) {
    return std::ranges::any_of(window.Bandouri(), [idProfil](const TBandouSort& mullion) {
        return mullion.PImpLat() && EndOnBar(*mullion.PImpLat(), idProfil, true);
    });
}

TArrayOfTPrindereBandouSimpla PrinderiBandouPeLatura(const TFereastraUsa& window,
                                                     const TLatura& side,
                                                     TSetOfProfileListaPrinderi kinds,
                                                     bool inclusivBndLaUnghi) {
    TArrayOfTPrindereBandouSimpla ends;
    for (const TBandouSort& mullion : window.Bandouri()) {
        TImpartLat* line = mullion.PImpLat();
        if (!line || !IsOfKinds(line->Profil.TipProfil, kinds))
            continue;
        const auto end = EndOnBar(*line, side.FProfil.IDUnicProfil, inclusivBndLaUnghi);
        // Zero stands for no end here, so a mullion that ends exactly at the start of the side is
        // left out as well. On a side that starts at x = 1200, an end at x = 900 on it gives 300.
        if (const double distance = end ? Distanta(side.P1(), *end) : 0; distance > 0)
            ends.push_back({distance, *end, side.P1(), &line->Profil, line});
    }
    // Ends at the same distance stay in the order of Bandouri().
    std::ranges::stable_sort(ends, {}, &TPrindereBandouSimpla::C_Ax);
    return ends;
}

std::vector<double> GetMullionPositions(const TFereastraUsa& window, const TLatura& side,
                                        TSetOfProfileListaPrinderi kinds, bool inclusivBndLaUnghi) {
    std::vector<double> positions;
    for (const auto& end : PrinderiBandouPeLatura(window, side, kinds, inclusivBndLaUnghi))
        positions.push_back(end.C_Ax);
    return positions;
}

TLatura* BandouPeTocSiPragL(const TOchi& opening, int indexBnd, int nrPunctBandou) {
    const TFormaNereg* outline = opening.FParinteFereastraUsa->FormaNereg();
    const TImpartLat* line = PImpartLatNereg(opening, indexBnd);
    if (!outline || !line)
        return nullptr;
    // Any number other than 1 means the second end.
    const TPointD end = nrPunctBandou == 1 ? line->P1 : line->P2;
    // The side must run straight on from the one before it, so a real corner at the mullion's end
    // does not count. The end may be off by 1.
    return FirstThat(outline->Laturi(), [&](const TLatura& side) {
        return side.FEsteColiniaraCuLaturaSt && side.P1().SimilarTo(end, 1);
    });
}

// Moves the joint in the outline under a vertical mullion to xBandou and keeps its height. The
// joint is looked for at the line's present foot, so the line must still match the outline, within
// 1, when this is called. If no side starts there, nothing changes.
void MiscaIntersectieTocPragDupaBandouVert(const TImpartLat* line, TFormaNereg& formaNRama,
                                           double xBandou) {
    if (!line || !line->EsteVertical())
        return;
    // Y grows downwards, so the larger one is the foot.
    const TPointD foot = line->P1.Y > line->P2.Y ? line->P1 : line->P2;
    const auto startsThere = [&](const TLatura& side) { return side.P1().SimilarTo(foot, 1); };
    if (TLatura* side = FirstThat(formaNRama.Laturi(), startsThere))
        side->SetP1({xBandou, side->FY});
}

// Groups

int GenereazaIDGrupaBandou(TFereastraUsa& window) {
    // Raised before use, so the new number is above each one that the counter has covered.
    return ++window.FUltimulIDGrupaBandou;
}

void VerificaSiRefaceUltimulIDGrupaBandou(TFereastraUsa& window, int idGrupa) {
    // The counter only goes up: at 3, a group numbered 7 lifts it to 7 and the next new one gets
    // 8, while a group numbered 2 leaves it alone. Without this a new group could share a number
    // in use.
    window.FUltimulIDGrupaBandou = std::max(window.FUltimulIDGrupaBandou, idGrupa);
}

TOchi* OchiImpartLatGrupa(const TFereastraUsa& window, int idGrupa) {
    return FirstThat(window.FOchiuri,
                     [idGrupa](const TOchi& opening) { return GroupLineOf(opening, idGrupa); });
}

TImpartLat* ImpartLatGrupa(const TFereastraUsa& window, int idGrupa) {
    const TOchi* opening = OchiImpartLatGrupa(window, idGrupa);
    return opening ? GroupLineOf(*opening, idGrupa) : nullptr;
}

int NrMontanti(const TFereastraUsa& window) {
    return int(std::ranges::count_if(window.Bandouri(), IsFixedMullion));
}

int NrMontantO(const TFereastraUsa& window, int indexRama) {
    return CountFixedMullions(window, indexRama, imORIZONTAL);
}

int NrMontantV(const TFereastraUsa& window, int indexRama) {
    return CountFixedMullions(window, indexRama, imVERTICAL);
}
