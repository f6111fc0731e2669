#pragma once

#include "foundation/records/border.h"
#include "foundation/records/version.h"
#include "platform/data/client_dataset.h"
#include "tracking/client-core/configuration/workstation.h"
#include "tracking/client-core/connection/connection.h"
#include "tracking/client-core/reading/counters/pending_windows.h"
#include "tracking/client-core/reading/counters/periods.h"
#include "tracking/client-core/reading/counters/read_counters.h"
#include "tracking/client-core/reading/element/element_changes.h"
#include "tracking/client-core/reading/element/shown_tables.h"
#include "tracking/client-core/reading/found/found_element.h"
#include "tracking/client-core/reading/registration/operation_log.h"

#include <functional>
#include <memory>
#include <optional>

class TConfigClientSrv;
class TConfigPocklet;
class TIniFile;
class TOVTrsEngineV2;

/// The answer to a read. Green (0): done. Blue (1): done, but look. Red (2): not registered, or a
/// defect. White (3): neutral.
struct TpnlMesajMare {
    bool Visible = false;
    QString Text;
    int OutColor = 3;
    bool InParteaDeJos = false; ///< a strip at the bottom, so that what was read stays in view
};

enum class TTipDefect { FerAccTerm, Rama, Profil };
enum class TWndCodeReading { wcrNo, wcrRead, wcrOK };

/// What a user says of a defect. Without a kind it is the element that has it.
struct TDefectInfo {
    std::optional<TTipDefect> Kind;
    QString Text;
};

/// The screen around the data module. Every call is optional.
struct TScreenProcedures {
    std::function<void()> Proc_ReseteazaAfisari; ///< clear what the last read showed
    std::function<void()> Proc_ExecutaSunetOK;   ///< a read was registered
    std::function<void()> Proc_FormUrmarireAfiseaza;
    std::function<void()> Proc_FormDiverseAfiseaza; ///< show what was found
    std::function<void(int)> Proc_DOC_;             ///< show document n
    std::function<void(int)> Proc_PRINTDOC_;        ///< print document n
    std::function<void()> Proc_PGUP;
    std::function<void()> Proc_PGDOWN;
    std::function<void()> Proc_CANCEL; ///< a cancelled, defect, not-defect or corrected element
    /// Asks which part has the defect, and for a note; nothing when the user cancels.
    std::function<std::optional<TDefectInfo>(bool withMessage)> Proc_DEFECT_Info;
};

/// How the host is asked and told things while the data module is created.
struct TDataModuleHost {
    std::function<void(int seconds)> StartDelay;          ///< none: no delay
    std::function<bool(const QString& question)> Confirm; ///< none: no
};

/// Turns a barcode read into lookups, one durable registration and an answer for the screen. Every
/// desktop program and every server session owns one, with its own connection, in its own thread.
class TDataModuleTarkonClient {
public:
    /// Errors don't raise: they stand in MesajeCreare, and the next read tries to connect again.
    TDataModuleTarkonClient(const TDataModuleHost& host, const QString& languageName,
                            TSettingsScope scope);
    ~TDataModuleTarkonClient();

    // What it is made of
    const TStringList& MesajeCreare() const;
    const QString& RootPath() const; ///< the data folder, ending with "/"
    TOVConnection& OVConn() const;
    TOVTrsEngineV2& TrsEngV2() const;
    const TOVTrsStringsV2& TS() const;
    const TStringList& LimbiUnicodeV2() const; ///< display names of the languages
    TIniFile& FisierIni() const;
    TConfigClientSrv& ConfigClientSrv() const;
    TConfigPocklet& ConfigPocklet() const;
    TTabeleAfisate& TabeleAfisate() const;
    /// Reconnects when needed and reopens what programs keep open.
    void VerificaConectareaLaServer();
    QDateTime DataDePeServer();
    TZDVersion OVTarkonVersion(bool refresh = false);

    // This workstation
    int NrPost() const;
    void SetNrPost(int number);
    const TPost& Post() const;
    QString NumePost(int number);
    QString NumeStatie;
    const QString& Locatie() const;
    void SetLocatie(const QString& location);
    TStringList MemoPosturiFinalFer; ///< workstations shown as final columns of windows
    TStringList MemoPosturiFinalAcc;
    QString CaleFisierBarcodeTXT; ///< each read element code is also written to this file
    int PrintDocXAuto = 0;        ///< document printed after each read; 0 none
    bool DoiUtilizatoriSimultan = false;
    void SaveSettings();

    // Settings of the browser client, common to all stations
    QString DefaultClientTheme;
    QString DefaultClientLang;
    bool VerificaSiPostSecundarLaContorCitiri = false;
    bool VerificaPerStatieLaContorCitiri = false;
    TTipTotalCitiri VerificaContorCitiri_TipTotal = TTipTotalCitiri::Numar;
    double CoefMulAfisCitiri = 1;
    QList<int> ListaPosturiAuto;
    void SaveSettingsSetariOVTarkon();

