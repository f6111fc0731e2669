#pragma once

#include <QStringList>

#include <functional>
#include <memory>

/// The text of an error that users can meet, in the language of whoever this thread works for, with
/// its `%s` places filled. It is for code that knows no translation engine, and is written in
/// English like the errors of the libraries around it; the Romanian stands in
/// foundation/translation/texts/Romana.txt.
QString ErrorText(const char* english, const QStringList& values = {});

/// Translates the errors of the thread that made it, for as long as it lives: a desktop program and
/// each session of a server have a thread of their own. Of several, the newest counts.
class TErrorTranslator {
public:
    using TTranslate = std::function<QString(const QString& english)>;
    explicit TErrorTranslator(TTranslate translate);

private:
    std::shared_ptr<const TTranslate> FTranslate;
};
