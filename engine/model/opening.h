#pragma once

#include "engine/model/shape.h"
#include "engine/records/glass.h"
#include "engine/records/handle.h"
#include "foundation/data/zd_client_dataset.h"
#include "foundation/text/string_list.h"

/// The profiles around a rectangular opening.
struct TSideProfiles {
    TProfil St;
    TProfil Sus;
    TProfil Dr;
    TProfil Jos;
};

/// A rectangle in a window.
struct TRectangle {
    double Left = 0;
    double Top = 0;
    double Width = 0;
    double Height = 0;
};

/// Where a new opening hangs in the tree, and what fills it.
struct TNewOpening {
    int NrOchi = 0;
    TOchi* ParinteOchi = nullptr; ///< one of these two
    TRama* ParinteRama = nullptr;
    QString TipSipciSiGarnituri;
    TTermopan Termopan;
};

/// An opening, the cell of a window. It is glazed, or divided into children, or holds a sash, whose
/// root is an opening again.
///
/// It has a shape, whose sides carry its profiles and whose division lines its mullions. Only in
/// older files is it a plain rectangle, with four profiles and mullions in one direction.
class TOchi {
public:
    TOchi(TFereastraUsa& window, TNewOpening opening, std::unique_ptr<TFormaNereg> shape);
    TOchi(TFereastraUsa& window, TNewOpening opening, const TRectangle& place,
          TSideProfiles profiles);
    explicit TOchi(TFereastraUsa& window); ///< blank, for readers and copies
    ~TOchi();
    TOchi(const TOchi&) = delete;
    TOchi& operator=(const TOchi&) = delete;

    TOVEngineBase& FOVEng;

    // In the tree
    TFereastraUsa* const FParinteFereastraUsa;
    TOchi* FParinteOchi = nullptr; ///< none for the root of a frame
    TRama* FParinteRama = nullptr; ///< only for the root of a frame
    int FNrOchi = 0;               ///< unique in its window
    QString FObsOchi;
    std::vector<std::unique_ptr<TOchi>> FOchiuri;
    std::unique_ptr<TRama> FRama; ///< its sash

    // Its outline. With a shape the size is that of its bounding box, and the place is the shape's.
    double FLeft = 0;
    double FTop = 0;
    double FWidth = 0;
    double FHeight = 0;
    bool FFixHeight = false; ///< it keeps its height when its parent's changes
    std::unique_ptr<TFormaNereg> FFormaNereg;
    std::unique_ptr<TFormaNereg> FFormaNC_Int;   ///< contours: along the inner edges,
    std::unique_ptr<TFormaNereg> FFormaNC_Geam;  ///< of the glass,
    std::unique_ptr<TFormaNereg> FFormaNC_Total; ///< and of the light

    // Without a shape
    TProfil FProfilSus;
    TProfil FProfilDr;
    TProfil FProfilJos;
    TProfil FProfilSt;
    TImpartire FImpartire = imNU;
    std::vector<double> FDimImpartire; ///< the size of each child
    std::vector<TProfil> FProfilTeuri; ///< the mullion after each child but the last

    // Its glass
    TTermopan FTermopan;
    QString DenTermopan() const { return FTermopan.Denumire; }
    QString FTipSipciSiGarnituri; ///< the kind of beads and gaskets
    QString FIDAccLegatDeTermopan;
    std::unique_ptr<TSprosuri> FSprosuri;
    double FDifC_Geam = 0;       ///< by how much the glass is smaller on each side,
    double FDifC_GeamAccSus = 0; ///< and at the top for an accessory
    double FDifC_GeamOLD = 0;    ///< the two when its contour was built
    double FDifC_GeamAccSusOLD = 0;

    // What the calculation and the production left
    int FGrosimeTermopanDinConsum = 0;
    QString FCodBaghetaDinConsum;
    QString FDenBaghetaDinConsum;
    QString FCodPrSupBaghetaDinConsum;
    QString FDenPrSupBaghetaDinConsum;
    QString FCodGarnituraGeamDinConsum;
    double FPretUnitarDinConsum = 0;
    QString FPretUnitarDinConsum_Valuta;
    int FSertarBagheta = 0; ///< the drawer and cart of its beads
    int FCaruciorV2Bagheta = 0;
    QString FSertarV2Bagheta;

