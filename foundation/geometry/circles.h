#pragma once

#include "foundation/geometry/lines.h"

#include <vector>

/// A circle; all zero stands for none.
struct TCerc {
    double X = 0;
    double Y = 0;
    double r = 0;

    TPointD Centru() const { return {X, Y}; }
    bool operator==(const TCerc&) const = default;
};

/// A side of an outline or a division: a straight line, or a circle when it has a radius.
struct TDreaptaSauCerc {
    TPointD P1;
    TPointD P2;
    TPointD PCC; ///< the circle's centre
    double Raza = 0;

    // What part of it counts where a search narrows it. Reset, it is the full line or circle.
    TPointD P1Baza;
    TPointD P2Baza;
    int DirBoltaFiltru = 0;

    bool EsteCerc() const { return Raza > 0; }
    TCerc Cerc() const { return {PCC.X, PCC.Y, Raza}; }
    void Reset() { *this = {}; }
    void ReseteazaFiltru();
};

/// The second point equals the first for a tangent; none when they don't meet.
using TTwoPoints = std::optional<std::pair<TPointD, TPointD>>;
TTwoPoints IntersectieDreaptaCerc(const TEcuatieDreapta& line, const TCerc& circle);
TTwoPoints IntersectieCercuri(const TCerc& circle1, const TCerc& circle2);

/// Up to two points where the full lines or circles meet.
std::vector<TPointD> IntersectieDreaptaSauCerc(const TDreaptaSauCerc& a, const TDreaptaSauCerc& b);

/// The one of them nearest to the reference.
std::optional<TPointD> IntersectiaCeaMaiApropiata(const TDreaptaSauCerc& a,
                                                  const TDreaptaSauCerc& b,
                                                  const TPointD& reference);
