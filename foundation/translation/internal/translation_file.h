#pragma once

#include <QString>

#include <vector>

/// A row of a language's table.
struct TTranslatedText {
    QString Name; ///< empty for the text of a form
    QString Text; ///< in Romanian
    QString Translation;
};

/// Reads a file such as texts/English.txt, which tells its own format. Raises EFormatError with the
/// line's number when a line makes no sense, names no message, or comes a second time.
std::vector<TTranslatedText> ReadTranslationFile(const QString& fileName);
