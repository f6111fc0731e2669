#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/core/tables/columns.h"
#include "engine/core/variables.h"
#include "engine/model/order.h"
#include "engine/reports/listing.h"
#include "engine/reports/report_database.h"
#include "engine/reports/tables/rows.h"
#include "foundation/log/log_file.h"
#include "platform/base/files.h"
#include "platform/process/process.h"

#include <QDir>
#include <QProcess>

// Replies to dealers wait in a folder, a small table each, for a program that sends them.

namespace {

void LogReply(const TOVEngineBase& engine, const QString& text) {
    ScrieLinieLog(text, engine.VarOV().Path.sRapunsEMail_Path + "Log " +
                            QDate::currentDate().toString("yyyyMM") + ".log");
}

QString FreeReplyName(const QString& folder) {
    for (int number = 1;; ++number) {
        if (const QString name = folder + QString("Raspuns_%1.cds").arg(number);
            !QFile::exists(name))
            return name;
    }
}

void StartMailSender(const TOVEngineBase& engine) {
    const TCaiOrvanta& folders = engine.VarOV().Path;
    const QString program =
        QDir(folders.sAppExePath).filePath(engine.SetariOV().EMail_SenderProgram);
    if (!ProgramRuns(program) && !QProcess::startDetached(program, {folders.sRootPath}))
        LogReply(engine, "The email sender can't be started: " + program);
}

} // namespace

void TListare::TrimiteRaspunsEmail(TComandaCFU* order, const QString& listaDoc,
                                   const QString& titluMesaj, const QString& corpMesaj) {
    if (!order)
        return LogReply(FOVEng, "File is nil");

    const QString key = order->FDateCreare.NrCheie;
    const TDealerAddress dealer = FindDealerAddress(*order);
    if (!dealer.Address.isEmpty()) {
        const QString address = " (email: " + dealer.Address + ')';
        LogReply(FOVEng, "Preparing email for key number " + key + address);
        SaveReply(*order, dealer.Address, listaDoc, titluMesaj, corpMesaj);
        LogReply(FOVEng, "Email for key number " + key + " is ready to be sent" + address);
    } else {
        if (!dealer.KeyIsKnown)
            LogReply(FOVEng, "Key number " + key + " do not exist");
        LogReply(FOVEng, "Email for key number " + key + " do not exist");
    }
    StartMailSender(FOVEng);
}

void TListare::SaveReply(TComandaCFU& order, const QString& address, const QString& listaDoc,
                         const QString& titluMesaj, const QString& corpMesaj) {
    const QString folder = FOVEng.VarOV().Path.sRapunsEMail_Path;
    TStringList reports;
    reports.SetText(listaDoc);
    QStringList attachments;
    for (const QString& report : reports) {
        const auto logFailure = [&](const QString& reason) {
            LogReply(FOVEng, "Document \"" + report + "\" was not saved" + reason);
        };
        try {
            const QString file = SaveDocToStream(order, report, {.sCaleSalvare = folder});
            if (file.isEmpty())
                logFailure({});
            if (!file.isEmpty() || !attachments.isEmpty())
                attachments << file;
        } catch (const Exception& error) {
            logFailure(": " + error.Message().simplified());
            throw;
        }
    }

    TClientDataSet reply;
    CreateTable(reply, ColumnsFrom({"email W100, DataEmitere DT, TitulMesaj WM, CorpMesaj WM, "
                                    "FisiereAtasate WM"}));
    reply.Append();
    SetCells(reply, {{"email", address},
                     {"DataEmitere", QDateTime::currentDateTime()},
                     {"TitulMesaj", titluMesaj},
                     {"CorpMesaj", corpMesaj},
                     {"FisiereAtasate", attachments.join("\r\n")}});
    reply.Post();
    ReplaceFile(FreeReplyName(folder), reply.SaveToBytes());
}
