#pragma once

#include <QList>
#include <QString>
#include <QVariant>

struct TOVNameValuePair {
    QString Name;
    QVariant Value;

    bool operator==(const TOVNameValuePair&) const = default;
};

struct TOVNameValuePairStr {
    QString Name;
    QString Value;

    bool operator==(const TOVNameValuePairStr&) const = default;
};

/// Gives each target the value of the first source of that name in any letter case; without one,
/// the empty value of its type.
void AtribuieValoriPerechi(const QList<TOVNameValuePair>& sources,
                           QList<TOVNameValuePair>& targets);
