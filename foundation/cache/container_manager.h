#pragma once

#include <QString>

/// A host that keeps several data containers can have the archive of one ready before it is looked
/// for in the data folder.
class IGenericGestiuneContainere {
public:
    virtual ~IGenericGestiuneContainere() = default;
    virtual void PregatesteContainer(const QString& dataFolder, const QString& containerName) = 0;
};
