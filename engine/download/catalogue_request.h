#pragma once

#include "foundation/cache/folder_cache.h"
#include "platform/http/http_client.h"

#include <list>

class TOVTrsEngineV2;
class TPartFile;

/// Where the catalogue of a container comes from.
struct TServerBD {
    QString Server;
    QString CodFurnizor;
    QString SecureHost = {}; ///< reached by https when the address names no protocol
};

/// What the supplier's server has answered to a request for a new catalogue.
struct TRaspunsCerere {
    QString NumeFisierNou; ///< empty when it offers none
    QString Mesaj;         ///< lines for the user
    QString Eroare;
    int SecundeAfisare = 5; ///< for how long to show them
};

/// Asks the supplier's server for a new catalogue of a container and downloads it, in chunks and in
/// the background, as "NAME.newdb" into the data folder; taking it into use is up to the host. An
/// interrupted download goes on at the next Start. The events come in the event loop of the thread
/// that made it; they may call Cancel, but not destroy it.
class TCerereBD {
public:
    /// The server that the current catalogue names counts before the one given.
    TCerereBD(const TOVTrsEngineV2& translation, const QString& rootPath, const QString& datePath,
              const QString& numeContainerDate, const TServerBD& server);
    ~TCerereBD(); ///< handles events until the exchanges have ended: Cancel first to be quick

    const TServerBD& Server() const { return FServer; }

    // Both do nothing without a server and a supplier code.
    void Start();
    void StartDeleteCurrent(); ///< asks the server to forget the container's data

    void Cancel(); ///< no event follows
    bool VerificareTerminata() const { return FExecList.empty(); }

    /// Of the last answer: 0 when all went well.
    int UltimaEroare() const { return FUltimaEroare; }
    const QString& UltimaEroareMesaj() const { return FUltimaEroareMesaj; }

    /// Where to save the received parameters; without it, or with null, they go into its own cache.
    std::function<TFolderCache*(const QString& container)> OnGetUsedContainerCache;
    std::function<void(const QString& container)> OnLoadParamFromUsedContainerCache;
    std::function<void(const QString& container, const TRaspunsCerere&)> OnSaveReceivedParams;
    std::function<void(const QString& container, const QString& fileName, int percent)>
        OnDownloadBDProgress;
    /// The new catalogue is sound, but the current one doesn't open.
    std::function<void(const QString& datePath, const QString& container)> OnSaveNewDatabase;
    std::function<void(const QString& container, TExecHttpParametrs& exchange)> OnErrMsg;
    std::function<void(const QString& container, const QString& server, bool deleted)> OnDelete;
    TOnHttpThread OnThereadStart, OnThereadEnd; ///< of every exchange

    std::chrono::milliseconds PauseBeforeOpeningAgain{3000};

private:
    struct TExchange {
        const TExecHttpParametrs* Param;
        std::unique_ptr<TExecHttpThread> Thread;
    };

    std::shared_ptr<TExecHttpParametrs> CerereNoua(bool isDeletion) const;
    void PornesteCerere(const std::shared_ptr<TExecHttpParametrs>& param);
    bool IsRunning(const TExecHttpParametrs& param) const;
    void ThreadOnEnd(TExecHttpParametrs& param);
    bool TakeAnswer(TExecHttpParametrs& param);
    void PreiaRaspunsCerere(const TExecHttpParametrs& param);
    void AplicaParametriPrimiti(const TStringList& params, const TRaspunsCerere& answer);

    void StartDownload(const TStringList& params);
    void DescarcaUrmatoareaBucata(const TExecHttpParametrs& previous);
    void SalveazaBucata(TExecHttpParametrs& param);
    void FinalizeazaBDNoua(TPartFile file);
    bool OpenCurrentArchive();

    const TOVTrsEngineV2& FOVTrsEng;
    const QString FRootPath;
    const QString FNumeContainerDate;
    TFolderCache FDateCache;
    TServerBD FServer;
    QString FIDBazaDate; ///< of the current catalogue
    int FUltimaEroare = 0;
    QString FUltimaEroareMesaj;
    std::list<TExchange> FExecList;
};
