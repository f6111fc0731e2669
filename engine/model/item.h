#pragma once

#include "engine/model/fwd.h"
#include "engine/records/order_data.h"
#include "engine/records/prices.h"
#include "engine/records/profile.h"
#include "foundation/data/zd_client_dataset.h"
#include "foundation/drawing/dxf.h"
#include "foundation/text/string_list.h"

#include <array>
#include <set>

/// The code and name of a steel reinforcement.
struct TCodDenOtel {
    QString Cod;
    QString Den;
};

/// The value of the first variable that has exactly this name; 0 without one.
double ValueOfFirstVariable(const std::vector<TVariabila>& variables, const QString& denumire);

/// Gives a table the columns of the prices by category, and opens it.
void CreazaCdsPretPerCat(TZDClientDataSet& table);

/// Adds a message that isn't empty and isn't there yet.
void AddMessageOnce(TStringList& messages, const QString& message);

/// An item of an order: a window, a door or a panel. It holds what all of them have. What else is
/// asked of an item without knowing its kind is a function in engine/design.
class TObjComanda {
public:
    explicit TObjComanda(TOVEngineBase& engine);
    virtual ~TObjComanda();
    TObjComanda(const TObjComanda&) = delete;
    TObjComanda& operator=(const TObjComanda&) = delete;

    TOVEngineBase& FOVEng;
    TComandaCFU* FParinteCustomComanda = nullptr; ///< none while the item stands alone

    // What and where it is
    QString FTip;     ///< "Fereastra", "Usa", "UsaBalcon" or "Panou"
    int FPozitie = 0; ///< window k of the panel at P stands at P × 1000 + k
    int FNrBucati = 0;
    QString FSubPozitie; ///< labels of its own element rows
    QString FSubPozitie2;
    QString FAmplasare; ///< where it is installed
    QString FCodObj;
    QString FCodFormaPredef;        ///< the predefined design that it was made from
    QString FCodFormaPredefBlocata; ///< once set, the code above stays
    QString FTipMontaj;
    std::array<QString, 5> FObservatii;
    TDateCreare FDateCreare;
    int FUltimulIDUnicProfil = 0;
    /// While it is built to replace another item: the identifiers that its bars have kept.
    std::optional<std::set<int>> FIDuriPastrate;

    // What it is made of
    QString FSerieProfile;
    QString FSubSerieProfile;
    TCuloareSimplu FCuloare;
    QString FCuloarePlc; ///< of the cladding
    QString FCuloarePlcObs;
    QString FCuloareBaza; ///< these five are names as they are shown
    QString FCuloareInt;
    QString FCuloareExt;
    QString FDenCuloare;
    QString FDenCuloarePlc;

    // Its state
    bool FswModificat = false;                     ///< since it was saved
    bool FswReConsum = false;                      ///< its consumption is to be computed again
    bool FswRe_AplicaLogica_PrindereBandou = true; ///< so are the fixings of its mullions
    bool FswVerificatIy = false;                   ///< the strength check holds
    QString FMesajRezistentaStatica;               ///< what it had to say, as long as it holds
    bool FswSaListatProductie = false;
    QString FswSaOptimizat;
    bool FInclusInComanda = false; ///< read these two through their functions
    bool FExclusLaListare = false;
    bool FswSeScriuDocumenteOVTarkon = false; ///< its documents are being written for tracking

    // Prices, and what the calculation left
    QString FAdausuri; ///< the formulas that lead from cost to price
    QString FAdausuriMontaj;
    std::vector<TVariabila> FVariabileAdausuri;
    std::optional<double> FPretTamplarieFixat;
    std::optional<double> FPretMontajFixat;
    TSetariTabelPret FSetariTabelPret;
    TZDClientDataSet FcdsPretPerCat;
    QDateTime FDataCalcConsum;
    TDateCreare FDateCalcConsum;
    double FMateriale_Pret_Elm = 0;
    double FMateriale_GreutateKg_Elm = 0;
    double FMateriale_Pret_Elm_Montaj = 0;
    double FMateriale_GreutateKg_Elm_Montaj = 0;
    double FTransmitanta_Uw = 0;

    // Messages. Those of the strength check stand apart, to be cleared together.
    QStringList FMesajeCalculareConsum;
    TStringList FMsgErr;
    TStringList FMsgBlockSave;
    TStringList FMsgBlockReports;
    TStringList FMsgErr_Rezistenta;
    TStringList FMsgBlockSave_Rezistenta;
    TStringList FMsgBlockReports_Rezistenta;

