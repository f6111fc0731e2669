#pragma once

#include <QByteArray>

/// A file of the browser's client, built into the program.
struct TAsset {
    const char* Name;
    const char* ContentType;
    QByteArray Content;
    bool IsZipped; ///< with gzip
};

/// Null when there is none.
const TAsset* FindAsset(const QByteArray& name);
