#pragma once

#include "engine/records/prices.h"
#include "engine/records/profile.h"
#include "foundation/records/name_values.h"

#include <QDateTime>

/// A call that an accessory's script made, kept so that it can be played again.
struct TCacheScriptCall {
    QString MethodName; ///< in upper case
    QVariantList Params;

    bool operator==(const TCacheScriptCall&) const = default;
};
using TScriptCacheCalls = std::vector<TCacheScriptCall>;

struct TAccScriptDescriptionLang {
    QString Lang;
    QString Desc;

    bool operator==(const TAccScriptDescriptionLang&) const = default;
};

/// What one run of an accessory's script was given, and what came of it.
struct TAccScriptCache {
    bool swReScript = true; ///< it has to run again
    QDateTime DataModifScript;
    QDateTime DataCalcul;
    float CacheWidth = 0;
    float CacheHeight = 0;

    double InWidth = 0;
    double InHeight = 0;
    double InAngle1 = 0;
    double InAngle2 = 0;
    QString InAccColor;
    bool InDelivOnWnd = false;
    QString InParentProfileSeries;
    QString InParentProfileSubSeries;
    QString InParentBaseColor;
    QString InParentIntColor;
    QString InParentExtColor;
    QString InParentGlass;
    int InParentGlassThickness = 0;

    TScriptCacheCalls OutScriptCache;
    QString OutErrorMsg;
    QString OutErrorPos;
    QString OutErrorUnit;
    QString OutWarningMsg;
    QString OutUsedScriptTablesList;
    int OutMaxDrawW = 0;
    int OutMaxDrawH = 0;
    double OutScale = 0;
    double OutFinalPrice = 0;
    double OutU_Value = 0;
    double Out_rho_FactorReflexieExt = 0;
    double Out_tau_FactorTransmisieExt = 0;
    std::vector<TAccScriptDescriptionLang> OutDescriptionList;
    QVariant OutOffsetX;
    QVariant OutOffsetY;

    double CacheWidthMM() const { return OutScale == 0 ? 0 : CacheWidth / OutScale; }
    QString OutDescription(const QString& language) const; ///< empty when there is none
    void SetOutDescription(const QString& language, const QString& description);
    bool ExistaDescriereInLimba(const QString& language) const;

    bool operator==(const TAccScriptCache&) const = default;
};

/// An accessory of an order, of one of its items or of an opening.
struct TAccesoriu {
    QString CodObj;
    QString Denumire;
    QString Obs;
    QString Amplasare;
    double Cantitate = 0;
    QString UM;
    QString UMAfisata;
    TTipAccesoriu TipAccesoriu = TTipAccesoriu::Nedefinit;

    // Sizes and end angles.
    double X = 0;
    double Y = 0;
    double U1 = 0;
    double U2 = 0;
    bool UnghiManual = false;
    bool UnghiDeLaToc = false;
    bool Montaj = false;       ///< an article of the installation
    bool LivrarePeFer = false; ///< delivered mounted on the window
    bool CoteManual = false;

    QString IDAccLegatDeTermopan;
    QString Cod;
    QString CodMontaj;
    QString CodOrig;
    QString CodInitial;

    // Looks.
    QString TabelCulori;
    QString Culoare;
    QString CuloareInt;
    QString CuloareExt;
    TColor RGBInterior = clAlb;
    TColor RGBExterior = clAlb;
    QString DbImageInt;
    QString DbImageExt;
    QString CodCuloare;
    QString DbImageAcc;

    double DifC_GeamAccSus = 0;
    QString Grupa;
    int CodUnicElement = 0;
    double ProcentRabat = 0;
    bool Cumparat = false; ///< bought in
    int OrdineCat = 0;
    double rho_FactorReflexieExt = 0;
    double tau_FactorTransmisieExt = 0;
    QString PozitieIntExt;
    QList<TOVNameValuePair> ScriptParams;

    // What it belongs to, and takes its sizes from.
    int NrOchi1 = 0;
    int NrOchi2 = 0;
    int PozitieFerUsa = 0;
    QString ApartineDe;
    QString TipSelectieOchi;
    QString TipCalcCote;
    double CotaCalcX = 0;
    double CotaCalcY = 0;

    double PretLocal = 0;
    double PretBaza = 0;
    QString SerieProfile;
    QString PozitieFataDeFer;
    bool IntraInDimFer = false; ///< counts in the window's size
    double C_Total = 0;
    int IDUnicProfilAdausToc = 0;
    QString IDLocal;
    QString CodFormarePret;
    TArrayOfTVariabila VariabileAdausuri;
    TTipSursaAccesoriu Sursa = tsaAccesorii;
    TProfil Profil;
    QString SubPozitie;
    QString SubPozitie2;
    bool SchimbAutoCuloare = false;  ///< its colour follows the window's
    bool ImplicitCantFerUsa = false; ///< and so does its quantity
    QString Furnizor;
    bool EroriLaCalculareConsDeb = false;
    bool AreArticoleCuXYInConsum = false;

    TAccScriptCache CacheConsumDeb;
    TAccScriptCache CacheDescriere;
    TAccScriptCache CacheDesen;
    TAccScriptCache CacheDesenVExt;

    bool swModificat = false;
    bool InclusInComanda = true;
    bool ExclusLaListare = false;

    void Reset() { *this = {}; }

    // Quantity.
    double NrBucDinCantitate() const; ///< 1 for a length or an area that has no sizes
    int NrBucIntegerDinCantitate() const;
    QString UM_PentruClient() const;

    // Scripts. Names of parameters are found in any letter case.
    void ResetCache();
    TAccScriptCache& Cache(TTipScriptAcc script);
    bool HasScriptParam(const QString& name) const;
    /// "AccColor" and "AccColorCode" stand for its colour unless they are given; else Null.
    QVariant ScriptParam(const QString& name) const;
    QString ScriptParamAsString(const QString& name) const;
    bool SameScriptParams(const QList<TOVNameValuePair>& other) const {
        return ScriptParams == other;
    }

    // Price.
    /// A price that was typed in is never formed.
    bool ArePretCalculatDinAdausuri() const { return PretLocal <= 0 && !CodFormarePret.isEmpty(); }
    double PretDinAdausuri() const;
    double PretMontajDinAdausuri() const;

    // What the catalogue's words mean.
    TTipSelectieOchi TipSelectieOchiAcc() const;
    TTipCalcCoteAcc TipCalcCoteAcc() const;

    bool operator==(const TAccesoriu&) const = default;
};
