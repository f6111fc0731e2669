#include "apps/mobile/form/dialogs.h"

#include "platform/base/errors.h"

void TDialogs::Show(const QString& message) {
    if (!FMessages.contains(message))
        FMessages.append(message);
    emit changed();
}

void TDialogs::Read() {
    FMessages.clear();
    emit changed();
}

void TDialogs::Ask(const QString& question, TKind kind,
                   std::function<void(const QString&)> answered, const QString& proposal) {
    FQuestion = question;
    FKind = kind;
    FAnswered = std::move(answered);
    emit changed();
    emit asked(proposal);
}

void TDialogs::Try(const std::function<void()>& step) {
    try {
        step();
    } catch (const Exception& error) {
        Show(error.Message());
    }
}

void TDialogs::Answer(const QString& text) {
    const auto answered = std::exchange(FAnswered, {});
    Cancel();
    if (answered)
        Try([&] { answered(text); }); // may ask the next question
}

void TDialogs::Cancel() {
    FQuestion.clear();
    FAnswered = {};
    emit changed();
}
