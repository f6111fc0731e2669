#pragma once

#include <QColor>

class QApplication;

/// How large the things are that people click or touch.
enum class TTargets {
    Desk,
    ShopFloor, ///< for touch screens and gloves
};

/// Gives a program the look that all desktop programs share. Called once, before the first window.
void ApplyLook(QApplication& application, TTargets targets = TTargets::Desk);

/// The colours and measures of the look, for what paints itself. Widgets get theirs from the
/// application's palette and style sheet, which are made from these.
struct TLook {
    QColor Window{"#eef1f4"};
    QColor Surface{"#ffffff"};
    QColor Text{"#1d2730"};
    QColor MutedText{"#5d6b78"};
    QColor Line{"#d5dbe1"};
    QColor Border{"#aab4be"};
    QColor Title{"#e3e8ed"};
    QColor Accent{"#1f6691"};
    QColor AccentText{"#ffffff"};
    QColor Selection{"#cfe3f1"};
    QColor SelectionWithoutFocus{"#e1e8ee"};
    QColor Mark{"#ffcc00"};
    QColor Good{"#2e7d4f"};
    QColor Error{"#b3261e"};
    QColor ErrorSurface{"#fbe4e2"};

    int TextSize = 10;      ///< points
    int ControlHeight = 26; ///< of buttons and fields with one line
    int CellPadding = 3;    ///< above and below the text of a grid's cell
};
const TLook& Look();
