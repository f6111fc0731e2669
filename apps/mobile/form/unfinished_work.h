#pragma once

#include <QStringList>

/// What the worker has begun and the server may not have finished. It is kept in files, so that the
/// app names it when it starts again; nothing is sent again by itself. What changes it raises
/// EFileError once the change is made.
class TUnfinishedWork {
public:
    explicit TUnfinishedWork(const QString& folder); ///< with what the last run has left

    // Codes without an answer, the oldest first
    const QStringList& Unanswered() const { return FUnanswered; }
    void Sent(const QString& code);
    void Answered(); ///< the oldest one
    /// Nobody waits for their answers any more.
    void GiveUp();
    const QStringList& GivenUp() const { return FGivenUp; }
    void ForgetGivenUp(); ///< the worker has read them

    // The pieces of a package that isn't closed
    void Packed(const QString& code);
    void Placed(const QString& code); ///< by itself, so that nobody packs it again
    void ClosePackage();
    void LeavePackage(); ///< the server forgets its pieces
    const QStringList& ToPackAgain() const { return FToPackAgain; }

private:
    void SaveCodes() const;
    void SavePackage() const;

    QString FFolder;
    QStringList FUnanswered, FGivenUp;
    QStringList FPackage, FToPackAgain;
};