    // The horizontal and the vertical section through a point
    TPointD FPunctSectiune{300, 300};
    TOVDXF FSectiuneO;
    TOVDXF FSectiuneV;
    TRectDXF FSectiuneO_Limits;
    TRectDXF FSectiuneV_Limits;

    // Flags
    virtual bool swModificat() const { return FswModificat; }
    virtual bool swReConsum() const { return FswReConsum; }
    virtual bool swReConsumNecesarInConsum() const = 0;
    /// One of 0 pieces may have none, as where a formula divides by them.
    bool LacksItsPrice() const { return FVariabileAdausuri.empty() && NrBucatiTotal() > 0; }
    virtual void SetswModificat(bool value); ///< true also asks for the mullions' fixings
    virtual void SetswReConsum(bool value) { FswReConsum = value; }
    virtual void SetswVerificatIy(bool value) { FswVerificatIy = value; }
    void MarkChanged(); ///< modified and due for consumption, through the two setters
    void RaiseFlags();  ///< the same two fields, and nothing else

    // Setters that mark the item
    virtual void SetPozitie(int value);
    virtual void SetAmplasare(const QString& value);
    virtual void SetCodObj(const QString& value);
    void SetAdausuri(const QString& value); ///< these two make its consumption due
    void SetAdausuriMontaj(const QString& value);
    virtual void SetTipFereastra(const QString& value) = 0;
    void SetParinteCustomComanda(TComandaCFU* order);
    void SetTipMontaj(const QString& value);
    void SetVariabileAdausuri(std::vector<TVariabila> value);
    void SetDataCalcConsum(const QDateTime& value);
    void SetCodFormaPredef(const QString& value);
    void SetswSaOptimizat(const QString& value);
    void SetswSaListatProductie(bool value);
    void SetPretTamplarieFixat(std::optional<double> value);
    void SetPretMontajFixat(std::optional<double> value);
    void SetPunctSectiune(const TPointD& value);
    void SetSetariTabelPret(const TSetariTabelPret& value);
    void SetTransmitanta_Uw(double value);

    // In its order
    TComandaCFU* ParinteComanda() const { return FParinteCustomComanda; }
    int PozitieBaza() const { return FPozitie >= 1000 ? FPozitie / 1000 : FPozitie; }
    virtual int NrBucatiTotal() const { return FNrBucati; }
    bool InclusInComanda() const;
    bool ExclusLaListare() const;
    void SetExclusLaListare(bool value); ///< what a placed order doesn't include stays excluded
    bool DesenareTransparenta() const;   ///< drawn faded
    bool CodObjEsteUnic() const;
    virtual QString TipMontaj() const = 0;

    /// Reserves identifiers for profiles, and answers the first.
    int GenereazaIDUnicProfil(int count);
    /// Gives a bar of a frame or a mullion new ones for itself, its steel, its rules and its beads.
    /// One that replaces a bar keeps those that it brings.
    void GenereazaIDuriProfil(TProfil& profile);
    /// The same for an additional or a coupling profile, which has no beads.
    void GenereazaIDuriProfilFaraBaghete(TProfil& profile);

    // Remarks, counted from 1
    QString ObservatiiNr(int nrObs) const;
    void SetObservatii(int nrObs, const QString& value);
    QString ObservatiiCuCod(const QString& code, int nrObs) const;
    QString ObservatiiComplete(const std::array<QString, 5>& codes) const;

    // Its parts
    virtual TFormaNereg* FN() const = 0; ///< the outline
    virtual TProfileSupPeLaturi& PrSup() const = 0;
    bool HasAdditionalProfilesWithWeldingOnFrame() const;
    virtual TAccesorii& Accesorii() const = 0;

    // Sizes. The total ones count the additional profiles.
    virtual double Width() const = 0;
    virtual double Height() const = 0;
    virtual double TotalWidth() const = 0;
    virtual double TotalHeight() const = 0;

    // Messages
    void AddMesajeCalculareConsum(const QString& message); ///< each text once
    void MsgErrAdd(const QString& message) { AddMessageOnce(FMsgErr, message); }
    void MsgBlockReportsAdd(const QString& message) { AddMessageOnce(FMsgBlockReports, message); }
    void MsgBlockSaveAdd(const QString& message) { AddMessageOnce(FMsgBlockSave, message); }
    void MsgErr_RezistentaAdd(const QString& message) {
        AddMessageOnce(FMsgErr_Rezistenta, message);
    }
    void MsgBlockReports_RezistentaAdd(const QString& message) {
        AddMessageOnce(FMsgBlockReports_Rezistenta, message);
    }
    void MsgBlockSave_RezistentaAdd(const QString& message) {
        AddMessageOnce(FMsgBlockSave_Rezistenta, message);
    }
};
