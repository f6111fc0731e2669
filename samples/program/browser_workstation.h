#pragma once

#include "samples/tables/codes.h"
#include "tracking/client-core/connection/settings.h"

/// Gives the workstations in browsers a chime for each registered read.
void SetUpSound();

/// From the address to the first green answer, for somebody who has no scanner.
QString FirstSteps(const TServerSettings& server, const TSampleCodes& codes);
