#pragma once

#include "platform/data/client_dataset.h"

#include <chrono>

/// The file of the design data that a table was last opened from.
struct TCachedFile {
    QString SubPath; ///< empty, or ends with "\"
    QString FileName;
    QDateTime Date; ///< invalid: to be loaded again
    qint64 Size = 0;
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
