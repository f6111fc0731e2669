/*
 * Fetches an offered database in chunks and makes the finished archive ready.
 * DescarcaUrmatoareaBucata requests a chunk and SalveazaBucata checks and appends it, in turn,
 * until the part file has the promised length. The size of that file is the measure of progress,
 * so a resumed download goes on where the file ends. FinalizeazaBDNoua then opens the archive and
 * has the installation's own values carried over.
 */
#include "engine/download/carry_over.h"
#include "engine/download/catalogue_request.h"
#include "engine/download/part_file.h"
#include "foundation/files/files.h"
#include "foundation/numbers/rounding.h"
#include "foundation/records/program_version.h"
#include "foundation/text/conversions.h"
#include "foundation/translation/messages.h"
#include "foundation/translation/translation_engine.h"

#include <QCryptographicHash>
#include <QStorageInfo>
#include <QUrl>

#include <thread>

namespace {

constexpr qint64 FirstChunk = 200'000, SmallestChunk = 100'000, LargestChunk = 5'000'000;
constexpr int OpeningAttempts = 3;

/// As many bytes as came in a second.
qint64 NextChunkLength(const TExecHttpParametrs& previous) {
    if (!previous.ReceiveFile_LastStartTime.isValid())
        return FirstChunk;
    const qint64 milliseconds =
        previous.ReceiveFile_LastStartTime.msecsTo(QDateTime::currentDateTimeUtc());
    // 200,000 bytes in 500 ms give a next chunk of 400,000; in 4 seconds they give 50,000, which
    // is raised to 100,000. The inner max prevents a division by zero, also when the clock was set
    // back.
    return std::clamp(previous.ReceiveFile_PacketSize * 1000 / std::max<qint64>(milliseconds, 1),
                      SmallestChunk, LargestChunk);
}

QByteArray CalculeazaMD5(const QByteArray& bytes) {
    return QCryptographicHash::hash(bytes, QCryptographicHash::Md5).toHex();
}

void CheckChunk(const TExecHttpParametrs& param) {
    const QByteArray& bytes = param.ResponseStream;
    if (bytes.isEmpty())
        throw Exception("The server returned an empty content from " + param.ComandaPHP +
                        " (filesize=0)");
    // A short answer without a checksum is read as text, and its last line becomes the error. A
    // longer one is more likely file content and gets the general message below.
    if (param.ResponseMD5.isEmpty() && bytes.size() <= 1000) { // its complaint
        TStringList lines;
        lines.SetText(QString::fromUtf8(bytes));
        throw Exception(lines.Lines().value(lines.Count() - 1));
    }
    if (param.ResponseMD5.isEmpty())
        throw Exception("Server does not return MD5 from " + param.ComandaPHP +
                        " (returned size=" + QString::number(bytes.size()) + ")");
    // toHex writes small letters, so the server's checksum is brought to the same case.
    if (param.ResponseMD5.toLower() != CalculeazaMD5(bytes))
        throw Exception("wrong MD5");
    // Fewer bytes than asked are accepted, since the next request starts at the new end of the
    // file.
    if (bytes.size() > param.ReceiveFile_PacketSize)
        throw Exception("The server returned more than was asked of " + param.ComandaPHP);
}

} // namespace

void TCerereBD::StartDownload(const TStringList& params) {
    TExecHttpParametrs start;
    start.URLBase = params.Value("URL_BDNoua");
    start.Body = {"NumeFisierNou=" + params.Value("NumeFisierNou")};
    start.ReceiveFile_Length = TextInInt64(params.Value("LungimeBDNoua"));
    if (const QString scheme = QUrl(start.URLBase).scheme(); scheme != "http" && scheme != "https")
        throw Exception("The server offers a database whose address is no http or https address");
    // A length of 0 would count as complete before a byte has come, and SalveazaBucata divides by
    // it.
    if (start.ReceiveFile_Length <= 0)
        throw Exception("The server offers an empty database");

    TPartFile file(FDateCache.Folder(), params.Value("NumeFisierNou"));
    // An earlier run may have completed the file without getting it opened; then nothing is
    // downloaded again.
    if (file.IsFinished())
        return FinalizeazaBDNoua(file);
    file.StartOrResume(params.Value("IDBazaDateNoua"));
    // `start` is never sent. It carries address, name and length, and as it has no start time, the
    // first chunk gets the default length.
    DescarcaUrmatoareaBucata(start);
}

