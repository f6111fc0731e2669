#pragma once

#include "engine/design/openings/outward_opening.h"

// What kind of item it is. A panel is what one of its included windows is, unless it says
// otherwise.

bool IsCounted(const TObjComanda& item, TModInsumareElemente counting);

// Its outline
bool AreFormeNereg(const TObjComanda& item); ///< it is kept as lines, rectangular or not
/// It counts and isn't a rectangle throughout. Each window of a panel is asked whether it counts.
bool AreIntradevarFormeNereg(const TObjComanda& item, TModInsumareElemente counting);
bool AreSusJosStDrClare(const TObjComanda& item); ///< four plain sides; all windows of a panel
bool ToateLaturileToculuiAuAcelasiProfil(const TObjComanda& item); ///< likewise

// Glazing bars
bool AreSprosuri(const TObjComanda& item);
bool AreSprosuriTip(const TObjComanda& item, TTipSpros tip);

// Hardware
bool AreFeronerieDeUsa(const TObjComanda& item);
/// `details` gets the lock that was found, or is emptied.
bool AreFeronerieCuBroasca(const TObjComanda& item, TDetaliiCremon* details = nullptr);
