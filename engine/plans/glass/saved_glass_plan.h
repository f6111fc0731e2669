#pragma once

#include "engine/plans/glass/glass_plan.h"

// One glass's plan as it is kept in orders and in the design database. Texts are of code page 1250.

QByteArray WriteOptimizare(const TGeamOpti& geam);

/// Reads versions 1 to 9; the panes of ListaInit are those on the sheets. Nothing when there is no
/// content, or when it is of another version; EFormatError when it is damaged.
std::optional<TGeamOpti> ReadOptimizare(const QByteArray& content);
