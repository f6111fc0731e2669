#pragma once

#include "platform/data/client_dataset.h"

#include <chrono>

/// The file of the design data that a table was last opened from.
struct TCachedFile {
    QString Path;   ///< sub-path and file name; empty when it never had one
    QDateTime Date; ///< invalid while nothing is loaded from it
    qint64 Size = 0;

    bool operator==(const TCachedFile&) const = default;
};

/// The in-memory table of the whole system. It remembers which file of a TFolderCache it shows.
class TZDClientDataSet : public TClientDataSet {
public:
    TCachedFile CachedFile;

    /// Loads a file that other programs may be writing: tries again after each pause, five times.
    /// The error at last names the file.
    void LoadFromFileMsgPlus(const QString& fileName,
                             std::chrono::milliseconds pause = std::chrono::seconds(1));
};
