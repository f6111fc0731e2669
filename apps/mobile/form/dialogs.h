#pragma once

#include <QObject>
#include <QStringList>

#include <functional>

/// What the user is told and asked above the page: messages until they are read, and one question
/// at a time. Nothing waits for the answer.
class TDialogs : public QObject {
    Q_OBJECT
    Q_PROPERTY(QString message READ Message NOTIFY changed)
    Q_PROPERTY(QString question READ Question NOTIFY changed)
    Q_PROPERTY(bool forNumbers READ ForNumbers NOTIFY changed)
    Q_PROPERTY(bool hidden READ Hidden NOTIFY changed)

public:
    enum class TKind { Text, Number, Password };

    void Show(const QString& message); ///< below those that weren't read yet
    /// `answered` runs within Try.
    void Ask(const QString& question, TKind kind, std::function<void(const QString&)> answered,
             const QString& proposal = {});
    void Try(const std::function<void()>& step); ///< shows what it raises

    QString Message() const { return FMessages.join("\n\n"); }
    const QString& Question() const { return FQuestion; } ///< empty for none
    bool ForNumbers() const { return FKind == TKind::Number; }
    bool Hidden() const { return FKind == TKind::Password; } ///< what is typed

    Q_INVOKABLE void Read(); ///< the messages
    Q_INVOKABLE void Answer(const QString& text);
    Q_INVOKABLE void Cancel();

signals:
    void changed();
    void asked(const QString& proposal);

private:
    QStringList FMessages;
    QString FQuestion;
    TKind FKind = TKind::Text;
    std::function<void(const QString&)> FAnswered;
};
