#pragma once

#include "engine/model/fwd.h"
#include "engine/records/profile.h"
#include "foundation/geometry/arcs.h"

#include <array>
#include <memory>

/// What a look-up answers where there is no profile.
const TProfil& ProfilGol();

/// Where a side starts and how it runs to the start of the next.
struct TSideStart {
    TPointD P1;
    double HBolta = 0;
    int DirBolta = 0;
    bool Prag = false;
};

/// A side of an outline: straight or arched, with the bar that is cut for it. It keeps its start
/// P1; its end P2 is the start of the next side. Its shape makes it and links it.
///
/// A level (TTipCotaProfil) is a depth in the bar, from the outline (cp0) inwards. The corners at
/// the levels are kept, and hold until a point, an arch or a profile of the shape changes.
class TLatura {
public:
    TLatura(TFormaNereg& shape, const TSideStart& start);
    ~TLatura();
    TLatura(const TLatura&) = delete;
    TLatura& operator=(const TLatura&) = delete;

    TFormaNereg* const FParinteFormaN;

    double FX = 0;
    double FY = 0;
    double FHBolta = 0;   ///< the arch's height over the chord
    int FDirBolta = 0;    ///< 1 bulges out of the outline, −1 into it
    bool FswPrag = false; ///< the threshold of a door
    TProfil FProfil;
    std::unique_ptr<TProfileSupLatura> FProfileSupLatura; ///< only on an item's outline

    TLatura* FLBaza = this;            ///< the side that it is a piece of, or itself
    TLatura* FLTocPeCareSta = nullptr; ///< of a sash: the side of the frame that it rests on

    // Computed with the corners
    double FUnghi = 0;                     ///< UnghiCuLatSt
    bool FEsteColiniaraCuLaturaSt = false; ///< it continues the side before it
    bool FEsteParalelaCuLaturaSt = false;  ///< it folds back on the side before it
    TPointD FP1Dsn; ///< the outer edge as it is drawn, where an end is cut square
    TPointD FP2Dsn;
    TPointD FP1DsnC_Total; ///< and the inner one
    TPointD FP2DsnC_Total;
    TPointD FP1Ccv; ///< the ends of the sash's side that lies on this one
    TPointD FP2Ccv;

    // The circle that the arch of a contour keeps while that is built
    double FRazaCercNecesara = 0;
    TPointD FPCentruCercNecesar;

    // For the machines
    std::vector<double> CoteDibluri;
    TDirAxaX DirPrelucrare = daCeas;

    // In the tree
    TLatura* LSt() const { return FLSt; } ///< the side before it
    TLatura* LDr() const { return FLDr; } ///< the side after it
    TLatura* LStColiniarPrima() const;    ///< the first side of its straight run
    bool EsteColiniaraCuLaturaDr() const { return FLDr->FEsteColiniaraCuLaturaSt; }
    int NrLatura() const;
    TOVEngineBase& OVEng() const;
    TOchi* ParinteOchi() const;
    TFereastraUsa* ParinteFereastraUsa() const;
    TComandaCFU* ParinteComanda() const;
    void SetLBaza(const TLatura& side) { FLBaza = side.FLBaza; }

    // Its bar. These two mark the window, also for a new strength check.
    void SeteazaCodProfil(const QString& cod, const QString& varianta);
    void SeteazaCodOtelLaProfil(const QString& cod, const QString& den, const QString& functieDXF,
                                bool swIx);
    TTipProfilSimplu ProfileType() const;
    TProfil ProfilBuzaFictivCaAdausToc() const; ///< its lip as an additional profile

    // The chord
    TPointD P1() const { return {FX, FY}; }
    TPointD P2() const { return FLDr->P1(); }
    void SetP1(const TPointD& point);
    void SetP2(const TPointD& point) { FLDr->SetP1(point); }
    TSideStart Start() const { return {P1(), FHBolta, FDirBolta, FswPrag}; }
    TPointD PSt() const; ///< the end that lies further left, right or down; P2 when neither does
    TPointD PDr() const;
    TPointD PJos() const;
    TPointD PMijloc() const { return MijlocSegment(P1(), P2()); }
    TPointD PLaDistDeP1(double distance) const;
    double Length() const { return Distanta(P1(), P2()); }
    double LengthX() const { return std::abs(FLDr->FX - FX); }
    double LengthY() const { return std::abs(FLDr->FY - FY); }

