#pragma once

/// Sets this machine's user up as a hand-held of the plant, whose server runs here: the two get a
/// password that only they know. What was set up before stays.
void SetUpHandHeld();
