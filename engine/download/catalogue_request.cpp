/*
 * Asks the supplier's server for a newer database, or for the deletion of the current one, and
 * handles the answers. PornesteCerere gives each request a thread and an entry in FExecList; its
 * end arrives in ThreadOnEnd, which has TakeAnswer act on it, informs the host and drops the
 * entry. An offer is stored with the parameters and may lead to StartDownload, whose chunks take
 * the same path. The list also tells of cancelling: a next step starts only while the request is
 * still in it.
 */
#include "engine/download/catalogue_request.h"

#include "engine/download/server_parameters.h"
#include "foundation/files/files.h"
#include "foundation/network/url.h"
#include "foundation/records/program_version.h"
#include "foundation/text/conversions.h"
#include "foundation/translation/messages.h"
#include "foundation/translation/translation_engine.h"

#include <QEventLoop>
#include <QScopeGuard>
#include <QTimer>

namespace {

constexpr int ErrorPageCode = 9999;

/// The parameters that an offer holds, by their lines.
constexpr std::pair<int, const char*> OfferLines[] = {
    {0, "NumeFisierNou"}, {1, "LungimeBDNoua"}, {2, "DataBDNoua"},   {3, "IDBazaDateNoua"},
    {4, "URL_BDNoua"},    {6, "CoteGeam"},      {7, "EditareDealer"}};
constexpr int DisplayTimeLine = 10; // the message follows, up to the line with the code

// These codes are no plain failures: the answer is still processed, with no lines, which erases
// the stored offer.
bool WithdrawsTheOffer(int code) {
    return code == 41 || code == 42 || code == 49;
}

bool IsDeletion(const TExecHttpParametrs& param) {
    return param.BodyValue("cererestergere") == "1";
}

// IDBazaDate is the id of the database in use, so an offer of that same one isn't downloaded.
bool BDNouaOferita(const TStringList& params) {
    return !params.Value("NumeFisierNou").isEmpty() && !params.Value("URL_BDNoua").isEmpty() &&
           params.Value("IDBazaDateNoua") != params.Value("IDBazaDate");
}

} // namespace

TCerereBD::TCerereBD(const TOVTrsEngineV2& translation, const QString& rootPath,
                     const QString& datePath, const QString& numeContainerDate,
                     const TServerBD& server)
    : FOVTrsEng(translation), FRootPath(rootPath), FNumeContainerDate(numeContainerDate),
      FDateCache(datePath, numeContainerDate, rootPath), FServer(server) {
    if (!OpenCurrentArchive())
        return;
    const TStringList params = LoadServerBDParamsFromSpecificDB(FDateCache);
    FIDBazaDate = params.Value("IDBazaDate");
    // The two replace the caller's values only as a pair, so a server is never combined with the
    // supplier code of another source.
    if (!params.Value("Server").isEmpty() && !params.Value("CodFurnizor").isEmpty()) {
        FServer.Server = params.Value("Server");
        FServer.CodFurnizor = params.Value("CodFurnizor");
    }
}

TCerereBD::~TCerereBD() {
    // Running requests hold `this` in their callbacks, so the object must outlive them. The loop
    // runs in turns of 100 ms, so events are still handled during the wait.
    QEventLoop loop;
    while (!VerificareTerminata()) {
        QTimer::singleShot(100, &loop, &QEventLoop::quit);
        loop.exec();
    }
}

// Can be called repeatedly: an open archive is left alone, and a closed one gets another try, on
// which FinalizeazaBDNoua relies.
bool TCerereBD::OpenCurrentArchive() {
    const QString name = CautaFisierArhivaOV(FDateCache.Folder());
    if (!FDateCache.ArhivaOV_Active() && !name.isEmpty())
        FDateCache.SetArhivaOVFile(name, VersiuneCurenta().Major);
    return FDateCache.ArhivaOV_Active();
}

void TCerereBD::Start() {
    if (!FServer.Server.isEmpty() && !FServer.CodFurnizor.isEmpty())
        PornesteCerere(CerereNoua(false));
}

void TCerereBD::StartDeleteCurrent() {
    if (!FServer.Server.isEmpty() && !FServer.CodFurnizor.isEmpty())
        PornesteCerere(CerereNoua(true));
}

void TCerereBD::Cancel() {
    // With the list empty IsRunning answers false, so a callback that cancels also prevents the
    // next chunk.
    FExecList.clear();
}

std::shared_ptr<TExecHttpParametrs> TCerereBD::CerereNoua(bool isDeletion) const {
    const auto param = std::make_shared<TExecHttpParametrs>();
    param->TransmisionType = TTransmisionType::ttPostBody;
    param->URL = CompleteazaURLSite(FServer.Server, FServer.SecureHost) + "/dbov" +
                 QString::number(VersiuneCurenta().Major);
    param->ComandaPHP = "cerere_bd.php";
    // IsDeletion later reads `cererestergere` back from this body to tell the two kinds of request
    // apart.
    param->Body = {"codfurnizor=" + FServer.CodFurnizor,
                   "denumirefisier=" + FDateCache.ArhivaOVFile(),
                   "denumirefisiernou=" + CautaFisierNewDB(FDateCache.Folder()),
                   "versiuneprogram=" + VersiuneCompletaText(),
                   "idbazadate=" + FIDBazaDate,
                   "cererestergere=" + BooleanInText(isDeletion)};
    if (isDeletion)
        param->Body.append("containerdesters=" + FNumeContainerDate);
    return param;
}