void TCerereBD::DescarcaUrmatoareaBucata(const TExecHttpParametrs& previous) {
    const QString name = previous.BodyValue("NumeFisierNou");
    TPartFile file(FDateCache.Folder(), name);
    const qint64 position = file.Size();
    if (position >= previous.ReceiveFile_Length) {
        file.Finish();
        return FinalizeazaBDNoua(file);
    }

    // The last chunk is cut to what remains: with 950,000 of 1,000,000 bytes stored, 50,000 are
    // asked for, even below SmallestChunk.
    const qint64 length =
        std::min(NextChunkLength(previous), previous.ReceiveFile_Length - position);
    if (const QStorageInfo disk(FDateCache.Folder());
        disk.isValid() && disk.bytesAvailable() < 2 * length)
        throw EFileError(FormatText(FOVTrsEng.TS().rsSpatiuStocareInsuficientPeDiculX,
                                    {disk.rootPath().section(':', 0, 0)}));

    const auto param = std::make_shared<TExecHttpParametrs>();
    param->TransmisionType = TTransmisionType::ttGetFile;
    param->ComandaPHP = "download_bd.php";
    param->ReadTimeOut = 30000;
    param->URLBase = previous.URLBase;
    param->URL = previous.URLBase + QString("&pozitie=%1&lungime=%2").arg(position).arg(length);
    // SalveazaBucata reads the name and the position back from this body to know where the chunk
    // belongs.
    param->Body = {"NumeFisierNou=" + name, "Pozitie=" + QString::number(position)};
    param->ReceiveFile_LastStartTime = QDateTime::currentDateTimeUtc();
    param->ReceiveFile_Length = previous.ReceiveFile_Length;
    param->ReceiveFile_PacketSize = length;
    PornesteCerere(param);
}

void TCerereBD::SalveazaBucata(TExecHttpParametrs& param) {
    // Throws before anything is written, so a bad chunk leaves the part file as it was.
    CheckChunk(param);
    const QString name = param.BodyValue("NumeFisierNou");
    TPartFile file(FDateCache.Folder(), name);
    // The exchange empties the answer, so the callbacks that follow find no bytes in it.
    file.Append(param.BodyValue("Pozitie").toLongLong(), std::exchange(param.ResponseStream, {}));
    const double share = double(file.Size()) / double(param.ReceiveFile_Length);
    if (OnDownloadBDProgress)
        OnDownloadBDProgress(FNumeContainerDate, name, int(RotunjesteLaIntregBancar(share * 100)));
}

void TCerereBD::FinalizeazaBDNoua(TPartFile file) {
    QString error;
    bool isDamaged = false;
    for (int attempt = 0; attempt < OpeningAttempts; ++attempt) {
        if (attempt > 0)
            std::this_thread::sleep_for(PauseBeforeOpeningAgain);
        TFolderCache fresh(FDateCache.Folder(), FNumeContainerDate, FRootPath);
        error = file.FinishedName() + ": the archive is damaged";
        const TDeschidereArhiva opened =
            fresh.SetArhivaOVFile(file.FinishedName(), VersiuneCurenta().Major, &error);
        // Set anew on each attempt, so the last one decides whether the file is deleted. An
        // archive that opens but fails its CRC test counts as damaged too.
        isDamaged = opened == TDeschidereArhiva::Defecta ||
                    (opened == TDeschidereArhiva::Reusita && !fresh.TestArhivaOV_CRC());
        if (!fresh.TestArhivaOV_CRC())
            continue;

        // On a first installation there are no own values to carry over, and the finished file
        // stays for the host.
        const QString current = CautaFisierArhivaOV(FDateCache.Folder());
        if (current.isEmpty())
            return;
        try {
            if (OpenCurrentArchive())
                return CarryOverToNewCatalogue(FDateCache, fresh, FServer.CodFurnizor);
        } catch (const std::bad_alloc&) {
            error = file.FinishedName() + ": out of memory";
            continue;
        }
        // The host gets a chance to take the new file. If it is still there afterwards, the next
        // attempt tries the current archive again.
        error = current + " doesn't open, so the new database hasn't got its price additions";
        if (OnSaveNewDatabase)
            OnSaveNewDatabase(FDateCache.Folder(), FNumeContainerDate);
        if (!file.IsFinished()) // the host has taken it
            return;
    }
    // Deleting forces a new download. After a failure of another kind the file stays, and the next
    // StartDownload goes straight to opening it.
    if (isDamaged)
        file.DeleteFinished();
    throw EFileError(error);
}
