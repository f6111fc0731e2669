#pragma once

#include "engine/core/seams/script_values.h"
#include "engine/model/fwd.h"

#include <QVariant>

class TBazaDateCDS;
class TProfilSupLatura;

/// What a script function has written, for its caller to take over.
struct TScriptValueMarks {
    bool PrBaseColorCode_Modif = false;
    bool PrExtAplColorCode_Modif = false;
    bool PrIntAplColorCode_Modif = false;
    bool PrRabbetAplColorCode_Modif = false;
    bool SupplyTerm_Modif = false;
    bool MinOrderQty_Modif = false;
    bool OptimizationNeeded_Modif = false;
    bool WindowUfValue_Modif = false;
    bool SquareRemark_Modif = false;

    void Clear_Modif() { *this = {}; }
};

/// The values that Reset leaves as they are.
struct TLastingScriptValues {
    TPozitieProfilSDSJ FPozitie = ppNu;
    bool PrWeld1 = false, PrWeld2 = false;
    double GlassHeight = 0, GlassWidth = 0;
    QString SalesAreas;
};

/// `Val` of the catalogue's script functions: the piece that one is called for. The caller fills in
/// fields, which marks nothing; a script's writes set the marks. What needs a part that isn't set
/// answers nothing, 0 or false. It owns nothing, and a copy is a snapshot.
class TFuncScriptVal : public TScriptValues, public TLastingScriptValues, public TScriptValueMarks {
public:
    TFuncScriptVal() = default;
    explicit TFuncScriptVal(const TScriptValues& values) : TScriptValues(values) {}
    void Reset();

    // Where the piece stands
    TBazaDateCDS* FTab = nullptr;
    TComandaCFU* FCom = nullptr;
    TPanou* FPanou = nullptr;
    TFereastraUsa* FFerUsa = nullptr;
    TOchi* FOchi = nullptr;
    TAccesorii* FAccesorii = nullptr;
    TLatura* FLatura = nullptr;
    const TProfil* FPProfil = nullptr;
    const TProfilSupLatura* FPrSupLat = nullptr;
    int FIDUnicProfilBaza = -1;
    int FIndexBnd = -1; ///< of a mullion
    TArrayOfLegT FLegT1;
    TProcListaOtelLatura ProcListaOtelLatura;

    // These also set what the part belongs to.
    void SetPanou(TPanou* panel);
    void SetFerUsa(TFereastraUsa* window);
    void SetOchi(TOchi* opening); ///< and its remark
    void SetAccesorii(TAccesorii* accessories);

    // More plain values
    double PrLength = 0;
    double PrAngle1 = 0, PrAngle2 = 0;
    QString BasePrCode;
    int BasePrType = 0;
    double BasePrWidth = 0, BasePrHeight = 0, BasePrTotalInternalHeight = 0;
    int OfferWindowsQty = 0, PanelQty = 0;
    bool WithInstallation = false;
    QString CallerCode;
    double CallerQty = 0, CallerPcs = 0;
    int CallerPosition = 0;

    // For a script to answer with
    int SupplyTerm = 0; ///< days
    double MinOrderQty = 0;
    QString OptimizationNeeded;
    double WindowUfValue = 0;
    QString SquareRemark;

    static QString PrPositionFomStr(TPozitieProfilSDSJ position); ///< "U", "D", "L", "R"

    // The profile
    QString OpeningTypeList() const;
    double PrLength_Int() const;
    double PrArchRadius() const;
    double BasePrTotalDim() const;
    bool PrWithMullionOnIt() const;
    bool End1OnArch() const;
    bool End2OnArch() const;
    QVariant PrAllMullionPositions() const;
    const TLegT& Position(int index) const; ///< of the fixings; raises Exception without one
    TLatura* FrameSide() const;             ///< that the sash's side lies on
    QString LeftFrameCode() const;
    int LeftFrameType() const;

    // Steel, from 0. Each list is asked of its callback once, which is cleared then.
    QString SashSteelCode(int index);
    QString FrameSteelCode(int index);
    QString SteelCode(int index);

    // The sash and its hardware
    bool InSash() const;
    QString ActiveHandlesCodes() const;
    QString ActiveHandlesNames() const;
    bool MullionTooCloseToTheHandle() const;
    QString OpeningMark() const;
    double SashWeight() const;
    double HardwareItemQty(const QString& itemCode) const;
    double HardwareItemTypeQty(const QString& itemType, bool onlyOnTheCallerProfile) const;

    // The glass
    int GlassWeightGr() const; ///< WeightGr, or without one the opening's
    int MaxGlassThickness() const;
    QVariant GlassTableField(const QString& fieldName) const;

    // The item and its order
    TObjComanda* WindowDoorPanel() const;
    QString InstallationType() const;
    bool HasAdditionalProfilesWithWeldingOnFrame() const;

private:
    TRama* HandleFrame() const;
    TPozitieProfilSDSJ CallerSideIn(const TOchi& opening) const;

    TArrayOfTCodOtelDXF FListaOtelCcv, FListaOtelToc, FListaOtelLatura;
};

/// The opening that holds the sash which this one lies in, else itself if it holds one; or none.
TOchi* OpeningWithSash(TOchi* opening);
