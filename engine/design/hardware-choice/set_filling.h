#pragma once

#include "engine/model/opening.h"

// Filling a sash's hardware set from the catalogue, by the four texts of FFeronerie and the sash's
// sizes, weight and colour. What the user changed in the old set is kept as far as it still fits.
// All answer false when the sash can't have that hardware; the user has been told why. A handle's
// height counts from the rebate, and 0 asks for none.

/// The set of a sash that has been replaced. Without one, the opening's own is the old set.
struct TOldHardwareSet {
    TZDClientDataSet* cdsSetFer = nullptr;
    TZDClientDataSet* cdsSetFerOrig = nullptr;
    bool AuFostSchimbariManuale = false;
    QString CuloareFeronerieAleasa = {};
};

/// A copy of the hardware that a sash has, for as long as a change may be taken back.
class TKeptHardware {
public:
    explicit TKeptHardware(TOchi& opening);

    TOldHardwareSet AsOldSet() const;
    void PutBack() const;

private:
    TOchi* FOpening;
    TFeronerie FKey;
    std::unique_ptr<TZDClientDataSet> FSet;
    std::unique_ptr<TZDClientDataSet> FOriginal;
    bool FWasChanged;
    QString FColour;
};

bool IntroduceSetFeronerie(TOchi& opening, int cotaManer = 0, const TOldHardwareSet& old = {});

/// When that finds no espagnolette or lock, it is tried again with the handle half way up.
bool IntroduceSetFeronerieCuReincercareCotaManer(TOchi& opening, int cotaManer = 0,
                                                 const TOldHardwareSet& old = {});

/// Its own sash and all below it.
bool ReintroduceSeturiFeronerie(TOchi& opening, int cotaManer = 0);

/// Gives its sash other hardware, and with it perhaps another way to open. When that doesn't fit,
/// all is as it was.
void SetFeronerie(TOchi& opening, TFeronerie key);

/// Widens the air gaps of a shaped sash to what its hardware needs, or takes back what is no longer
/// needed. Then its window asks to be built anew.
void Modifica_C_LuftSupCcvUser_ConformSetuluiDeFeronerie(TRama& sash);

/// Fills the set anew, with the espagnolette that suits this height.
void SeteazaInaltimeManerInSet(TRama& sash, int cota, TTipCotaManer from = cmFaltCcv);
