#pragma once

#include "engine/model/fwd.h"
#include "engine/records/profile.h"
#include "engine/records/sections.h"

#include <functional>
#include <memory>

class IAccessoryAdder;
class IFormSelectieSchimbareProfil;
class IGenericProgressBar;
class TBazaDateCDS;
class TClientDataSet;
class TStringTreeNode;
class TZDClientDataSet;
struct TReplacementQuestion;

/// What a drawing fades: nothing, everything, or what the order leaves out.
enum class TTipTransparenta { Nu, Toate, ExDinCom };

/// The accessory that a report's script is drawing.
struct TSelectedAcc {
    TClientDataSet* cdsParams = nullptr;
    QString ScriptDesen;
    QString ScriptCommonUnit;
    TOchi* Ochi = nullptr;
    TOchi* Ochi2 = nullptr;

    void Clear() { *this = {}; }
};

/// What all windows of an engine share: the side from which they are seen, the switches of the
/// editor, where messages go, and the hooks of a host with a screen.
class TVariabile_DefOchiuri {
public:
    explicit TVariabile_DefOchiuri(TOVEngineBase& engine);
    ~TVariabile_DefOchiuri();

    TOVEngineBase& FOVEng;

    // The model's own cursors in the catalogue; none in an engine without one
    std::unique_ptr<TBazaDateCDS> FTab;
    std::unique_ptr<TZDClientDataSet> loc_cdsSetSeriiPr_LuftSup; ///< opened at its first use

    // The view
    TTipViewSide FTipVedereIntExt = wsFromInside;
    bool swDesenVedereDinInterior = true;      ///< of the last drawing, which clicks refer to
    bool FswDeseneazaTextVedereIntExt = false; ///< a caption says from where it is seen
    TColor FTipVedereIntExtColor = TColor(0xFF000008);      ///< the system's colours for text
    TColor FTipVedereIntExtBrushColor = TColor(0xFF000005); ///< and for windows
    TSetariDesenSectiuni DesenSectiuni;

    void SetTipVedereIntExt(TTipViewSide value);
    bool swDesenVedereDinExterior() const { return !swDesenVedereDinInterior; }
    bool swDeseneazaTextVedereIntExt() const;
    /// An X as it is seen: mirrored in a width, from outside.
    double CotaVedereIntExt(double latimeMax, double cota) const;
    void SeteazaDesenSectiuni(const TObjComanda* item, TShowCrossSection value, bool liniiSectiuni);
    void ReseteazaDesenSectiuni() { DesenSectiuni = {}; }

    // Colours
    TTipTransparenta TipTransparenta = TTipTransparenta::Nu;
    int Transparenta = 1; ///< what is left of a colour's distance from white is divided by it

    TColor ColorTrs(TColor colour) const;               ///< faded
    TColor CuloareProfil(const TProfil& profile) const; ///< of the face that is seen
    TColor ColorTrsProfil(const TProfil& profile) const;
    TColor CuloareOpusaProfil(const TProfil& profile) const; ///< black or white against it

    // How it is drawn
    double GROSIME_LINII = 0.1;
    bool swDesenCuloareTermopan = false; ///< glass has the catalogue's colour
    bool swDesenPentruExportDXF = false;
    bool PDF_PrintOptimized = false;
    bool PDF_Transparency = false;
    bool PrintareMicrosoftPDF = false;
    TSelectedAcc SelectedAcc;

    // What the editor is doing
    bool swSelectiePlusPunctat = false;
    bool swDesenEditareAvansata = false;
    bool swDesenLaturaSel = true;
    bool swDesenMiscareBandou = false;          ///< a mullion is being dragged
    bool swDesenAgatatPunctFormaNereg = false;  ///< or a corner
    bool swBlocheazaDeplasareaPanoului = false; ///< a panel keeps this size:
    double WidthPanouBlocat = 0;
    double HeightPanouBlocat = 0;

    // What the engine is doing
    bool swSeDeschideCFU = false; ///< an order file is being opened
    bool swSeActualizeazaFerUsa = false;
    bool swIntroduceRamaFaraSetFero = false; ///< new sashes get their hardware later
    QString Ver_Fisier = "OV     12.0";
    QString SetAdausuriPreV30; ///< the price formulas for files that had none

    // Messages go below these nodes while `swFolosesteTreeView` is set, and else to the user.
    bool swFolosesteTreeView = false;
    TStringTreeNode* NodTree_DefO = nullptr;
    TStringTreeNode* NodTreeWarn_DefO = nullptr;

    void AfiseazaMesaj(const QString& message) const;
    void AfiseazaMesajWarn(const QString& message) const;
    /// What is wrong with an arch that is bent too tightly. Without a least radius of the profile's
    /// own, that follows from its depth.
    QString MesajCurburaMin(const TLatura& side, int razaCurburaMin) const;
    void AfiseazaMesajCurburaMin(const TLatura& side, int razaCurburaMin) const;

    // The host's hooks. Any of them may be empty.
    std::function<void()> FormProprietati_RefaceProprietatiOchi;
    std::function<void(bool)> FormProprietati_RefaceProprietatiFer;
    std::function<void(const QString& caption)> UndoRedo_RetineFerUsaSelPentruUndo;
    std::function<void(const QString& caption)> UndoRedo_SchimbaTextUltimulUndo;
    std::function<void()> UndoRedo_UndoFerUsaSel;
    std::function<void()> UndoRedo_StergeUltimaFerUsaUndo;
    std::function<void()> DesenPaintBoxRefresh;
    std::function<void(bool)> FAfiseazaMesajeTree;
    /// Answers whether the user chose a row.
    std::function<bool(const TReplacementQuestion&)> GetFormSelectieArticol;
    std::function<std::unique_ptr<IFormSelectieSchimbareProfil>()> GetFormSelectieSchimbareProfil;
    std::function<std::unique_ptr<IAccessoryAdder>(TAccesorii&)> GetAccessoryAdder;
    std::function<std::unique_ptr<IGenericProgressBar>()> GetProgress; ///< at first one that counts
};

// For choosing a colour that shows on another.
bool EsteCuloareInchisa(TColor colour);   ///< dark
bool EsteCuloareRosiatica(TColor colour); ///< reddish
