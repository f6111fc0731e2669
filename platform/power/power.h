#pragma once

/// Asks the login manager to switch the computer off. Raises Exception with its answer when it
/// refuses.
void SwitchComputerOff();