void TCerereBD::PornesteCerere(const std::shared_ptr<TExecHttpParametrs>& param) {
    param->OnStart = [this](TExecHttpParametrs& started) {
        if (OnThereadStart)
            OnThereadStart(started);
    };
    // Both callbacks are set before the thread exists, since it shares the parameters from then
    // on.
    param->OnEnd = [this](TExecHttpParametrs& ended) { ThreadOnEnd(ended); };
    FExecList.push_back({param.get(), std::make_unique<TExecHttpThread>(param)});
}

bool TCerereBD::IsRunning(const TExecHttpParametrs& param) const {
    return std::ranges::any_of(FExecList, [&](const TExchange& e) { return e.Param == &param; });
}

void TCerereBD::ThreadOnEnd(TExecHttpParametrs& param) {
    bool isRepeated = false;
    // Runs on every way out, also when a callback throws. After Cancel there is no entry left and
    // nothing happens.
    const auto forget = qScopeGuard([&] {
        if (!isRepeated)
            FExecList.remove_if([&](const TExchange& e) { return e.Param == &param; });
    });

    param.ExtrageMesaj();
    param.Msg = FOVTrsEng.TS().TraduceMesajServerBD(param.MsgID, param.Msg, FServer.CodFurnizor);
    // A text that starts with an HTML line break is an error page and no data; its own code keeps
    // it away from TakeAnswer.
    if (param.ResponseStream.startsWith("<br"))
        param.MsgID = ErrorPageCode;
    FUltimaEroare = param.MsgID;
    FUltimaEroareMesaj = param.Msg;
    if (param.MsgID != ErrorPageCode && !TakeAnswer(param) && OnErrMsg)
        OnErrMsg(FNumeContainerDate, param);

    param.Retry = false;
    if (param.MsgID != 0 && OnErrMsg)
        OnErrMsg(FNumeContainerDate, param);
    if (param.MsgID != 0 && IsDeletion(param) && OnDelete)
        OnDelete(FNumeContainerDate, FServer.Server, false);
    if (OnThereadEnd)
        OnThereadEnd(param);
    // The host asks for another try by setting Retry in a callback; the entry then stays in the
    // list.
    isRepeated = param.Retry;
}

bool TCerereBD::TakeAnswer(TExecHttpParametrs& param) {
    if (param.MsgID != 0 && !WithdrawsTheOffer(param.MsgID))
        return false;
    try {
        if (param.TransmisionType == TTransmisionType::ttGetFile) {
            SalveazaBucata(param);
            // The progress callback may have cancelled. The chunk is stored by then, but no other
            // is requested.
            if (IsRunning(param))
                DescarcaUrmatoareaBucata(param);
        } else {
            PreiaRaspunsCerere(param);
        }
        return true;
    } catch (const std::exception& error) {
        // MsgID keeps the server's code; a failure on this side shows as -1 here, and ThreadOnEnd
        // reports it because of the false answer.
        FUltimaEroare = -1;
        FUltimaEroareMesaj = param.Msg = QString::fromUtf8(error.what());
        return false;
    }
}

void TCerereBD::PreiaRaspunsCerere(const TExecHttpParametrs& param) {
    const bool isAccepted = param.MsgID == 0;
    if (IsDeletion(param)) {
        if (OnDelete)
            OnDelete(FNumeContainerDate, FServer.Server, isAccepted);
        return;
    }

    TStringList lines;
    TRaspunsCerere answer;
    if (isAccepted) {
        lines.SetText(QString::fromUtf8(param.ResponseStream));
        // The display time is the eleventh line; a shorter answer is no offer and leaves the
        // stored parameters alone.
        if (lines.Count() <= DisplayTimeLine)
            return;
        if (EsteNumarIntreg(lines[DisplayTimeLine]))
            answer.SecundeAfisare = TextInIntegerDef(lines[DisplayTimeLine]);
        // Of 14 lines, 11 and 12 counted from 0 are the message; 13 holds the code and is left
        // out.
        for (int i = DisplayTimeLine + 1; i < lines.Count() - 1; ++i)
            answer.Mesaj += lines[i] + "\r\n";
    } else {
        answer.Eroare = param.Msg;
        answer.SecundeAfisare = 1;
    }

    TStringList params = LoadServerBDParamsFromSpecificDB(FDateCache);
    // A missing line gives an empty text. For a withdrawn offer there are no lines at all, so each
    // of these parameters is cleared.
    for (const auto& [line, name] : OfferLines)
        params.SetValue(name, lines.Lines().value(line));
    answer.NumeFisierNou = params.Value("NumeFisierNou");
    AplicaParametriPrimiti(params, answer);
    // Tested again because the host's callbacks have just run and may have cancelled.
    if (BDNouaOferita(params) && IsRunning(param))
        StartDownload(params);
}

void TCerereBD::AplicaParametriPrimiti(const TStringList& params, const TRaspunsCerere& answer) {
    if (FDateCache.ArhivaOV_Active()) {
        // The host may have this container open in a cache of its own. The parameters are then
        // saved through that one, and the host is told to load them again.
        TFolderCache* used =
            OnGetUsedContainerCache ? OnGetUsedContainerCache(FNumeContainerDate) : nullptr;
        SaveServerBDParamsInSpecificDB(used ? *used : FDateCache, params);
        if (OnLoadParamFromUsedContainerCache)
            OnLoadParamFromUsedContainerCache(FNumeContainerDate);
    }
    // Also called without an open archive, when the parameters themselves were not stored.
    if (OnSaveReceivedParams)
        OnSaveReceivedParams(FNumeContainerDate, answer);
}
