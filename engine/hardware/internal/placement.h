#pragma once

#include "engine/hardware/set_layout.h"

/// How far the articles placed so far reach along each side, from its start and from its end.
class TLungLeg {
public:
    double& From(TPozitieProfilSDSJ side, bool start) { return FReach[size_t(side)][start]; }

private:
    std::array<std::array<double, 2>, 5> FReach = {};
};

/// What places a row of the set.
struct TRowToPlace {
    QString Latura;
    QString Referinta;
    double Cota = 0;
    double CotaProcent = 0;
    double Lungime = 0;
    double Lungime2 = 0;
    bool DesenInvers = false;
    bool IsHandle = false;
    QString CoteBlocatori;
    QString CoduriBlocatori;
};

/// What placing found. The second end is the leg of a corner piece, or else the way back.
struct TDeRetinut {
    TPozitieProfilSDSJ Side = ppNu;
    TPozitieProfilSDSJ Side2 = ppNu;
    bool IsPlaced = false; ///< the reference fits the side; else all that follows is zero
    TPointD P;
    TArticleEnd End1, End2;
    TFlipTypes Flip;
    TDirAxaX Dir1Piesa = daCeas;
    double C1 = 0, C2 = 0; ///< the room that the two ends have
    double WS1 = 0, WS2 = 0;
    // Clockwise from the start of their sides: where the ends begin, stop, and could reach at most.
    double X1 = 0, X2 = 0, X1End = 0, X2End = 0, Capat1 = 0, Capat2 = 0;
    TArrayOfTBlocator BlocList;
    std::optional<TPointD> HandlePoint;
};

/// Places the row beside what is occupied, and adds it to that.
TDeRetinut PozitioneazaArticolFeronerie(const TRowToPlace& row, const TRebate& rebate,
                                        TLungLeg& occupied);
