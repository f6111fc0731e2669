#pragma once

#include <QString>

#include <optional>
#include <vector>

/// Calculates a function by its upper-case name; nothing for an unknown one or a wrong number of
/// arguments. An argument may be NaN.
std::optional<double> CallFunction(const QString& name, const std::vector<double>& arguments);
