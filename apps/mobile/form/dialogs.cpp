#include "apps/mobile/form/dialogs.h"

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
                   std::function<void(const QString&)> answered) {
    FQuestion = question;
    FKind = kind;
    FAnswered = std::move(answered);
    emit changed();
}

void TDialogs::Answer(const QString& text) {
    const auto answered = std::exchange(FAnswered, {});
    Cancel();
    if (answered)
        answered(text); // may ask the next question
}

void TDialogs::Cancel() {
    FQuestion.clear();
    FAnswered = {};
    emit changed();
}
