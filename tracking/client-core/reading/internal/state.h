#pragma once

#include "foundation/translation/languages.h"
#include "foundation/translation/translation_engine.h"
#include "platform/settings/settings.h"
#include "tracking/client-core/configuration/client_configuration.h"
#include "tracking/client-core/configuration/pocklet_configuration.h"
#include "tracking/client-core/reading/data_module.h"
#include "tracking/client-core/reading/element/element_content.h"

#include <QDeadlineTimer>

/// What the data module is made of, each part before those that need it.
struct TDataModuleTarkonClient::TState {
    TState(TDataModuleTarkonClient& owner, const QString& languageName, TSettingsScope scope)
        : Owner(owner), TrsEngV2({}, languageName), Scope(scope), OVConn(scope, TrsEngV2.TS()) {
        Registration.OnReadGone = [this](const QDateTime& time) {
            Counters.ForgetEarlier(Post.Cod, time.date());
        };
    }

    TDataModuleTarkonClient& Owner;
    TOVTrsEngineV2 TrsEngV2;
    TStringList LimbiUnicodeV2 = IncarcaListaLimbi(TranslationFolder());
    QString RootPath = UserSettingsFolder() + "Tallox/";
    QString FisierIni = RootPath + "OVTarkon.ini";
    TStringList MesajeCreare;

    TSettingsScope Scope;
    TOVConnection OVConn;
    std::optional<TZDVersion> Version;
    bool TablesAreOpen = false; ///< the next three
    TQuery uqPosturi{OVConn.ucDL()};
    TQuery uqIntrebariFormular{OVConn.ucDL()};
    TQuery uqSetari{OVConn.ucDL()}; ///< the settings that all computers share
    TQuery uqTemp{OVConn.ucDL()};
    TConfigClientSrv ConfigClientSrv{OVConn};
    TConfigPocklet ConfigPocklet{OVConn};
    TPost Post;

    TFoundElement Found{OVConn};
    TFoundElement Pieces{OVConn}; ///< for a look that leaves what was found
    TRegistration Registration{OVConn, TrsEngV2.TS(), Found, Post};
    TElementContent Content{OVConn, Found, Post};
    TTabeleAfisate TabeleAfisate{OVConn, Found, Post};
    TReadCounters Counters{OVConn, TrsEngV2.TS()};
    TFerestreRamase FerestreRamase{OVConn};
    TBufferFerIntrePosturi Buffer{OVConn};
    QDeadlineTimer DoubleTap; ///< a tap until then is meant for the window that has just gone

    // Settings and connection
    void ReadSettings();
    void ReadSettingsSetariOVTarkon();
    void OpenTables();
    void ApplyConfiguration(); ///< of a browser workstation

    // A read
    QString CodBare;
    bool IsMachineAway = false; ///< it didn't get the last code
    bool HandleWindowCode();
    void EndWindowCode();
    bool HandleKeyword();
    bool HandleElement();
    bool ShowDocument(const std::function<void(int)>& show, const QString& number);
    void AskForElement();
    void FinishElement(const std::function<std::optional<TpnlMesajMare>()>& change);
    std::optional<TDefectInfo> AskForDefect(bool withMessage);
    void MarkDefect(const QString& textNumber);
    void EndDefect(TpnlMesajMare (TRegistration::*end)(std::optional<TTipDefect>));
    void PutTo(const QString& location);
    void Register(const QStringList& answers);
    void SaveForMachine(const QString& code);
    void ShowElement();
    void RefreshLists();
    void PrintAutomatically();
    void RefreshProgress();
    void Afterwards(const std::function<void()>& step);
    void LogChange(const TDataSet& element, const QString& action, const QString& text);
    TContorizare Contorizare() const;
};
