#pragma once

#include "samples/tables/codes.h"

/// Gives the workstations in browsers a chime for each registered read.
void SetUpSound();

/// From the address to the first green answer, for somebody who has no scanner.
QString FirstSteps(int port, const TSampleCodes& codes);
