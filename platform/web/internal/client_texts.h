#pragma once

#include <QJsonObject>
#include <QString>

#include <functional>

/// What the browser's client says by itself, by name, in this language ("ro", "en"). `translate`
/// translates out of Romanian; what it doesn't know is English.
QJsonObject ClientTexts(const QString& code,
                        const std::function<QString(const QString&)>& translate);
