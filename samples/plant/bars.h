#pragma once

#include "samples/plant/plant.h"

namespace sample {

/// The profile, with its colour, that pieces are cut from.
struct TBarKind {
    QString Cod, Denumire, SerieProfile;
    int Colour = 0; ///< index in ProfileColours
    QString GrupaSertar;

    bool operator==(const TBarKind& other) const {
        return Cod == other.Cod && Colour == other.Colour;
    }
};

struct TBarPiece {
    const TOrder* Order = nullptr;
    int NrFer = 0;
    int Code = 0; ///< CodUnicElement
    TPiece Piece;
};

/// What is left of a bar and kept.
struct TRemnant {
    int IDRest = 0;
    TBarKind Kind;
    int Length = 0;
    int CodCicluProd = 0;
    int Drawer = 0; ///< 0: not put into the stock yet
    int UsedIn = 0; ///< the production cycle that cut it up
};

struct TBar {
    int Length = 0;
    int IDRestIntrat = 0; ///< the remnant that it was; 0 for a whole bar
    int SertarRestIntrat = 0;
    int IDRestRezultat = 0; ///< what was left of it; 0 for waste
    double Left = 0;
    std::vector<TBarPiece> Pieces;
};

struct TBarTotals {
    int Bars = 0, Pieces = 0; ///< whole bars
    int RemnantsIn = 0, RemnantsOut = 0;
    double Used = 0, Kept = 0, All = 0; ///< mm
    double LossPercent = 0;
};

struct TBarList {
    TBarKind Kind;
    std::vector<TBar> Bars;

    TBarTotals Totals() const;
};

/// How the bars of a production cycle are cut.
struct TOptimisation {
    TProductionCycle Cycle;
    std::vector<TBarList> Profiles;
};

/// The optimisations of the orders that have pictures and documents, and what they left.
struct TBarStock {
    explicit TBarStock(const TPlant& plant);

    std::vector<TOptimisation> Optimisations;
    std::vector<TRemnant> Remnants; ///< by IDRest
};

constexpr int WholeBar = 6500; ///< mm
constexpr int RemnantsOfDrawer = 4;

} // namespace sample
