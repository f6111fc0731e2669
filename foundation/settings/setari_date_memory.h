#pragma once

#include <QHash>
#include <QVariant>

/// Named values in memory; letter case makes no difference.
class TSetariDateMemory {
public:
    void Clear() { FValues.clear(); }
    void SetValue(const QString& name, const QVariant& value) {
        FValues[name.toCaseFolded()] = value;
    }
    /// Null when the name isn't stored.
    QVariant GetValue(const QString& name) const {
        return FValues.value(name.toCaseFolded(), QVariant::fromValue(nullptr));
    }

private:
    QHash<QString, QVariant> FValues;
};
