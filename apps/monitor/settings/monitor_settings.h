#pragma once

#include "foundation/text/string_list.h"

#include <array>

class TVistelBaza;

/// What a user of the monitor has chosen, kept from one run to the next.
struct TSetariMonitor {
    /// Workstations that the orders show as final, a number a line, as the user typed them: for
    /// windows, accessories, glass units, frames, single profiles.
    std::array<TStringList, 5> PosturiFinal;

    // Lists below the orders
    bool AccVizibil = false;
    bool TermVizibil = false;
    bool RameVizibil = false;
    bool PrUnicVizibil = false;
    bool ExAccLivratePeFer = false; ///< without what is delivered mounted on its window
    bool ExTermLivratePeFer = false;

    // Choices in the views
    int IndexPostNescanate = 0; ///< of the workstation in the list of windows not read there
    QString PostComNefin;       ///< the workstation that orders may not have passed

    // Sizes of the parts of the window; 0: as it was made
    int InaltimeOferte = 0;
    int InaltimeDetalii = 0;
    int LatimeComenziCentr = 0;

    /// Hands over what the orders view goes by.
    void Aplica(TVistelBaza& view) const;
};

/// The settings of an earlier version are taken over once.
TSetariMonitor CitesteSetariMonitor();
void ScrieSetariMonitor(const TSetariMonitor& settings); ///< raises EFileError
