#pragma once

#include <QString>

#include <functional>

/// Translates the example's texts out of Romanian.
std::function<QString(const QString&)> Translator(const QString& language);
