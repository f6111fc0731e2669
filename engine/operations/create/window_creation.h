#pragma once

#include "engine/operations/create/item_creation.h"
#include "foundation/geometry/points.h"

enum class TTipCreareFerUsa { tcfuFereastra, tcfuUsa, tcfuUsaBalcon };
using enum TTipCreareFerUsa;

/// For "Fereastra", "Usa" or "UsaBalcon"; raises Exception for another text.
TTipCreareFerUsa TipCreareFerUsa(const QString& tipObj);

/// Why no window was made.
enum class TTipMesajCreareFerUsa {
    mcfuNu,
    mcfuX0, ///< it has no width,
    mcfuY0, ///< or no height
    mcfuCodObjVid,
    mcfuCodObjNonunic,
    mcfuDataSetEmpty, ///< there is no frame or threshold to choose
    mcfuTocPragIncomp ///< no joint is known between the two
};
using enum TTipMesajCreareFerUsa;

/// It is wider or higher than its frame profile allows, but is made all the same.
enum class TTipMesajOptionalCreareFerUsa { mocfuNu, mocfuXMax, mocfuYMax };
using enum TTipMesajOptionalCreareFerUsa;

struct TMesajCreareFerUsa {
    TTipMesajCreareFerUsa Tip = mcfuNu;
    TTipMesajOptionalCreareFerUsa TipOptional = mocfuNu;
    QString sMesaj;
    QString sMesajOptional;
};

/// The panel that a new window joins: that of the order's one selected thing, if it has one.
TPanou* ReceivingPanel(const TComandaCFU& order);

/// Makes a window or door, as yet without mullions and sashes:
///
///     TCreareFerUsa creation(engine);
///     creation.SetariInitiale(order, nullptr, tcfuFereastra);
///     creation.FDimX = 1200, creation.FDimY = 1400;
///     TFereastraUsa* window = creation.CreazaFereastraUsa(message);
///
/// Its profiles are the current rows of its lists, which a dialog may show and move.
class TCreareFerUsa final : public TItemCreation {
public:
    explicit TCreareFerUsa(TOVEngineBase& engine);
    ~TCreareFerUsa() override;

    /// Starts with the defaults of the panel, or without one with those of the order.
    void SetariInitiale(TComandaCFU& order, TPanou* panouSel, TTipCreareFerUsa kind);
    /// The window belongs to the order or the panel. None when `message` tells why not.
    TFereastraUsa* CreazaFereastraUsa(TMesajCreareFerUsa& message);

    double FDimX = 0;
    double FDimY = 0;
    int FCotaScazuta = 0; ///< comes off on each side
    QString FGrupaFer;
    bool FPermiteImbTehnoHFL = false;
    /// While it is set, the defaults count for more than what was chosen in the lists.
    bool FInSetariInitiale = true;

    TPanou* PanouSel() const { return FPanouSel; }
    int NrBuc() const { return FNrBuc; }
    void SetNrBuc(int value); ///< in a panel, more than one only where the settings allow it

    // Series and colour. An unknown series raises Exception.
    void SetSerie(const QString& value); ///< with its default sub-series
    void SetSubSerie(QString value);
    void SetCuloare(TCuloareSimplu value) override;
    bool DeschidereExterior() const { return FDeschidereExterior; }
    void SetDeschidereExterior(bool value);
    TTipInversareTocIntExt TipInversareTocIntExt() const { return FTipInversareTocIntExt; }

    // The outlines to choose from. The chosen one is stretched to the size.
    int NrFormeNereg() const { return int(FFormeNereg.size()); }
    TFormaNereg* FormeNereg(int index) const;
    void AdaugaFormaNereg(std::unique_ptr<TFormaNereg> shape);
    int NrFormaAleasa() const { return FNrFormaAleasa; }
    void SetNrFormaAleasa(int index);

    // The lists of frames and thresholds, and of the steel for the current one of each
    TDataSet& cdsToc() { return FToc.Profiles; }
    TDataSet& cdsOtel() { return FToc.Steels; }
    TDataSet& cdsPrag() { return FPrag.Profiles; }
    TDataSet& cdsOtelPrag() { return FPrag.Steels; }
    std::function<void()> FcdsTocAfterScroll_Extern, FcdsOtelAfterScroll_Extern,
        FcdsPragAfterScroll_Extern, FcdsOtelPragAfterScroll_Extern;

