#pragma once

#include "engine/model/fwd.h"

/// Gives the selected pieces of a panel, two at least, one top: an arch of that height over them
/// all or, up to 5 mm, a straight line through their outer corners. Of pieces above each other only
/// the topmost changes. The coupling profiles between them are stretched, and the rest of the panel
/// follows. A window that can't be rebuilt stays as
/// it is, with the reason in the engine's tree of messages.
void SeteazaHBolta(TPanou& panel, double value);
