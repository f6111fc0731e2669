#include "platform/http/internal/http_transfer.h"

#include "platform/base/files.h"

#include <QDeadlineTimer>
#include <QEventLoop>
#include <QFileInfo>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QTimer>
#include <QUuid>

namespace {

constexpr int ConnectMilliseconds = 20000;

/// A request's body that can be read only once. Qt would send any other one again when the
/// connection ends without an answer, though the server may have acted on it.
class TSingleUseBody : public QIODevice {
public:
    explicit TSingleUseBody(QByteArray content) : FRest(std::move(content)) { open(ReadOnly); }

    bool isSequential() const override { return true; }
    bool reset() override { return false; }
    qint64 bytesAvailable() const override { return FRest.size() + QIODevice::bytesAvailable(); }

protected:
    qint64 readData(char* data, qint64 maxSize) override {
        if (FRest.isEmpty())
            return -1;
        const qint64 size = std::min<qint64>(maxSize, FRest.size());
        std::copy_n(FRest.constData(), size, data);
        FRest.remove(0, size);
        return size;
    }
    qint64 writeData(const char*, qint64) override { return -1; }

private:
    QByteArray FRest;
};

struct TRequestContent {
    QByteArray Type;
    QByteArray Bytes;
};

QString FormFieldName(const QString& line) {
    return line.section('=', 0, 0);
}

QString FormFieldValue(const QString& line) {
    return line.section('=', 1);
}

TRequestContent UrlEncodedForm(const QStringList& lines) {
    QByteArrayList fields;
    for (const QString& line : lines)
        fields.append(QUrl::toPercentEncoding(FormFieldName(line)) + '=' +
                      QUrl::toPercentEncoding(FormFieldValue(line)));
    return {"application/x-www-form-urlencoded; charset=utf-8", fields.join('&')};
}

QByteArray QuotedForPart(const QString& name) {
    return '"' + name.toUtf8().replace('"', "%22").replace('\r', "%0D").replace('\n', "%0A") + '"';
}

TRequestContent MultipartForm(const TExecHttpParametrs& param, const QString& fileName,
                              const QByteArray& file) {
    const QByteArray boundary = QUuid::createUuid().toByteArray(QUuid::Id128);
    const QByteArray start = "--" + boundary + "\r\nContent-Disposition: form-data; name=";
    const QByteArray type = param.SendFile_ContentType.toUtf8().simplified();
    QByteArray bytes;
    for (const QString& line : param.Body)
        bytes += start + QuotedForPart(FormFieldName(line)) + "\r\n\r\n" +
                 FormFieldValue(line).toUtf8() + "\r\n";
    bytes += start + QuotedForPart(param.SendFile_Param) +
             "; filename=" + QuotedForPart(QFileInfo(fileName).fileName()) +
             "\r\nContent-Type: " + (type.isEmpty() ? "application/octet-stream" : type) +
             "\r\n\r\n" + file + "\r\n--" + boundary + "--\r\n";
    return {"multipart/form-data; boundary=" + boundary, bytes};
}

TRequestContent ContentOf(const TExecHttpParametrs& param) {
    switch (param.TransmisionType) {
    case TTransmisionType::ttPostBodyStream:
        return {"application/octet-stream", param.BodyStream};
    case TTransmisionType::ttPostBody:
    case TTransmisionType::ttPostBodyToDownloadFile:
        return UrlEncodedForm(param.Body);
    case TTransmisionType::ttPostBodyAndFile: {
        const QString& name = param.SendFile_PartFileName.isEmpty() ? param.SendFile_FileName
                                                                    : param.SendFile_PartFileName;
        return MultipartForm(param, name, ReadWholeFile(name));
    }
    case TTransmisionType::ttPostBodyAndStream:
        return MultipartForm(param, param.SendFile_FileName, param.SendFile_Stream);
    case TTransmisionType::ttGetFile:
        return {};
    case TTransmisionType::ttNo:
        break;
    }
    throw Exception("The kind of the HTTP request isn't set");
}

QNetworkRequest RequestOf(const TExecHttpParametrs& param, const TRequestContent& content) {
    const bool isGet = param.TransmisionType == TTransmisionType::ttGetFile;
    const QUrl url(isGet ? param.URL : param.CompleteURL());
    if (!url.isValid() || (url.scheme() != "http" && url.scheme() != "https"))
        throw Exception("The address is no http or https address");

    QNetworkRequest request(url);
    request.setHeader(QNetworkRequest::UserAgentHeader, "Orvanta");
    request.setAttribute(QNetworkRequest::Http2AllowedAttribute, false);
    if (isGet)
        return request;
    request.setAttribute(QNetworkRequest::RedirectPolicyAttribute,
                         QNetworkRequest::ManualRedirectPolicy);
    request.setAttribute(QNetworkRequest::DoNotBufferUploadDataAttribute, true);
    request.setHeader(QNetworkRequest::ContentLengthHeader, content.Bytes.size());
    request.setRawHeader("Content-Type", content.Type);
    if (param.TransmisionType == TTransmisionType::ttPostBodyStream ||
        param.TransmisionType == TTransmisionType::ttPostBody) {
        for (const auto& [name, value] : param.Headers) {
            if ((name + value).contains('\r') || (name + value).contains('\n'))
                throw Exception("A header of the request holds a line break");
            request.setRawHeader(name.toUtf8(), value.toUtf8());
        }
    }
    return request;
}

int StatusOf(const QNetworkReply& reply) {
    return reply.attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
}

/// Answers why the wait was given up; empty when the reply has ended by itself.
QString AwaitReply(QNetworkReply& reply, const TExecHttpParametrs& param,
                   const std::atomic<bool>& terminated) {
    QEventLoop loop;
    QDeadlineTimer deadline(ConnectMilliseconds);
    const auto heard = [&] {
        deadline.setRemainingTime(param.ReadTimeOut > 0 ? param.ReadTimeOut : -1);
    };
    QObject::connect(&reply, &QNetworkReply::requestSent, &loop, heard);
    QObject::connect(&reply, &QNetworkReply::uploadProgress, &loop, heard);
    QObject::connect(&reply, &QNetworkReply::readyRead, &loop, heard);
    QObject::connect(&reply, &QNetworkReply::finished, &loop, &QEventLoop::quit);

    QString givenUp;
    const auto look = [&] {
        const int status = StatusOf(reply);
        if (terminated)
            givenUp = "The transfer was cancelled";
        else if (deadline.hasExpired())
            givenUp = "The server didn't answer in time";
        else if (status != 0 && param.GoesOn && !param.GoesOn(status))
            givenUp = "The rest of the answer wasn't waited for";
        else if (param.MaxResponse > 0 && reply.bytesAvailable() > param.MaxResponse)
            givenUp = "The answer is too long";
        if (!givenUp.isEmpty())
            loop.quit();
    };
    QObject::connect(&reply, &QNetworkReply::metaDataChanged, &loop, look);
    QObject::connect(&reply, &QNetworkReply::readyRead, &loop, look);
    QTimer watch;
    QObject::connect(&watch, &QTimer::timeout, &loop, look);
    watch.start(20);
    if (!reply.isFinished())
        loop.exec();
    if (reply.isFinished())
        return {};
    reply.abort();
    return givenUp;
}

} // namespace

