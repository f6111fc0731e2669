#pragma once

#include "engine/model/fwd.h"

/// Puts a shaped window in the place of a rectangular one, as older files bring them, with all that
/// was in it. None, and the old one stays, for a window that has a shape, without a catalogue, and
/// when it fails; the log tells why then.
///
/// With `selecteazaPtBolta` it is ready for an arch: its top side is selected, unless a mullion
/// was.
TFereastraUsa* SchimbaInFormaNereg(TFereastraUsa& window, bool selecteazaPtBolta = false);