    // The hardware of its sash
    TFeronerie FFeronerie;
    QString OpeningType() const { return FFeronerie[0]; }
    QString OpeningProduct() const { return FFeronerie[1]; } ///< "Fereastra", "Usa", "UsaBalcon"
    QString OpeningMark() const { return FFeronerie[2]; }
    QString OpeningSet() const { return FFeronerie[3]; }
    TModDeschidere FModDeschidere = mdFIX;
    bool FDeschidereInterior = true; ///< it opens inwards
    bool DeschidereExterior() const { return !FDeschidereInterior; }
    bool FActiv = true; ///< of a pair: the leaf that opens first
    QString FGrupaFeronerie;
    QString FCuloareFixaFeronerie;   ///< that the sash's colour imposes
    QString FCuloareFeronerieAleasa; ///< that was chosen
    std::unique_ptr<TZDClientDataSet> FcdsSetFer;
    std::unique_ptr<TZDClientDataSet> FcdsSetFerOrig; ///< as it was before the user's edits
    bool FFerAreManer = false;
    bool FAuFostSchimbariManualeInCdsSetFer = false;
    bool FDesenFeronerieV8 = false;
    QString FMesajeIntroducereSetFeronerie; ///< of the last filling of the set
    TStringList FMsgBlockSave_IntroducereSetFeronerie;
    TStringList FMsgBlockReports_IntroducereSetFeronerie;
    TStringList FMsgReports_IntroducereSetFeronerie;

    // Setters that mark the window
    void SetDeschidereInterior(bool value);
    void SetActiv(bool value);
    void SetFixHeight(bool value);
    void SetFerAreManer(bool value);
    void SetGrupaFeronerie(const QString& value);
    void SetAuFostSchimbariManualeInCdsSetFer(bool value);

    void SetNrOchi(int value); ///< unless another opening has it
    void SeteazaFortatNrOchi(int value);

    // Its place and form
    double Left() const { return FFormaNereg ? FFormaNereg->Left() : FLeft; }
    double Top() const { return FFormaNereg ? FFormaNereg->Top() : FTop; }
    double Right() const { return Left() + FWidth; }
    double Bottom() const { return Top() + FHeight; }
    TFormaNereg* FormaNereg() const { return FFormaNereg.get(); }
    bool FormaEsteDreptunghi() const;
    bool FormaAreBolte() const;

    // Down and up the tree
    TPointers<TOchi> Ochiuri() const { return FOchiuri; }
    bool EOchiImpartit() const { return !FOchiuri.empty(); }
    bool EOchiCuCcv() const { return FRama != nullptr; }
    TRama* Rama() const { return FRama.get(); }
    TOchi* OchiChildPozitie(TPozitieProfilSDSJ preferred) const; ///< furthest towards that side
    bool IsChild(const TOchi* opening) const;                    ///< at any depth
    int IndexInOchiParinte() const;
    TRama* RamaInCareEste() const; ///< the frame that encloses it
    TComandaCFU* ParinteComanda() const;
    bool EOchiInToc() const;     ///< that frame is the outer one
    TOchi* HolderOfSash() const; ///< it holds the sash whose root this one is
    TOchi* OpeningAbove() const; ///< its parent, or that holder
    bool Selectat() const;

    // Its neighbours across a mullion, and those beside it that are level with it at a corner
    TOchi* OchiStanga() const;
    TOchi* OchiDreapta() const;
    TOchi* OchiSus() const;
    TOchi* OchiJos() const;
    TOchi* OchiStSus() const;
    TOchi* OchiStJos() const;
    TOchi* OchiDrSus() const;
    TOchi* OchiDrJos() const;

    // The leaves of a pair, which meet at a French mullion. "Oricare" may be this one.
    bool Inactiv() const { return !FActiv; }
    TOchi* OchiLangaStulp() const;
    TOchi* OchiActiv() const;
    TOchi* OchiInactiv() const;
    TOchi* OchiActivOricare() const; ///< a leaf without a partner becomes active
    TOchi* OchiInactivOricare() const;

    // Its profiles, with or without a shape
    std::vector<TProfil*> ProfileLaturi(); ///< clockwise, a rectangle's from the top
    std::vector<const TProfil*> ProfileLaturi() const;
    std::vector<TProfil*> ProfileBandouri(); ///< its own mullions
    std::vector<const TProfil*> ProfileBandouri() const;
    TProfil* PProfilBandou(int indexBnd); ///< none for an index without one
    const TProfil& ProfilLatura(TPozitieProfilSDSJ position) const;
    TProfil* PProfilLatura(TPozitieProfilSDSJ position);

    TLatura* Side(TPozitieProfilSDSJ position) const; ///< these two: none without a shape
    TLatura* LaturaDupaID(int idProfil) const;
    const TProfil& ProfilSt() const;
    const TProfil& ProfilDr() const;
    const TProfil& ProfilSus() const;
    const TProfil& ProfilJos() const;
    const TProfil& ProfilPrag() const;
    TProfil* PProfilSt();
    TProfil* PProfilDr();
    TProfil* PProfilSus();
    TProfil* PProfilJos();
    TProfil* PProfilPrag();
    QString LeftPrCode() const { return ProfilSt().Cod; }
    QString RightPrCode() const { return ProfilDr().Cod; }
    QString TopPrCode() const { return ProfilSus().Cod; }
    QString BottomPrCode() const { return ProfilJos().Cod; }
};
