/*
 * A blocking client for tests that writes HTTP requests and WebSocket frames by hand. All reading
 * goes through ReadMore, which appends to FReceived, and the parsing methods take complete answers
 * or frames from its front. What is left over stays for the next call, so answers and frames may
 * arrive in pieces or several at once.
 */
#pragma once

#include "platform/testing/wait.h"

#include <QHostAddress>
#include <QTcpSocket>

#include <optional>

/// A browser's side of the wire, byte by byte, so that it can also break the rules.
class TTestConnection {
public:
    explicit TTestConnection(int port, const QString& from = "127.0.0.1") {
        FSocket.bind(QHostAddress(from));
        FSocket.connectToHost("127.0.0.1", quint16(port));
        FSocket.waitForConnected(TestPatience);
    }

    void Send(const QByteArray& bytes) {
        FSocket.write(bytes);
        // Also stops when the server closes the connection midway, as it does with requests that
        // are too long.
        while (FSocket.bytesToWrite() > 0 && FSocket.waitForBytesWritten(TestPatience))
            ;
    }

    struct TAnswer {
        int Status = 0; ///< 0: the connection was closed
        QByteArray Head;
        QByteArray Body;
    };

    // `hasBody` is false for HEAD, whose answer states a length though no body follows.
    TAnswer ReadAnswer(bool hasBody = true) {
        while (!FReceived.contains("\r\n\r\n"))
            if (!ReadMore())
                return {};
        TAnswer answer{.Head = FReceived.left(FReceived.indexOf("\r\n\r\n") + 4), .Body = {}};
        // In "HTTP/1.1 200 OK" the status begins at the tenth character.
        answer.Status = answer.Head.mid(9, 3).toInt();
        FReceived.remove(0, answer.Head.size());
        const qsizetype at = answer.Head.toLower().indexOf("content-length: ");
        // Skips the 16 characters of the name, the colon and the space, and reads up to the end of
        // the line.
        const qsizetype length =
            at < 0 || !hasBody ? 0 : answer.Head.mid(at + 16).split('\r')[0].toInt();
        while (FReceived.size() < length && ReadMore())
            ;
        answer.Body = FReceived.left(length);
        FReceived.remove(0, length);
        return answer;
    }

    TAnswer Ask(const QByteArray& method, const QByteArray& target, const QByteArray& headers = {},
                const QByteArray& body = {}) {
        Send(method + " " + target + " HTTP/1.1\r\nHost: plant\r\n" + headers +
             "Content-Length: " + QByteArray::number(body.size()) + "\r\n\r\n" + body);
        return ReadAnswer(method != "HEAD");
    }

    /// Answers the status: 101 when it has become a WebSocket.
    int Upgrade(const QByteArray& target, const QByteArray& headers = {}) {
        return Ask("GET", target,
                   "Connection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Version: 13\r\n"
                   "Sec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\n" +
                       headers)
            .Status;
    }

    /// A frame as browsers send it. Opcode 1 is text, 8 closes.
    void SendFrame(const QByteArray& content, int opcode = 1, bool isLast = true) {
        // The top bit marks the last frame of a message. The first part of a text is 0x01, and a
        // final continuation is 0x80.
        QByteArray frame(1, char((isLast ? 0x80 : 0) | opcode));
        const qsizetype size = content.size();
        if (size < 126) {
            // Here the top bit says that the frame is masked, and the other seven hold the length
            // or announce a longer one.
            frame += char(0x80 | size);
        } else {
            const bool isLong = size > 0xFFFF;
            // 126 announces two bytes of length and 127 eight, the highest first. A content of
            // 1001 bytes gives 126, 0x03, 0xE9.
            frame += char(0x80 | (isLong ? 127 : 126));
            for (int shift = isLong ? 56 : 8; shift >= 0; shift -= 8)
                frame += char(size >> shift);
        }
        Send(frame + QByteArray(4, 0) + content); // a mask of zeros leaves the content as it is
    }

    /// The next text; none when the socket was closed, or nothing came in time.
    std::optional<QByteArray> ReadText(int milliseconds = TestPatience) {
        for (;;) {
            while (!HasFrame())
                if (!ReadMore(milliseconds))
                    return {};
            const int opcode = FReceived[0] & 0x0F;
            const bool isLast = FReceived[0] & 0x80;
            const auto [head, size] = FrameSize();
            const QByteArray content = FReceived.mid(head, size);
            FReceived.remove(0, head + size);
            // Control frames may come between the parts of a text and must not get into it.
            if (opcode <= 1)
                FText += content;
            if (opcode <= 1 && isLast)
                return std::exchange(FText, {});
            if (opcode == 9) // a ping
                SendFrame(content, 10);
            if (opcode == 8)
                return {};
        }
    }

    void Abort() { FSocket.abort(); }
    bool WaitForEnd() {
        // Data that still arrives only prolongs the wait. It fails when nothing comes in time and
        // the connection is still open.
        while (FSocket.state() == QAbstractSocket::ConnectedState)
            if (!FSocket.waitForReadyRead(TestPatience) &&
                FSocket.state() == QAbstractSocket::ConnectedState)
                return false;
        return true;
    }

private:
    bool ReadMore(int milliseconds = TestPatience) {
        // Waiting reports only new data, so what has already arrived is checked first.
        if (FSocket.bytesAvailable() == 0 && !FSocket.waitForReadyRead(milliseconds))
            return false;
        FReceived += FSocket.readAll();
        return true;
    }

    // Needs at least two bytes in FReceived. Frames from a server have no mask, so the content
    // follows the length directly.
    std::pair<qsizetype, qsizetype> FrameSize() const {
        const int small = FReceived[1] & 0x7F;
        const int more = small == 126 ? 2 : small == 127 ? 8 : 0;
        qsizetype size = more ? 0 : small;
        // The bytes 0x03 and 0xE8 give 3 * 256 + 232 = 1000. If some of them are yet to come the
        // size is wrong, but then the head alone is longer than FReceived and HasFrame answers
        // false.
        for (int i = 0; i < more && 2 + i < FReceived.size(); i++)
            size = size << 8 | quint8(FReceived[2 + i]);
        return {2 + more, size};
    }

    bool HasFrame() const {
        if (FReceived.size() < 2)
            return false;
        const auto [head, size] = FrameSize();
        return FReceived.size() >= head + size;
    }

    QTcpSocket FSocket;
    QByteArray FReceived;
    QByteArray FText; ///< that comes in several frames
};