    // Users
    /// False when the code is no badge; raises when the user may not work here.
    bool LoginOVTarkon(const QString& code, bool reloadUsers = false);
    void LogOffOVTarkon();
    TMesajLogin LoginOV(const QString& userName, const QString& password);
    QString lblNumeUser() const;

    // Reads
    TScreenProcedures Screen;
    bool FormTabBufferVizibil = false;
    bool FormTabFerRamaseVizibil = false;
    bool FormTabContorCitiriVizibil = false;
    bool FormWndCodeVizibil = false;
    bool FormUrmarireVizibil = false;
    /// One read of the logged user: a keyword or an element's code. False when it isn't found.
    bool VerificaCodBare_FiindLogat(const QString& code);
    bool VerificaCodBare_FiindLogat_NrPostPockletSrv(const QString& code);
    const QString& CodBare() const; ///< the code being handled
    TpnlMesajMare pnlMesajMare;
    void MarcheazaCodBareNegasit();
    /// Registers the found element together with the answers to the workstation's questions.
    void SalveazaRaspunsuri(const QStringList& answers);
    void LogLocal(const TLogEntry& entry);

    // What was found; found_element.h tells more
    TFoundElement& Found() const;
    bool CautaCodBare(const QString& code) { return Found().CautaCodBare(code); }
    bool CautaFerestreAccesoriiSauTermopane() {
        return Found().CautaFerestreAccesoriiSauTermopane();
    }
    bool CautaRame(bool allFrames) { return Found().CautaRame(allFrames); }
    bool CautaProfileUnice() { return Found().CautaProfileUnice(); }
    void ReseteazaCodBareGasit();
    const QString& GasitProfile() const { return Found().GasitProfile(); }
    const QString& GasitFerestre() const { return Found().GasitFerestre(); }
    const QString& GasitAccesorii() const { return Found().GasitAccesorii(); }
    const QString& GasitTermopane() const { return Found().GasitTermopane(); }
    const QString& GasitFerAccTerm() const { return Found().GasitFerAccTerm(); }
    const QString& GasitRame() const { return Found().GasitRame(); }
    const QString& GasitProfileUnice() const { return Found().GasitProfileUnice(); }
    TQuery& uqProfil() const { return Found().uqProfil(); }
    TQuery& uqFerAccTerm() const { return Found().uqFerAccTerm(); }
    TQuery& uqRame() const { return Found().uqRame(); }
    TQuery& uqProfileUnice() const { return Found().uqProfileUnice(); }
    TQuery& uqTermFer() const { return Found().uqTermFer(); }

    // Tables that programs keep open
    TQuery& uqPosturi() const;
    TQuery& uqIntrebariFormular() const;
    TQuery& uqTemp() const; ///< for one-off statements

    // Table names and periods
    QString NumeTabelFerestre(const QDate& date) const; ///< by year
    QString NumeTabelAccesorii(const QDate& date) const;
    QString NumeTabelTermopane(const QDate& date) const;
    QString NumeTabelFerestre2(const QDate& date) const; ///< by week
    QString NumeTabelAccesorii2(const QDate& date) const;
    QString NumeTabelOferte(const QDate& date) const;
    QString NumeTabelOptimizari(const QDate& date) const; ///< by month
    QString NumeTabelStocProfile(int stock) const;
    TPerioada Perioada(const QString& text); ///< counted back from the server's date
    TStringList CompleteazaPerioadeOferte(bool emptyFirst);

    // The element that was read
    QByteArray CreateBlobStreamDocument(int index); ///< empty when there is none
    QByteArray CreateBlobStreamImagine(int index);
    TOVBorder GetDocBorder(int index) const;
    QString GetLocatieElementCitit();
    void SetLocatieElementCitit(const QString& location);
    QString TextPentruFormText();
    QString TextPentruModifText20(const QString& prefix);
    void SeteazaText20(TTipGrupareProduse grouping, const QString& text);
    bool SalveazaRaportOpti(const QString& fileName);

    // A code written on a window, such as an NFC tag's
    void WriteWndCode(const QString& code);
    QString TempWndCode;
    TWndCodeReading WndCodeReading = TWndCodeReading::wcrNo;

    // Counters and lists of this workstation
    QString lblNrFerAziCaption(double factor);
    /// Adds to the statement the reads of one table, counted by user and as the settings above say.
    void AdaugaLaSQLCitiri(TQuery& query, const TCitiriFilter& filter);
    TClientDataSet& cdsTabContorCitiri() const;
    TQuery& uqTabFerRamase() const;          ///< windows not read here yet
    TQuery& uqBufferFerIntrePosturi() const; ///< read at the buffer workstation, not here yet
    int BufferFerIntrePosturi_NrPost = 0;
    QString BufferFerIntrePosturi_Statie;
    void BufferFerIntrePosturi_Refresh();
    void BufferFerIntrePosturi_MarcheazaCaCitita();

    double devicePixelRatio = 1; ///< of the browser, for drawings

private:
    struct TState;
    std::unique_ptr<TState> FState;
};
