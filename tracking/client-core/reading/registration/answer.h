#pragma once

#include <QStringList>

/// What a worker is told. Green (0): done. Blue (1): done, but look. Red (2): not registered, or a
/// defect. White (3): neutral.
struct TpnlMesajMare {
    bool Visible = false;
    QString Text;
    int OutColor = 3;
    bool InParteaDeJos = false; ///< a strip at the bottom, so that what was read stays in view

    /// Something else to know of what was done.
    void AddNotice(const QString& notice) {
        if (Visible)
            *this = {true, Text + "\r\n" + notice, std::max(OutColor, 1), InParteaDeJos};
        else
            *this = {true, notice, 1, true};
    }

    /// It no longer holds.
    void RemoveNotice(const QString& notice) {
        QStringList lines = Text.split("\r\n");
        if (!lines.removeOne(notice))
            return;
        const bool isJustDone = OutColor == 1 && lines.size() == 1;
        if (lines.isEmpty())
            *this = {};
        else
            *this = {true, lines.join("\r\n"), isJustDone ? 0 : OutColor, InParteaDeJos};
    }
};
