#pragma once

#include "platform/data/client_dataset.h"

/// What the example shows: windows of an order, made up afresh for each session.
class TSamplePlant {
public:
    TSamplePlant();

    TClientDataSet& Windows() { return FWindows; }

    /// Marks a window as read; false when there is none with this code.
    bool Read(const QString& code);

    QByteArray Drawing(const TRowView& window) const; ///< PNG
    QByteArray Document() const;                      ///< PDF of the current window
    static QByteArray Sound();                        ///< WAV

private:
    TClientDataSet FWindows;
};