THttpResponse Transfer(const TExecHttpParametrs& param, const std::atomic<bool>& terminated) {
    if (terminated)
        throw EHttpTransportError("The transfer was cancelled");
    const TRequestContent content = ContentOf(param);
    const QNetworkRequest request = RequestOf(param, content);
    TSingleUseBody body(content.Bytes);
    QNetworkAccessManager network;
    const std::unique_ptr<QNetworkReply> reply(param.TransmisionType == TTransmisionType::ttGetFile
                                                   ? network.get(request)
                                                   : network.post(request, &body));
    // Without it, Qt reads for as long as a fast server sends, and can't be interrupted. It has to
    // hold more than the limit, so that this is noticed; and Qt forgets what is set earlier.
    QObject::connect(reply.get(), &QNetworkReply::socketStartedConnecting, reply.get(),
                     [&] { reply->setReadBufferSize(2 * param.MaxResponse); });
    const QString givenUp = AwaitReply(*reply, param, terminated);
    const int status = StatusOf(*reply);
    if (!givenUp.isEmpty())
        throw EHttpTransportError(givenUp, status);
    if (status == 0 && reply->error() == QNetworkReply::ContentReSendError)
        throw EHttpTransportError("The connection ended without an answer");
    if (status == 0 || (status < 300 && reply->error() != QNetworkReply::NoError))
        throw EHttpTransportError(reply->errorString(), status);
    return {status, reply->attribute(QNetworkRequest::HttpReasonPhraseAttribute).toString(),
            QString::fromLatin1(reply->rawHeader("OrvantaMD5")), reply->readAll()};
}