    // Of the current frame
    bool PermiteCulAplInt() const;
    bool PermiteCulAplExt() const;
    bool PermiteCulAplFlt() const;
    int CotaBuzaToc() const;
    void RetineProfilImplicit(); ///< saves the choice as the sub-series' default

    // A profile for each side: from a named set, or as the lists stand while the side is selected
    bool swProfileDif() const { return FswProfileDif; }
    void SetswProfileDif(bool value);
    const QString& SetPrToc() const { return FSetPrToc; }
    void SetSetPrToc(const QString& name);
    TStringList CompleteazaSeturiPrToc() const; ///< an empty line, and the names of the sets
    int NrLaturaSel() const { return FNrLaturaSel; }
    void SelecteazaLaturaFN(const TPointD& point);

    // The laser distance meter measures the opening in the wall.
    using TOnSizeChange = std::function<void(double width, double height)>;
    void SetOnSizeChange_Extern(TOnSizeChange handler); ///< starts a reading
    bool TelemetruActiv() const;
    void SetTelemetruActiv(bool value);
    bool TelemetruReading() const;
    bool BluetoothAvailable() const;
    bool BluetoothDeviceAvailable() const;
    void TelemetruOnReceive(const QList<int>& distances);

private:
    /// The frames or the thresholds.
    struct TBarLists {
        TZDClientDataSet Profiles;
        TZDClientDataSet Steels;
        bool SelDeUser = false;
    };
    struct TBarName {
        QString Cod;
        QString Varianta;
    };

    bool IsDoor() const { return FTipFerUsa != tcfuFereastra; }
    QString TipFerUsaStringRO() const;
    TFormaNereg& ChosenShape() const;

    void IncarcaTabeleSerie(const QString& series);
    void TakeDefaultsOfReceiver();
    void DropFoilsThatFrameRefuses();
    QString HardwareColour() const;
    void StartMeter();

    // window_bars.cpp
    void AtaseazaAfterScroll();
    void ChooseProfiles();
    void AplicaFiltreProfile();
    void SelecteazaProfileImplicite(const TBarName& frame, const TBarName& threshold);
    bool LocateProfileSet();
    void ApplyProfileSet();
    void SeteazaOtelLaturaDupaCod(TLatura& side, const QString& code);
    void AplicaProfilTocLaForme();
    QString DefaultColumn(const TBarLists& lists) const;
    TLatura* SideChosenIn(const TBarLists& lists) const;
    void FollowProfile(TBarLists& lists);
    void FollowSteel(TBarLists& lists);

    // window_construction.cpp
    TTipMesajCreareFerUsa Check(TMesajCreareFerUsa& message) const;
    std::unique_ptr<TFormaNereg> PrepareShape();
    TProfilCerut WantedProfile() const;
    TProfil ExtrageProfilDinRand(TBarLists& lists, const TProfilCerut& wanted);
    void ChooseDrainAndSeals();
    int AddToReceiver(std::unique_ptr<TFormaNereg> shape);
    void Complete(TFereastraUsa& window);

    TComandaCFU* FComanda = nullptr;
    TPanou* FPanouSel = nullptr;
    TTipCreareFerUsa FTipFerUsa = tcfuFereastra;
    int FNrBuc = 1;

    TCuloareSimplu FCuloareSelectata; ///< with the foils that the current frame refuses
    QString sCuloareFeronerie;
    QString CoduriProfileAcceptate;
    QString TipSGToc;
    QString TipSGCcv;
    QString CodTipScurgere;
    QString TipScurgere;
    TTipInversareTocIntExt FTipInversareTocIntExt = ttbDescExtInToc;
    bool FExcludePlacarea = false;
    bool FDeschidereExterior = false;

    std::vector<std::unique_ptr<TFormaNereg>> FFormeNereg;
    int FNrFormaAleasa = 0;
    int FNrLaturaSel = 0;
    bool FswProfileDif = false;
    QString FSetPrToc;

    TBarLists FToc;
    TBarLists FPrag;
    bool FAnuleaza_TocPragAfterScroll = false; ///< the lists are being moved from within
    TOnSizeChange FOnSizeChange_Extern;
};
