#pragma once

#include "engine/design/hardware-choice/set_filling.h"
#include "engine/model/window.h"

/// How a new sash opens, and with what.
struct TNewSash {
    TModDeschidere TipDeschidere = mdFIX;
    bool DeschidereInt = true;
    bool Activ = true;
    QString GrupaFeronerie = {};
    TFeronerie Feronerie = {};

    // Of the sash that it replaces, so that the user's edits survive. The tables must outlive the
    // call, so they are never those of the opening that is filled.
    TOldHardwareSet SetVechi = {};
    int InaltimeManerDinSetVechi = 0; ///< only for a shaped one
};

// Both put a sash into the selected opening, in place of all that is in it, and answer the last
// frame number given out. One that has no room or gets no hardware is taken out again: look at the
// opening.

int IntroduceRama(TFereastraUsa& window, const TNewSash& sash, TSideProfiles profiles);

/// `shape` has a side with its profile for each side of the opening, and is fitted to it here.
/// The hinges are on `balamaleOchi` of the opening's shape, and on `balamaleCcv` of this one.
int IntroduceRamaNereg(TFereastraUsa& window, const TNewSash& sash,
                       std::unique_ptr<TFormaNereg> shape, TLatura* balamaleOchi,
                       TLatura* balamaleCcv);
