#pragma once

#include "platform/web/widgets/agent.h"

/// A document for a printer of the worker's.
struct TPrintJob {
    int DocIndex = 0; ///< from 0
    int NrBucatiTotal = 1;
    QString PrnName;        ///< empty: the agent chooses
    QByteArray Doc;         ///< as it is stored
    QByteArray cdsTexteSup; ///< texts to be printed on it: a dataset packet
};

/// The program that prints on the worker's printers. It runs beside the browser, which alone
/// reaches it.
class TPrintAgent : public TWebAgent {
public:
    TPrintAgent();

    void ConnectTo(const QString& host); ///< empty: the browser's own computer

    // False when the agent is away, and nothing was sent.
    [[nodiscard]] bool Print(const TPrintJob& job);
    bool AskForPrinters(); ///< OnPrinters tells them

    std::function<void(const QStringList& printers)> OnPrinters;
};

// Texts travel as the hexadecimal digits of their UTF-16 characters, low byte first.
QString TextUnicodeInHex(const QString& text);
/// Reads up to the first character that is no such digit.
QString TextUnicodeDinHex(const QString& text);
