#pragma once

#include <QTranslator>

/// Puts what Qt says by itself, in buttons, menus and its dialogs for files and colours, into the
/// program's language. Qt brings no Romanian.
class TToolkitTexts : public QTranslator {
public:
    using QTranslator::QTranslator;

    bool isEmpty() const override { return false; }
    QString translate(const char* context, const char* english, const char* disambiguation,
                      int count) const override;
};
