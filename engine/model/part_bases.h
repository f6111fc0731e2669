#pragma once

#include "engine/model/fwd.h"
#include "engine/records/accessory.h"
#include "engine/records/handle.h"

#include <array>

// The parts of a window as scripts and reports see them. The English names are those of scripts.

/// What a look-up answers where there is no profile.
const TProfil& ProfilGol();

/// A side of an outline.
class TOVSide {
public:
    TOVSide() = default;
    virtual ~TOVSide();
    TOVSide(const TOVSide&) = delete;
    TOVSide& operator=(const TOVSide&) = delete;

    virtual TOVSide* GetLSt() const = 0; ///< the side before it
    virtual TOVSide* GetLDr() const = 0; ///< the side after it
    virtual TOVSide* GetLBaza() const = 0;
    virtual TOVSide* GetLTocPeCareSta() const = 0;
    TOVSide* LeftSide() const { return GetLSt(); }
    TOVSide* RightSide() const { return GetLDr(); }

    virtual const TProfil& Profile() const = 0;
    virtual TProfil* PProfil() = 0;
    TProfil* PProfile() { return PProfil(); }
    virtual TTipProfilSimplu ProfileType() const = 0;

    virtual double Length() const = 0;
    virtual double Length_Int() const = 0;
    virtual bool AreBolta() const = 0;
    virtual double RazaCerc() const = 0;
    virtual double UnghiCuLatSt() const = 0; ///< the inside angle of the corner at its start
    double Angle() const;                    ///< the same, to a tenth of a degree
    double Angle2() const;                   ///< and that at its end
    virtual TPozitieProfilSDSJ PozProfilLaturaSDSJ(bool inverseazaStDr = false) const = 0;

    virtual bool AreBandouPeEa() const = 0;      ///< a mullion rests on its bar
    virtual QString OpeningTypeList() const = 0; ///< of the sashes that lie on its bar
};

/// An opening: a field of a frame that is glazed, divided, or holds a sash.
class TOVSquare {
public:
    TOVSquare() = default;
    virtual ~TOVSquare();
    TOVSquare(const TOVSquare&) = delete;
    TOVSquare& operator=(const TOVSquare&) = delete;

    QString FObsOchi;
    bool FDeschidereInterior = true; ///< its sash opens inwards
    TFeronerie FFeronerie;

    virtual void SetDeschidereInterior(bool value) { FDeschidereInterior = value; }
    bool DeschidereExterior() const { return !FDeschidereInterior; }

    // In the tree
    virtual TOVFrame* Frame() const { return nullptr; }       ///< the sash that it holds
    virtual TOVFrame* ParentFrame() const { return nullptr; } ///< whose root it is
    virtual TOVFrame* BaseParentFrame() const = 0;            ///< that encloses it
    virtual TCustomRama* CustomRamaInCareEste() const = 0;
    virtual TOVSquare* ParentSquare() const { return nullptr; }
    virtual TOVWindowDoor* ParentWindow() const { return nullptr; }
    virtual bool EOchiInToc() const { return false; }
    virtual TOVSquare* LeftTopSquare() const = 0; ///< the neighbours across its corners
    virtual TOVSquare* LeftBottomSquare() const = 0;
    virtual TOVSquare* RightTopSquare() const = 0;
    virtual TOVSquare* RightBottomSquare() const = 0;

    // Its sides
    virtual TOVSide* Side(TPozitieProfilSDSJ position) const = 0;
    virtual TCustomLatura* LaturaDupaID(int idProfil) const = 0;
    virtual const TProfil& ProfilSt() const { return ProfilGol(); }
    virtual const TProfil& ProfilDr() const { return ProfilGol(); }
    virtual const TProfil& ProfilSus() const { return ProfilGol(); }
    virtual const TProfil& ProfilJos() const { return ProfilGol(); }
    virtual const TProfil& ProfilPrag() const { return ProfilGol(); }
    virtual TProfil* PProfilSt() { return nullptr; }
    virtual TProfil* PProfilDr() { return nullptr; }
    virtual TProfil* PProfilSus() { return nullptr; }
    virtual TProfil* PProfilJos() { return nullptr; }
    virtual TProfil* PProfilPrag() { return nullptr; }
    QString LeftPrCode() const { return ProfilSt().Cod; }
    QString RightPrCode() const { return ProfilDr().Cod; }
    QString TopPrCode() const { return ProfilSus().Cod; }
    QString BottomPrCode() const { return ProfilJos().Cod; }

    // Its mullions
    virtual int NumberOfMullions() const = 0;
    virtual int NumberOfFalseMullions() const = 0;
    virtual TProfil* PProfilBandou(int indexBnd) = 0;
    virtual bool AreBandouPeBandoul(int indexBnd) const = 0;
    virtual bool Capat1BandouPeBolta(int indexBnd) const = 0; ///< that end rests on an arch
    virtual bool Capat2BandouPeBolta(int indexBnd) const = 0;

    // Form and sizes
    virtual bool FormaEsteDreptunghi() const { return true; }
    virtual bool FormaAreBolte() const = 0;
    virtual double InternalWidth() const = 0;
    virtual double InternalHeight() const = 0;
    virtual double GlassWidth() const = 0;
    virtual double GlassHeight() const = 0;
    virtual double FaltWidth() const { return 0; }
    virtual double FaltHeight() const { return 0; }
    virtual double Lumina_Width() const { return 0; }
    virtual double Lumina_Height() const { return 0; }

