/*
 * Sides and mullions are judged by the geometry and profile that they have now, and nothing is
 * stored. A missing shape or mullion gives null, ppNu or −1, which callers have to expect.
 */
#include "engine/design/parts/positions.h"

#include "engine/design/parts/selection.h"
#include "engine/model/additions.h"
#include "engine/model/window.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/numbers/rounding.h"

bool LaturiIdentice(const TLatura& a, const TLatura& b) {
    const auto runs = [&a](const TPointD& from, const TPointD& to) {
        return a.P1().SimilarTo(from, 0.1) && a.P2().SimilarTo(to, 0.1);
    };
    return a.FProfil.IDUnicProfil == b.FProfil.IDUnicProfil &&
           (runs(b.P1(), b.P2()) || runs(b.P2(), b.P1()));
}

TLatura* LaturaPrSupLat(const TObjComanda& owner, const TProfilSupLatura& bar) {
    const TFormaNereg* outline = owner.PrSup().FormaNereg();
    return outline ? outline->LaturaDupaNr(bar.FNrLatura) : nullptr;
}

TPozitieProfilSDSJ PozitieProfilBandouSDSJ(const TOchi& opening, int indexBnd) {
    const TFormaNereg* shape = opening.FormaNereg();
    if (!shape || indexBnd < 0 || indexBnd >= std::ssize(shape->FDimImpartLat))
        return ppNu;
    const TImpartLat& line = shape->FDimImpartLat[size_t(indexBnd)];
    if (const TPozitieProfil direction = line.PozitieStrictaProfilOV(); direction != ppVERTICAL)
        return direction == ppORIZONTAL ? ppSus : ppNu;
    // Mullion i stands between children i and i + 1, so its own index finds the leaf before it.
    const TOchi* before = ItemAt(opening.Ochiuri(), indexBnd);
    return RO_ProfilStulp(line.Profil.TipProfil) && before && before->Inactiv() ? ppDr : ppSt;
}

double UnghiAbsolutBandouSelectat(const TFereastraUsa& window) {
    const TImpartLat* line = window.FormaNereg() ? ImpLatSelectat(window) : nullptr;
    if (!line)
        return -1;
    // Y grows downwards, so `low` is the end with the larger Y and the line is always measured
    // upwards from there.
    const auto [low, high] =
        line->P1.Y > line->P2.Y ? std::pair(line->P1, line->P2) : std::pair(line->P2, line->P1);
    const double angle = RotunjesteLaCifra(UnghiTreiPuncte(low, low + TPointD{1000, 0}, high), -1);
    // A level line from (0, 500) to (800, 500) is measured from its right end and gives 180, which
    // is the same direction as 0.
    return std::abs(angle - 180) <= 0.01 ? 0 : angle;
}
