#pragma once

#include "platform/base/code_pages.h"

#include <QList>
#include <QString>
#include <QVariant>

#include <functional>
#include <vector>

/// An element of a template file, whatever the version that wrote it: what old files pack into
/// "PropData" stands here as attributes and children, too.
struct TTemplateElement {
    struct TAttribute {
        QString Name;
        QVariant Value; ///< a text; bytes for pictures and documents
    };

    QString Tag;
    QList<TAttribute> Attributes; ///< in the file's order; of two with one name the later counts
    std::vector<TTemplateElement> Children;

    bool Is(const char* tag) const;
    QString Text(const char* attribute) const; ///< empty when missing
};

struct TTemplateSource {
    /// Of values that aren't UTF-8: files don't name theirs.
    int CodePage = InstalledCodePage;
    /// Gives the file that a template inherits from, by its name without folders.
    std::function<QByteArray(const QString& fileName)> ReadParent = {};
};

/// Reads a file that looks like XML and often isn't; it may be packed with gzip. Raises
/// EFormatError when it is no template or breaks off.
TTemplateElement ReadTemplateElements(const QByteArray& file, const TTemplateSource& source = {});
