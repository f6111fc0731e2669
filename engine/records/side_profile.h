#pragma once

#include "engine/records/profile.h"
#include "foundation/geometry/circles.h"

class TVariabile_OV_Baza;

/// Points by number, from 0. Those that were never set are (0, 0).
class TPuncteIntersectie {
public:
    TPointD operator[](int index) const;
    void Set(int index, const TPointD& point);
    int Count() const { return int(FPoints.size()); }
    void Clear() { FPoints.clear(); }

private:
    std::vector<TPointD> FPoints;
};

/// What is added to a side of a shape: a profile, a frame lip, or an accessory that widens the
/// frame. The side that holds it is its parent.
class TProfilSupLatura {
public:
    TProfilSupLatura(const TVariabile_OV_Baza& variables, int side, TTipProfilSupLatura kind,
                     bool notDrawn);

    /// Takes what the source is, but not where it stands nor what it costs.
    void Assign(const TProfilSupLatura& source);

    bool EsteProfil() const { return !FEsteBuzaToc && !FEsteAcc; }
    bool EstePrAdaus() const { return EsteProfil() && FProfil.C_Total > 0; } ///< widens the frame
    bool Vizibil() const; ///< lips and accessories follow the engine's switches
    bool LivrarePeFer() const { return FLivrarePeFer || !EsteProfil(); }
    bool EsteVertical() const;
    double UnghiDreaptaInSensulAcelorDeAxaX() const; ///< from P1 to P4

    TProfil FProfil;
    int FNrLatura;
    bool FEsteBuzaToc;
    bool FEsteAcc;
    bool FFaraDesen;
    bool FVizibil = true;
    bool FLivrarePeFer = false;  ///< delivered mounted on the window
    int FIndexFerPtLivrare = -1; ///< which window of a panel that is
    QString FSubPozitie;
    QString FSubPozitie2;
    double FMateriale_Pret_Elm = 0;
    double FMateriale_GreutateKg_Elm = 0;

    // Whether it overlaps its neighbour, and is welded to it, at each end.
    int FSuprSt = 0;
    int FSuprDr = 0;
    bool FSuduraSt = false;
    bool FSuduraDr = false;

    // Its outline: the corners, the arcs, and where its inner and outer edge meet its neighbours'.
    TPointD FP1, FP2, FP3, FP4;
    TCerc FCercInt, FCercExt;
    TPuncteIntersectie FI1Int, FI1Ext, FI2Int, FI2Ext;

private:
    const TVariabile_OV_Baza* FVarOVBaza;
};
