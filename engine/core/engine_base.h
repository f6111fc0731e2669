#pragma once

#include "engine/core/service.h"
#include "engine/records/installation.h"

#include <QDateTime>
#include <QStringList>

#include <functional>
#include <memory>

class ICalculation;
class IDesignDatabase;
class IGenericGestiuneContainere;
class IGenericProgressBar;
class IListing;
class IOperations;
class IRules;
class TBazaDateCDS;
class TClientDataSet;
class TCursuriValutare;
class TDataSet;
class TDateList;
class TDateLoc;
class TDateOVTarkon;
class TDefinitiiRapoarte;
class TFolderCache;
class TFunctiiOV;
class TFunctions;
class TLegaturi;
class TOVTrsEngineV2;
class TOVTrsStringsV2;
class TScriptAccesorii;
class TScriptDebitare;
class TScriptTermopan;
class TSetariOV;
class TStringLists;
class TTraducereDate;
class TVariabile_DefOchiuri;
class TVariabile_OV;
struct TDateCreare;

/// What a host tells an engine that it starts. All that is pointed to outlives the engine.
struct TEngineOptions {
    TCaiOrvanta Cai = {};     ///< as DeterminaCaiOV finds them
    bool CuBazaDeDate = true; ///< without it no file is read or written
    bool LogShowMessage = false;
    /// Gets every message that is logged, also while the engine starts; else the program's log
    /// does.
    std::function<void(const QString& text)> HostLog = {};
    IGenericGestiuneContainere* GestContainere = nullptr;
    IGenericProgressBar* ProgressConsDeb = nullptr;     ///< of one order's calculation
    IGenericProgressBar* ProgressConsDebBaza = nullptr; ///< of several orders'
};

enum class TMessageKind { Plain, Information, Warning, Error, Question };
enum class TAnswer { Ok, Cancel, Yes, No, All, YesToAll, Continue, Abort, Retry, Ignore };
using TAnswers = QList<TAnswer>;

/// The catalogue asks for a newer program.
class EVerOVMinException : public Exception {
public:
    using Exception::Exception;
};

/// Lists that a host with a screen has to read again.
struct TUI_Globals {
    bool RefreshNecesar_Oferte = false;
    bool RefreshNecesar_Comenzi = false;
    bool RefreshNecesar_ComenziEx = false;
};

/// What every part of a design engine needs: its catalogue, settings, texts and messages, and the
/// way to the services above. TOVEngine completes it. An engine and all that is made with it belong
/// to the thread that started it.
///
/// Nearly all of the engine includes this header, so it only names what it hands out.
class TOVEngineBase {
public:
    /// Reads the installation's own settings. The catalogue stays closed.
    TOVEngineBase(TOVTrsEngineV2& translation, const TEngineOptions& options);
    virtual ~TOVEngineBase();
    TOVEngineBase(const TOVEngineBase&) = delete;
    TOVEngineBase& operator=(const TOVEngineBase&) = delete;

    // Texts in the user's language: foundation/translation/
    TOVTrsEngineV2& TrsEng() const { return FTrsEng; }
    const TOVTrsStringsV2& RS() const;      ///< messages.h
    const TTraducereDate& TradDate() const; ///< design_data.h

    // State: engine/core/
    TVariabile_OV& VarOV() const { return *FVarOV; }                  ///< variables.h
    TSetariOV& SetariOV() const { return *FSetariOV; }                ///< settings/settings.h
    TStringLists& StrLists() const { return *FStrLists; }             ///< lookup_lists.h
    TFunctiiOV& FunctiiOV() const { return *FFunctiiOV; }             ///< functions_state.h
    TDefinitiiRapoarte& DefRapoarte() const { return *FDefRapoarte; } ///< report_definitions.h
    TCursuriValutare& CursuriValutare() const { return *FCursuri; }   ///< exchange_rates.h
    TDateList& DateList() const;                                      ///< tables/listing_tables.h

    // The catalogue. Without one, what hands out its files or tables raises Exception.
    bool CuBazaDeDate() const { return FOptions.CuBazaDeDate; }
    bool BazaDateDisponibila() const { return FswBazaDateDisponibila; }
    bool BazaDeDateBlocata() const { return FswBazaDeDateBlocata; }
    bool FswBazaDateDisponibila = false; ///< both are found out by TFunctiiDateProd
    bool FswBazaDeDateBlocata = false;
    IGenericGestiuneContainere* GestContainere() const { return FOptions.GestContainere; }
    TFolderCache& DateCache() const;
    TBazaDateCDS& TabConsDeb() const; ///< the tables of consumption and cutting
    bool HasTabConsDeb() const { return FTabConsDeb != nullptr; }
    /// Opens the tables of a catalogue that was found available, and its translations.
    void OpenCatalogue();
    /// Reads its settings and makes the lookup lists. Raises EVerOVMinException when it asks for a
    /// newer program.
    void ReadCatalogue();