    // Its direction, which is that of the chord
    bool EsteOrizontala() const { return LengthY() <= 0.1; }
    bool EsteVerticala() const { return LengthX() <= 0.1; }
    bool EsteDreaptaOrizontala() const { return EsteDreapta() && EsteOrizontala(); }
    bool EsteDreaptaVerticala() const { return EsteDreapta() && EsteVerticala(); }
    bool EsteMaiOrizDecat(const TLatura& other) const;
    bool EsteMaiVertDecat(const TLatura& other) const;
    TPozitieProfil PozProfilOV() const;            ///< within 1 mm
    TPozitieProfil PozProfilOVStrict() const;      ///< within 0.1 mm
    TPozitieProfil PozObligatorieProfilOV() const; ///< never diagonal
    double UnghiFataDeAxaX() const { return UnghiAscutitCuAxaX(P1(), P2()); }
    double UnghiFataDeAxaY() const { return UnghiAscutitCuAxaY(P1(), P2()); }
    double UnghiInSensulAcelorDeLaAxaX() const { return UnghiSegmentCuAxaX(P1(), P2()); }
    TPointD PunctPeTangentaLaP1() const; ///< where it heads from its start, and back from its end
    TPointD PunctPeTangentaLaP2() const;
    double UnghiCuLatSt() const; ///< the inside angle of the corner at its start
    double UnghiCuLatDr() const { return FLDr->UnghiCuLatSt(); }
    double Angle() const; ///< the two to a tenth of a degree
    double Angle2() const { return FLDr->Angle(); }

    // Its place in the outline
    TPozitieProfilSDSJ PozitieProfil() const; ///< only of a side that lies on the bounding box
    TPozitieProfilSDSJ PozProfilLaturaSDSJ(bool inverseazaStDr = false) const;
    TPozitieProfilSDSJ PozObligatorieProfil() const;            ///< never ppNu
    QString PozProfilLatura(bool inverseazaStDr = false) const; ///< translated
    QString PozProfilLatura_RO(bool inverseazaStDr = false) const;

    // The arch. With a height between 0.1 and 0.5 a side is neither straight nor arched.
    bool EsteDreapta() const { return std::abs(FHBolta) <= 0.1; }
    bool AreBolta() const { return std::abs(FHBolta) > 0.5; }
    bool NuAreBolta() const { return !AreBolta(); }
    bool HBoltaMaiMareCaRaza() const { return FHBolta > Length() / 2; }
    bool BoltaCompleta() const { return FHBolta > 0.95 * Length() / 2; } ///< about a half circle
    bool BoltaIncompleta() const { return !BoltaCompleta() && FHBolta > 0.05 * Length() / 2; }
    double RazaCerc() const;     ///< 0 without an arch
    TPointD PCentruCerc() const; ///< the middle of the chord without an arch
    TCerc Cerc() const;
    double LengthProfile() const; ///< along the arch
    /// Along an edge that follows the side: straight, or about its centre at a radius.
    double LengthBetween(const TPointD& from, const TPointD& to, double radius) const;
    TPointD PMijlocPeBolta() const;
    TPointD PLaDistDeP1PeBolta(double distance) const;
    TPointD CalculeazaPunctPeMijlocBolta(double outwards) const; ///< beyond the apex
    TDreaptaSauCerc DreaptaSauCerc() const;
    TDreaptaSauCerc DreaptaSauCercDr(double inwards) const; ///< the same, moved

    // At a level
    TPointD P1C(TTipCotaProfil level) const;
    TPointD P2C(TTipCotaProfil level) const;
    void SetP1C(TTipCotaProfil level, const TPointD& point);
    void SetP2C(TTipCotaProfil level, const TPointD& point);
    TPointD P1CColiniar(TTipCotaProfil level) const; ///< P1 moved straight inwards
    TPointD P2CColiniar(TTipCotaProfil level) const;
    TPointD P1CDesen(TTipCotaProfil level) const; ///< shortened by the joint, as it is drawn
    TPointD P2CDesen(TTipCotaProfil level) const;
    TPointD PMijlocC(TTipCotaProfil level) const; ///< between its start and that of the next side
    TEcuatieDreapta EcuatieDr(TTipCotaProfil level) const;
    TBounds Margini(TTipCotaProfil level) const;
    double LengthC(TTipCotaProfil level) const;        ///< of the chord
    double LengthProfileC(TTipCotaProfil level) const; ///< along the arch
    double RazaCercC(TTipCotaProfil level) const;
    double HBoltaC(TTipCotaProfil level) const;
    double CoardaCerc(TTipCotaProfil level) const; ///< 0 for a straight side
    double Length_Int() const;
    double LengthC_Buza() const;
    double LengthC_Falt() const; ///< these two are the chord of a half circle, else the arc
    double LengthFaltC_Buza() const;
    double YFaltJosPropriu() const; ///< its lower end at the lip

private:
    friend class TFormaNereg;

    TLatura* FLSt = this;
    TLatura* FLDr = this;
    std::array<TPointD, 6> FP1C{}; ///< by level
    std::array<TPointD, 6> FP2C{};
};
