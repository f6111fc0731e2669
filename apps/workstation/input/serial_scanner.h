#pragma once

#include <QSerialPort>
#include <QTimer>

/// Puts the lines together that arrive in pieces.
class TScannedLines {
public:
    /// Returns the lines that the piece ends, without the blanks around them and without empty
    /// ones.
    QStringList Add(const QByteArray& piece);
    void Clear() { FPiece.clear(); }

private:
    QByteArray FPiece;
};

/// A scanner on a serial port. Each line is a code. A port that isn't there, or goes away, is
/// opened again as soon as it is back.
class TSerialScanner : public QObject {
    Q_OBJECT
public:
    explicit TSerialScanner(const QString& portName);

signals:
    void CodeRead(const QString& code);
    void PortLost(const QString& error); ///< told once, until it is back
    void PortOpened();

private:
    void Open();
    void Lose();

    QSerialPort FPort;
    TScannedLines FLines;
    QTimer FWatch;
    bool FIsLost = false;
};
