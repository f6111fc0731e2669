#pragma once

#include "engine/model/fwd.h"
#include "engine/records/profile.h"
#include "foundation/geometry/circles.h"

#include <QList>
#include <QPoint>

#include <array>

/// How an outline is divided: not at all, by lines at a distance and an angle from one of its
/// sides, or by lines that are given as equations. Files hold the ordinals.
enum class TTipImpNereg { tinNu, tinLaturaUnghi, tinDreapta };
using enum TTipImpNereg;

/// The axis of a mullion, or one of its faces on the way from end 1 to end 2.
enum class TDirBandou { dbndAx, dbndSt, dbndDr };
using enum TDirBandou;

/// The two ends of a line across an outline, and the sides on which they lie.
struct TLineEnds {
    TPointD P1;
    TPointD P2;
    TLatura* LatInt1 = nullptr;
    TLatura* LatInt2 = nullptr;

    const TProfil& Profil1() const; ///< of those sides; an empty one without a side
    const TProfil& Profil2() const;
};

/// A mullion or transom of a shaped opening. Its own ends are those of its axis on the outline;
/// all sides are those of the shape that holds it.
struct TImpartLat : TLineEnds {
    double Dim = 0; ///< its distance from the line before it, along the selected side
    double Unghi1 = 0;
    double Unghi2 = 0;
    double HBolta = 0;
    int DirBolta = 0;
    TEcuatieDreapta DreaptaImp;
    TProfil Profil;
    int IDGrupa = 0;   ///< of the lines that run on through several openings
    int SertarBnd = 0; ///< its drawer in production

    // The ends of its left and right face. Files keep the first pair; the others are computed.
    TLineEnds St, Dr;
    TLineEnds St0, Dr0; ///< on the outline
    TLineEnds StI, DrI; ///< at cpInt
    TLineEnds StG, DrG; ///< at cpGeam
    TLineEnds StT, DrT; ///< at cpTotal
    TLineEnds AxT;      ///< and of its axis there

    // Where the last drawing put its weld marks
    QList<QPoint> Weld;
    QList<QPoint> WeldGeneral;

    TLineEnds& Ax() { return *this; }
    const TLineEnds& Ax() const { return *this; }
    std::array<TLineEnds*, 12> AllEnds();

    // The axis
    double Left() const { return std::min(P1.X, P2.X); }
    double Right() const { return std::max(P1.X, P2.X); }
    double Top() const { return std::min(P1.Y, P2.Y); }
    double Bottom() const { return std::max(P1.Y, P2.Y); }
    double LungAx() const { return Distanta(P1, P2); }
    double LungAprox() const; ///< between the inner edges of the two sides
    TEcuatieDreapta EcuatieDr() const { return EcuatieDreapta(P1, P2); }

    // Its direction
    bool EsteOrizontal() const { return Bottom() - Top() <= 0.1; }
    bool EsteVertical() const { return Right() - Left() <= 0.1; }
    bool EsteDiagonal() const { return !EsteOrizontal() && !EsteVertical(); }
    bool EsteDreaptaOrizontala() const { return HBoltaEste0(0.1) && EsteOrizontal(); }
    bool EsteDreaptaVerticala() const { return HBoltaEste0(0.1) && EsteVertical(); }
    bool EsteDreaptaDiagonala() const { return HBoltaEste0(0.1) && EsteDiagonal(); }
    TImpartire TipImpartLat() const;
    TPozitieProfil PozitieProfilOV() const;        ///< never diagonal
    TPozitieProfil PozitieStrictaProfilOV() const; ///< within 1 mm
    double UnghiDreaptaInSensulAcelorDeLaAxaX() const { return UnghiSegmentCuAxaX(P1, P2); }

    // The arch
    void SetHBolta(double value); ///< its sign is the direction
    bool HBoltaEste0(double precizie) const { return std::abs(HBolta) <= precizie; }
    bool AreBolta() const { return !HBoltaEste0(0.5); }
    bool NuAreBolta() const { return !AreBolta(); }
    TPointD PCentruCerc() const;
    double RazaCerc() const;
    double RazaCercCota(TDirBandou face, TTipCotaProfil level) const;
    double RazaCercC_Total() const; ///< these three are of the outer face
    double HBoltaC_Total() const;
    double CoardaCercC_Total() const;

    // Whether an end lands on the joint of two bars that run in one line
    bool Int1PeProfileColiniare() const;
    bool Int2PeProfileColiniare() const;
    bool IntSusDr1PeProfileColiniare() const; ///< the top or right end
    bool IntJosSt2PeProfileColiniare() const; ///< the bottom or left end
};

using TDimImpartLat = std::vector<TImpartLat>;

/// The axis, or a face at a level, as a line or circle. Its base points are the line's ends.
TDreaptaSauCerc DreaptaSauCercDinImpartire(const TImpartLat& line, TDirBandou face,
                                           TTipCotaProfil level);
