#include "platform/base/error_text.h"

namespace {

/// They don't own, so a translator may end in another thread.
thread_local std::vector<std::weak_ptr<const TErrorTranslator::TTranslate>> Translators;

QString Translated(const QString& english) {
    for (auto newest = Translators.rbegin(); newest != Translators.rend(); ++newest) {
        if (const auto translate = newest->lock())
            return (*translate)(english);
    }
    return english;
}

} // namespace

QString ErrorText(const char* english, const QStringList& values) {
    const QStringList pieces = Translated(QString::fromUtf8(english)).split("%s");
    QString text = pieces.first();
    for (int i = 1; i < pieces.size(); ++i)
        text += values.value(i - 1) + pieces[i];
    return text;
}

TErrorTranslator::TErrorTranslator(TTranslate translate)
    : FTranslate(std::make_shared<const TTranslate>(std::move(translate))) {
    std::erase_if(Translators, [](const auto& translator) { return translator.expired(); });
    Translators.push_back(FTranslate);
}
