#pragma once

#include <qwindowdefs.h>

// For a program that its computer belongs to. Without an X server these do nothing.

/// Takes the desktop's X server, where it has one: on Wayland no program may bring itself to the
/// front. To be called before the application object is made; QT_QPA_PLATFORM overrules it.
void PreferX11();

/// Two of them would take the keys from each other: the one that was started before, under the same
/// name, loses its connection to the desktop, as at a log-off. So it goes even when it hangs.
void EndOlderOne(const char* name);

/// The desktop no longer asks whether the window's program answers. While that waits for a network
/// it would offer to end it, and the next Enter, also a scanner's, says yes.
void LeaveUnasked(WId window);