    // The room on paper for the dimension lines of its glass and of its rebate
    virtual double GlassWidthCote() const { return 0; }
    virtual double GlassHeightCote() const { return 0; }
    virtual double FaltWidthCote() const { return 0; }
    virtual double FaltHeightCote() const { return 0; }

    // Its glass
    virtual QString DenTermopan() const { return {}; }
    QString GlassName() const { return DenTermopan(); }
    virtual int GlassThickness() const = 0;
    virtual int GlassType() const = 0;
    virtual int GlassWeightGramPerSqm() const = 0;
    virtual int AllGlassesWeightGram() const = 0;

    // Its glazing bars
    virtual bool AreSprosuri() const { return false; }
    virtual bool AreSprosuriTip(TTipSpros) const { return false; }
    virtual QString SashBarsIntColour() const = 0;
    virtual QString SashBarsIntColourCode() const = 0;
    virtual QString SashBarsIntColourCategory() const = 0;
    virtual QString SashBarsExtColour() const = 0;
    virtual QString SashBarsExtColourCode() const = 0;
    virtual QString SashBarsExtColourCategory() const = 0;

    // The hardware of its sash
    QString OpeningType() const { return FFeronerie[0]; }
    QString OpeningMark() const { return FFeronerie[2]; }
    QString OpeningSet() const { return FFeronerie[3]; }
    virtual bool AreButucPeLatura(TPozitieProfilSDSJ position) const = 0;
    virtual bool AreManerPeLatura(TPozitieProfilSDSJ position) const = 0;
    virtual bool AreBalamalePeLatura(TPozitieProfilSDSJ position) const = 0;
    virtual bool AreBalamaleUsaPeLatura(TPozitieProfilSDSJ position) const = 0;
    virtual double CantitateArtFeroInSet(const QString& code) const = 0;
    /// Of a type of article on one side, or on all of them for ppNu.
    virtual double CantitateTipArtFeroInSet(const QString& tipRO,
                                            TPozitieProfilSDSJ position) const = 0;
};

/// The outer frame of a window, or a sash.
class TOVFrame {
public:
    TOVFrame() = default;
    virtual ~TOVFrame();
    TOVFrame(const TOVFrame&) = delete;
    TOVFrame& operator=(const TOVFrame&) = delete;

    bool FMullionTooCloseToTheHandle = false;

    virtual TOVSquare* Square() const = 0;       ///< its own root opening
    virtual TOVSquare* ParentSquare() const = 0; ///< that holds it; none for the outer frame

    virtual double Width() const = 0;
    virtual double Height() const = 0;
    virtual bool HasArch() const = 0;
    virtual bool IsRectangle() const = 0;
    virtual double TotalWeight_ConsumElmPart() const = 0; ///< in kg

    QString LeftPrCode() const { return Square()->LeftPrCode(); }
    QString RightPrCode() const { return Square()->RightPrCode(); }
    QString TopPrCode() const { return Square()->TopPrCode(); }
    QString BottomPrCode() const { return Square()->BottomPrCode(); }
    virtual TProfil* PProfilStulp() const = 0; ///< the French mullion that it closes against

    virtual QString CoduriManereCcvActiva() const = 0; ///< the handles of the active leaf
    virtual QString DenumiriManereCcvActiva() const = 0;
};

/// A list of accessories. An entry's "parent" is the nearest that it belongs to: an opening, a
/// window, a panel, or the order.
class TCustomAccesorii {
public:
    explicit TCustomAccesorii(TObjComanda* owner) : FParinteObj(owner) {}
    virtual ~TCustomAccesorii();
    TCustomAccesorii(const TCustomAccesorii&) = delete;
    TCustomAccesorii& operator=(const TCustomAccesorii&) = delete;

    TObjComanda* const FParinteObj; ///< none for the order's own list

    virtual int Count() const { return 0; }
    int HighIndex() const { return Count() - 1; }
    virtual TAccesoriu* PAccesoriu(int) { return nullptr; }

    virtual TTipParinte TipParinte() const { return tpNu; }
    virtual TCustomComandaCFU* ParinteCustomComanda() const = 0; ///< that of the owning item
    virtual TCustomComandaCFU* CustomComanda() const = 0;
    virtual TCustomOchi* CustomOchiDeCareApartine(int index) const = 0;
    virtual TCustomOchi* CustomOchi2DeCareApartine(int index) const = 0;
    virtual bool ViewFromInside() const { return true; }

    virtual QString SerieProfileParinte(int index) const = 0;
    virtual QString SubSerieProfileParinte(int index) const = 0;
    virtual TCuloareSimplu CuloareParinte(int index) const = 0;
    virtual QString TermopanParinte(int index) const = 0;
    virtual int GrosimeTermopanParinte(int index) const = 0;
    virtual double WidthParinte(int index) const = 0;
    virtual double HeightParinte(int index) const = 0;
    virtual double TotalWidthParinte(int index) const = 0;
    virtual double TotalHeightParinte(int index) const = 0;

    // The sash or frame around the entry's opening
    virtual bool DeschidereExtCcvParinte(int index) const = 0;
    virtual QString TipDeschidereCcvParinte(int index) const = 0;
    virtual QString CodCcvParinte(int index) const = 0;
    virtual QString CodPragParinte(int) const { return {}; }
    virtual QString CodRamaJosParinte(int) const { return {}; }
    virtual double DornmassParinte(int) const { return 0; }
    virtual double InaltimeManerFaltParinte(int) const { return 0; }
    virtual QString CodManerIntParinte(int) const { return {}; }
    virtual QString CodManerExtParinte(int) const { return {}; }
    virtual double BucArtFeroInSetParinte(int index, const QString& code) const = 0;
};
