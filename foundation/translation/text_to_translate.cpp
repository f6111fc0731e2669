/*
 * Tells by exclusion whether a text needs translating: once trimmed it must have two characters
 * and a letter, and be neither a listed technical text nor start with a component prefix.
 */
#include "foundation/translation/translation_engine.h"

#include <QSet>

#include <algorithm>

bool TextDeTradus(const QString& text) {
    // Compared with the whole text: "mm" is refused, while "12 mm" passes.
    static const QSet<QString> technicalTexts{
        "m",     "mm",   "cm",    "m2",  "m3",       "kg",      "mp",   "mc",         "ml",
        "kN/m2", "W/mK", "W/m2K", "dB",  "Sf =",     "Sg =",    "Uf =", "Ug =",       "Uw =",
        "Psi =", "DXF",  "PDF",   "XML", "OVTarkon", "[] x []", "Run",  "Trace into", "Step over",
    };
    // Compared case-sensitively and at the start alone.
    static const QStringList prefixes{
        "ToolButton", "ToolBar", "lbl",  "Label",        "Button",  "actnPage",
        "dbgf",       "UniEdit", "tbtn", "DBGridFilter", "Orvanta",
    };
    const QString trimmed = text.trimmed();
    return trimmed.size() >= 2 &&
           std::any_of(trimmed.begin(), trimmed.end(), [](QChar c) { return c.isLetter(); }) &&
           !technicalTexts.contains(trimmed) &&
           std::none_of(prefixes.begin(), prefixes.end(),
                        [&](const QString& prefix) { return trimmed.startsWith(prefix); });
}
