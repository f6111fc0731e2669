#include "platform/http/http_parameters.h"

#include <QRegularExpression>

namespace {

constexpr qsizetype MessageBytes = 1000;
constexpr qsizetype MaxParameterBytes = 1 << 20;

QStringList LinesOf(const QString& text) {
    static const QRegularExpression lineEnd("\r\n|\r|\n");
    QStringList lines = text.split(lineEnd);
    if (lines.last().isEmpty())
        lines.removeLast();
    return lines;
}

} // namespace

QString TExecHttpParametrs::CompleteURL() const {
    return URL.endsWith(ComandaPHP) || ComandaPHP.isEmpty() ? URL : URL + '/' + ComandaPHP;
}

QString TExecHttpParametrs::BodyValue(const QString& name) const {
    for (const QString& line : Body) {
        if (line.startsWith(name + '=', Qt::CaseInsensitive))
            return line.mid(name.size() + 1);
    }
    return {};
}

void TExecHttpParametrs::ExtrageMesaj() {
    if (TransmisionType == TTransmisionType::ttPostBodyToDownloadFile ||
        TransmisionType == TTransmisionType::ttGetFile) {
        MsgID = Msg.isEmpty() && ResponseStatusCode200 ? 0 : -1;
        return;
    }
    MsgID = -1;
    if (ResponseStream.isEmpty()) {
        Msg = CommunicationErr ? Msg + " (" + CompleteURL() + ")"
                               : "The server returned an empty content from " + ComandaPHP;
        return;
    }

    const QByteArray end = ResponseStream.right(MessageBytes);
    const qsizetype lineFeed = end.lastIndexOf('\n');
    const bool hasParameters = lineFeed > 0 && ResponseStream.size() < MaxParameterBytes;
    const QString before =
        QString::fromUtf8(hasParameters ? ResponseStream.chopped(end.size() - lineFeed) : end);
    ResponseParams = hasParameters ? LinesOf(before) : QStringList();

    Msg = QString::fromUtf8(end.mid(lineFeed + 1));
    bool hasCode = false;
    const int code = Msg.left(3).toInt(&hasCode);
    if (hasCode)
        MsgID = code;
    else
        Msg = before;
}
