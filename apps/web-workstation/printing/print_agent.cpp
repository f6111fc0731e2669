/*
 * Talks to the print agent in JSON messages: it sends print jobs and requests for the printers,
 * and hands the list that comes back to OnPrinters. Names travel as hexadecimal UTF-16 digits,
 * documents as the digits of their bytes. Connect before sending; the printers arrive later as a
 * message, not as the result of AskForPrinters.
 */
#include "apps/web-workstation/printing/print_agent.h"

#include "foundation/text/ciphers.h"

#include <QRegularExpression>

namespace {

constexpr int AgentPort = 56001;

} // namespace

TPrintAgent::TPrintAgent() : TWebAgent("ov_socket") {
    OnMessage = [this](const QJsonObject& message) {
        if (message["action"] != "settings" || !OnPrinters)
            return;
        static const QRegularExpression lineBreaks("\r\n|\r|\n");
        const QString printers = TextUnicodeDinHex(message["PrnList"].toString());
        OnPrinters(printers.split(lineBreaks, Qt::SkipEmptyParts));
    };
}

void TPrintAgent::ConnectTo(const QString& host) {
    Connect(host.isEmpty() ? "localhost" : host, AgentPort);
}

bool TPrintAgent::Print(const TPrintJob& job) {
    return Send({{"action", "print"},
                 {"docIndex", job.DocIndex},
                 {"NrBucatiTotal", job.NrBucatiTotal},
                 {"PrnName", TextUnicodeInHex(job.PrnName)},
                 {"doc", BytesInHex(job.Doc)},
                 {"cdsTexteSup", BytesInHex(job.cdsTexteSup)}});
}

bool TPrintAgent::AskForPrinters() {
    return Send({{"action", "GetSettings"}});
}

QString TextUnicodeInHex(const QString& text) {
    QString digits;
    digits.reserve(text.size() * 4);
    // Four digits for each UTF-16 unit, low byte first: "A" becomes 4100 and "ă" 0301.
    for (const QChar c : text)
        digits += QString("%1%2")
                      .arg(uint(c.cell()), 2, 16, QChar('0'))
                      .arg(uint(c.row()), 2, 16, QChar('0'));
    return digits.toUpper();
}

QString TextUnicodeDinHex(const QString& text) {
    static const QRegularExpression digits("^[0-9A-Fa-f]*");
    // Reading stops at the first character that is no digit, and an odd last digit is dropped.
    const QByteArray bytes = QByteArray::fromHex(
        digits.match(text).captured().chopped(digits.match(text).capturedLength() % 2).toLatin1());
    QString decoded;
    // A single byte left over is ignored, so 410042 gives just "A".
    for (qsizetype i = 0; i + 1 < bytes.size(); i += 2)
        decoded += QChar(uchar(bytes[i]), uchar(bytes[i + 1]));
    return decoded;
}
