#pragma once

#include "engine/model/shape.h"
#include "foundation/geometry/outlines.h"

// What kind of shape it is

inline bool EsteCuDouaLaturi(const TFormaNereg& shape) {
    return shape.NrLaturi() == 2;
}
inline bool EsteTriunghi(const TFormaNereg& shape) {
    return shape.NrLaturi() == 3;
}
bool EsteDreptunghi(const TFormaNereg& shape); ///< upright, within 1 mm
bool AreBolte(const TFormaNereg& shape);
inline bool EsteCuBolta(const TFormaNereg& shape) {
    return AreBolte(shape);
}
int NrBoltePeLaturi(const TFormaNereg& shape);
int NrBolteImpartiri(const TFormaNereg& shape);
bool AreSusJosStDrClare(const TFormaNereg& shape); ///< four sides, each plainly in its place
bool AreSusJosStDrDiferite(const TFormaNereg& shape);

// Its bars

bool AreTipProfil(const TFormaNereg& shape, const QString& tipProfil);
std::vector<TLatura*> LaturiTocJos(const TFormaNereg& shape); ///< frame profiles at the bottom
/// One list for each straight run of sides.
std::vector<TProfileSupLatura*> ListaProfileSupLat(const TFormaNereg& shape);

// Measures

double SuprafataAproxMP(const TFormaNereg& shape);
double PerimetruML(const TFormaNereg& shape);
TPointD CentruDeGreutate(const TFormaNereg& shape);     ///< the mean of the middles of its sides
TPointD CentruDeGreutateGeam(const TFormaNereg& shape); ///< the same at cpTotal

/// A point on a side is outside.
bool PunctInterior(const TFormaNereg& shape, const TPointD& point);

// Lines across it

/// Its sides as they run at a level.
TOutlineEdges EdgesAt(const TFormaNereg& shape, TTipCotaProfil level);

/// Where a line, or the arc of a circle, crosses the sides at a level; none unless it does so
/// twice. End 1 and end 2 are those nearest to the line's base points, if it has any. Else they are
/// the first two crossings from the side `first` on, with that side's start on the right of the
/// way. Between them a line runs inside the outline, also where that is concave.
std::optional<TLineEnds> IntersecteazaDreaptaCuLaturile(TLatura& first, TTipCotaProfil level,
                                                        const TDreaptaSauCerc& line);

/// A point on a side.
struct TSolutie {
    TPointD Punct;
    TLatura* Latura = nullptr;
};

/// All those crossings, in the order of the sides from `first` to `last`; the same side twice
/// means the whole ring. A corner counts once.
std::vector<TSolutie> IntersectiiCuLaturile(TLatura& first, const TLatura& last,
                                            TTipCotaProfil level, const TDreaptaSauCerc& line);

std::vector<TPointD> IntersectiiCuLatura(const TLatura& side, TTipCotaProfil level,
                                         const TDreaptaSauCerc& line); ///< of one side

/// What lies across the shape from the middle of a side.
TSolutie LaturaOpusa(const TLatura& side);