    // The calls that go up: engine/core/seams/
    TService<IRules> Rules{"rules"};
    TService<IOperations> Operations{"operations"};
    TService<IDesignDatabase> DesignDatabase{"design database"};
    TService<ICalculation> Calculation{"calculation"};
    TService<IListing> Listing{"listing"}; ///< optional: ask IsSet

    // Services of the upper rooms, for the rooms above them.
    TService<TVariabile_DefOchiuri> VarDefO{"window model"};
    TService<TLegaturi> Legaturi{"link rules"};
    TService<TFunctions> ScriptFunctions{"functions for scripts"};
    TService<TScriptAccesorii> ScriptAcc{"scripts of accessories"};
    TService<TScriptTermopan> ScriptTerm{"scripts of glass"};
    TService<TScriptDebitare> ScriptDeb{"cutting script"};
    TService<TDateLoc> DateLoc{"design database"};
    TService<TDateOVTarkon> DateOVTarkon{"tracking database"};

    // Messages. They are logged when that is on, else handed to ExternalShowMessage, else to
    // OnMessageDlg, else logged after all. Only OnMessageDlg answers anything but Cancel.
    void ShowMessage(const QString& text) const;
    TAnswer Ask(const QString& text, TMessageKind kind, const TAnswers& answers) const;
    bool MessageDlg(const QString& text, TMessageKind kind,
                    const TAnswers& answers) const; ///< agreed
    std::function<void(const QString& text)> ExternalShowMessage;
    std::function<TAnswer(const QString& text, TMessageKind, const TAnswers&)> OnMessageDlg;

    bool LogShowMessage() const { return FOptions.LogShowMessage; }
    void SetLogShowMessage(bool logs); ///< switching it on empties the log
    void AddToLog(const QString& text) const;
    const QStringList& Log() const { return FLog; } ///< the latest LogCapacity messages
    static constexpr int LogCapacity = 1000;

    // What long work is doing.
    void AfiseazaMesajStare(const QString& text) const;
    void AscundeMesajStare() const { AfiseazaMesajStare({}); }
    std::function<void(const QString& text)> OnMesajStare; ///< an empty text hides it
    IGenericProgressBar* ProgressConsDeb() const;          ///< null without one, or when hidden
    IGenericProgressBar* ProgressConsDebBaza() const;
    bool ProgressHidden = false;

    // Stamps.
    QDateTime DataCurentaServerSauLocal() const;
    void CompleteazaTDateCreare(TDateCreare& stamp) const; ///< now, by this user

    // Tables.
    /// Posts what is being edited; false when the table refuses it.
    bool ExecutaPostOK(TDataSet& table, bool withMessage) const;
    void ApplyUpdatesCDS(TClientDataSet& table) const; ///< writes its changes to its own file

    // The host.
    TUI_Globals UI_Globals;
    bool BlocheazaCompletCalculareConsum = false;
    bool swProgramulSeInchide = false;
    bool swProgramulSeInchideFortat() const { return FswProgramulSeInchideFortat; }
    void SetswProgramulSeInchideFortat(bool closes); ///< with swProgramulSeInchide
    std::function<bool()> ServiceTerminated;
    const std::function<bool()>& FuncParolaAdminOK() const { return FFunctParolaAdminOK; }
    void SetFuncParolaAdminOK(std::function<bool()> isAdministrator);

private:
    struct TTranslationLoan;
    void SetariLocale_Create();

    TOVTrsEngineV2& FTrsEng;
    TEngineOptions FOptions;
    mutable QStringList FLog;
    bool FswProgramulSeInchideFortat = false;
    std::function<bool()> FFunctParolaAdminOK;

    // Each may use those before it.
    std::unique_ptr<TVariabile_OV> FVarOV;
    std::unique_ptr<TTranslationLoan> FTranslationLoan;
    std::unique_ptr<TBazaDateCDS> FTabConsDeb;
    std::unique_ptr<TStringLists> FStrLists;
    std::unique_ptr<TFunctiiOV> FFunctiiOV;
    std::unique_ptr<TSetariOV> FSetariOV;
    std::unique_ptr<TDefinitiiRapoarte> FDefRapoarte;
    mutable std::unique_ptr<TDateList> FDateList; ///< made when it is first needed
    std::unique_ptr<TCursuriValutare> FCursuri;
};
