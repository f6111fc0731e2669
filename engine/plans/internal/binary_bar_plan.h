#pragma once

#include "engine/plans/bar_plan.h"

/// Reads the form in which plans were saved before XML, versions 2 to 7. It knows neither stocks
/// nor offcuts' drawers. Nothing when the content is something else; EFormatError when it is
/// damaged.
TArrayOfTListaProfile ReadBinaryBarPlan(const QByteArray& content);

/// What is known of the machine when a plan has no settings for it.
TSetariCNC MachineOf(const TSetariProfile& setari);
