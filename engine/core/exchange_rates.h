#pragma once

#include "foundation/text/string_list.h"

#include <QDateTime>

#include <functional>
#include <memory>

class TDataSet;
class TExecHttpThread;
class TOVEngineBase;

/// The national bank's exchange rates of the last ten days, for catalogues that are priced in RON.
/// The last good answer is kept in the root folder. A date that isn't there is invalid.
class TCursuriValutare {
public:
    explicit TCursuriValutare(TOVEngineBase& engine);
    ~TCursuriValutare();

    /// Starts a download, unless none is due and it isn't `forced`; the first also does nothing for
    /// another main currency. In the engine's event loop the catalogue then takes the rates that
    /// the settings choose, and `onFinish` is called, after a failure too.
    bool DescarcaCursuriValutare(std::function<void()> onFinish, bool forced);
    bool DescarcaCursBNR(std::function<void()> onFinish, bool forced);
    void AnuleazaOnFinishCursBNR() { FOnFinish = {}; }
    QString MesajErrDescarcaBnr; ///< why the last download failed

    QDate UltimulCursBNR() const;
    /// An empty line and the kept dates, the newest first; answers the one that the settings
    /// choose.
    QDate CompleteazaListaDateCursuriValutare(TStringList& dates) const;
    QDate CompleteazaListaDateCursBNR(TStringList& dates) const;

    /// Gives a table's currencies the rates of a day; false when that isn't kept.
    bool PreiaCursuriBNR(TDataSet& currencies, QDate day) const;
    /// The same for a table in RON; answers what to tell the user, if anything.
    QString PreiaCursuriValutare(TDataSet& currencies, QDate day) const;

private:
    QString FileName() const;
    void Keep(const QByteArray& answer);
    void Finish(const QString& error, const QByteArray& answer);

    TOVEngineBase& FEngine;
    std::function<void()> FOnFinish;
    std::unique_ptr<TExecHttpThread> FDownload;
};

bool ExistaValutaRON1(TDataSet& currencies); ///< RON is the main currency

/// Whether the bank, which publishes at 13:00 on working days, may have newer rates.
bool IsRateDownloadDue(const QDateTime& now, const QDateTime& lastDownload, QDate newestRates);
