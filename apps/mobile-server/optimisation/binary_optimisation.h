#pragma once

#include "apps/mobile-server/optimisation/saved_optimisation.h"

/// Reads the form in which optimisations were saved before XML, versions 2 to 7. It knows neither
/// stocks nor drawers. Nothing when the content is something else; EFormatError when it is damaged.
std::vector<TListaProfile> ReadBinaryOptimisation(const QByteArray& content);
