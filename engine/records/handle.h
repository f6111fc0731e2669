#pragma once

#include "foundation/geometry/points.h"

#include <QString>

#include <array>

/// What names the hardware of a sash: its opening code, window or door, the brand, the set.
using TFeronerie = std::array<QString, 4>;

/// A sash's espagnolette or lock, and where its handle stands.
struct TDetaliiCremon {
    QString Cod;
    QString TipArt;
    int Evitare1Bandou = 0; ///< the band around the handle that mullions keep out of
    int Evitare2Bandou = 0;
    int InaltimeManerCeruta = 0;
    double InaltimeManerFalt = 0; ///< above the rebate
    TPointD Punct;
    QString CodCasetaManer;
    float Dornmass = 0; ///< the backset
    QString Latura;
    QString Referinta;

    /// All but the point.
    void Reset() {
        const TPointD point = Punct;
        *this = {};
        Punct = point;
    }
    bool operator==(const TDetaliiCremon&) const = default;
};
