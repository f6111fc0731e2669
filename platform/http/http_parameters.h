#pragma once

#include <QByteArray>
#include <QDateTime>
#include <QList>
#include <QStringList>

#include <functional>

enum class TTransmisionType {
    ttNo,
    ttPostBodyStream,         ///< BodyStream as it is
    ttPostBody,               ///< Body as a URL-encoded form
    ttPostBodyAndFile,        ///< Body and a file as a multipart form
    ttPostBodyAndStream,      ///< Body and SendFile_Stream as a multipart form
    ttPostBodyToDownloadFile, ///< like ttPostBody, and the answer is a file
    ttGetFile,                ///< of URL itself; the only one that is tried again when it fails
};

struct TExecHttpParametrs;
using TOnHttpThread = std::function<void(TExecHttpParametrs& execParam)>;

/// Describes one HTTP exchange, and receives its results.
struct TExecHttpParametrs {
    // The request.
    TTransmisionType TransmisionType = TTransmisionType::ttNo;
    QString URLBase; ///< kept for requests that follow
    QString URL;
    QString ComandaPHP; ///< the script's name
    QStringList Body;   ///< form fields, as `name=value` lines
    QByteArray BodyStream;
    QList<std::pair<QString, QString>>
        Headers;             ///< further ones, for ttPostBodyStream and ttPostBody
    int ReadTimeOut = 60000; ///< milliseconds that the server may be silent
    // An answer that is broken off for one of these has its StatusCode all the same.
    qint64 MaxResponse = 0; ///< bytes; 0: no limit
    /// Asked on another thread as soon as the status is there, and again until all has come.
    std::function<bool(int status)> GoesOn;

    QString CompleteURL() const; ///< URL, ending with the script's name
    QString BodyValue(const QString& name) const;

    // Of a download in chunks.
    QDateTime ReceiveFile_LastStartTime;
    qint64 ReceiveFile_PacketSize = 0;
    qint64 ReceiveFile_Length = 0;

    // The file of a multipart form.
    QString SendFile_Param; ///< its field
    QString SendFile_FileName;
    QString SendFile_PartFileName; ///< when set, this file is sent instead
    QByteArray SendFile_Stream;
    QString SendFile_ContentType;

    // The answer.
    bool CommunicationErr = false; ///< no answer, or another status than 200; Msg tells which
    bool ResponseStatusCode200 = false;
    int StatusCode = -1; ///< of the last answer that came, even if it broke off
    QString StatusText;
    QByteArray ResponseStream;
    QString ResponseMD5; ///< what the server says of a downloaded file
    QString Msg;

    /// The supplier's server ends an answer with a line that begins with a code of three digits,
    /// after `name=value` lines. Takes them into Msg, MsgID and ResponseParams.
    void ExtrageMesaj();
    int MsgID = -1;
    QStringList ResponseParams;

    TOnHttpThread OnStart; ///< before each attempt of a TExecHttpThread
    TOnHttpThread OnEnd;   ///< after each attempt
    bool Retry = false;    ///< OnEnd sets it to have the exchange repeated
};
