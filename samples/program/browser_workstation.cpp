/*
 * Prepares the workstation that runs in a browser and tells how to try it out. SetUpSound writes a
 * computed chime to the user's files and enters its name in the database, so the server's address
 * must be in the user settings by then. FirstSteps fills a text with addresses, badges and a
 * window to read.
 */
#include "samples/program/browser_workstation.h"

#include "foundation/translation/messages.h"
#include "platform/base/files.h"
#include "platform/settings/settings.h"
#include "samples/plant/workstations.h"
#include "tracking/client-core/connection/connection.h"

#include <QDataStream>
#include <QDir>
#include <QNetworkInterface>

#include <cmath>
#include <numbers>

namespace {

/// A fifth of a second that dies away, as a WAV file.
QByteArray Chime() {
    // 4410 samples of two bytes each, 8820 bytes together.
    constexpr quint32 rate = 22050, count = rate / 5, size = 2 * count;
    QByteArray wav;
    QDataStream stream(&wav, QIODevice::WriteOnly);
    // WAV numbers are little-endian, while QDataStream writes big-endian by default.
    stream.setByteOrder(QDataStream::LittleEndian);
    stream.writeRawData("RIFF", 4);
    // Counts what follows the first eight bytes: 36 of headers, and the samples.
    stream << 36 + size;
    stream.writeRawData("WAVEfmt ", 8);
    stream << quint32(16) << quint16(1) << quint16(1) << rate << 2 * rate << quint16(2)
           << quint16(16);
    stream.writeRawData("data", 4);
    stream << size;
    for (quint32 i = 0; i < count; i++) {
        const double time = double(i) / rate;
        // At the end the factor is about exp(-5), so 9000 has sunk to some 60 and the sound stops
        // without a click.
        stream << qint16(9000 * std::exp(-25 * time) *
                         std::sin(2 * std::numbers::pi * 1320 * time));
    }
    return wav;
}

/// The page as tablets and other computers open it. There is none without a network, nor where the
/// settings list who may come.
QStringList PagesForOthers(const TServerSettings& server) {
    QStringList pages;
    if (server.ClientSrv_WhiteIPList.Count() > 0)
        return pages;
    for (const QNetworkInterface& network : QNetworkInterface::allInterfaces()) {
        if (!network.flags().testFlags(QNetworkInterface::IsRunning |
                                       QNetworkInterface::CanBroadcast))
            continue; // as tunnels, and what only this machine sees
        for (const QNetworkAddressEntry& entry : network.addressEntries())
            if (entry.ip().protocol() == QAbstractSocket::IPv4Protocol)
                pages.append(
                    QString("http://%1:%2/").arg(entry.ip().toString()).arg(server.ClientSrv_Port));
    }
    return pages;
}

} // namespace

void SetUpSound() {
    const QString folder = UserSettingsFolder() + "Tallox/files/", name = "citit.wav";
    QDir().mkpath(folder);
    ReplaceFile(folder + name, Chime());
    const TOVTrsStringsV2 texts;
    TOVConnection connection(TSettingsScope::User, texts);
    connection.Connect();
    // Without a WHERE, each row of the table gets the name. It is the bare file name, without the
    // folder.
    connection.ucDL().Execute(
        "UPDATE " + connection.TblNames().ConfigClientSrv + " SET FisierSunetOK = :1", {name});
}

QString FirstSteps(const TServerSettings& server, const TSampleCodes& codes) {
    // Neither has been read at that workstation; on a day off all windows have been begun.
    const QString window =
        codes.WindowNotStarted.isEmpty() ? codes.WindowInWork : codes.WindowNotStarted;
    const QStringList pages = PagesForOthers(server);
    // Brings its own line break, so that no empty line remains where there are no other addresses.
    const QString others = pages.isEmpty() ? ""
                                           : "\n     on another device          " +
                                                 pages.join(" or ") + " (tablets need a scanner)";
    // The first arg puts the port in for %1. The second fills %2 to %6 in one pass, so a percent
    // sign in a value isn't taken for a place to fill.
    return QString(R"(
The workstation of a sample plant. You need no scanner: type a code and press Enter, or paste it.

  1. Open                       http://127.0.0.1:%1/%6
  2. Choose the configuration   %2
  3. Log in with this badge     %3
  4. Read this window           %4

Then try DOC2 and DEFECT1, read the window again, and try CANCEL.
After LOGOFF, the badge %5 shows the settings.
./run codes tells what else there is to scan. Ctrl+C stops.
)")
        .arg(server.ClientSrv_Port)
        .arg(sample::Posts()[sample::PostFeronerie - 1].Nume, codes.Badge, window, codes.AdminBadge,
             others);
}
