#pragma once

#include "engine/model/shape.h"

/// The outlines offered for a new window: the built-in ones, then those of the catalogue. For doors
/// only those with a threshold. A row of the catalogue that makes no outline leaves its place
/// empty.
std::vector<std::unique_ptr<TFormaNereg>> CreeazaFormeNeregPredefinite(TOVEngineBase& engine,
                                                                       bool pentruUsi);
