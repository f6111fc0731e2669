#pragma once

#include "engine/rules/built-in/rule.h"

/// The figure that the first argument names, of the window times that of the panel; 1 for each that
/// isn't there. A name that isn't one of `known` is reported.
std::optional<double> FigureOfItems(const TRuleCall& call, const QStringList& known);
