#pragma once

#include <QString>

/// Keeps the other programs and threads that take it too out of a folder while it lives. A program
/// that ends, however it ends, gives it back. Not to be taken twice by one thread.
class TFolderLock {
public:
    enum class TIfTaken { Wait, Raise };
    /// Creates the folder when it is missing. Raises EFileError when it can't, or doesn't wait.
    explicit TFolderLock(const QString& folder, TIfTaken ifTaken = TIfTaken::Wait);
    ~TFolderLock();
    TFolderLock(const TFolderLock&) = delete;
    TFolderLock& operator=(const TFolderLock&) = delete;

private:
    int FHandle;
};
