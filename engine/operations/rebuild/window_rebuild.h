#pragma once

#include "engine/model/window.h"

struct TNewSash;

// A shaped window changes by being built anew beside the old one, which stays as it is until the
// outermost operation puts the new one in its place. These are the steps that all rebuilds share.

TNewWindow DescriptionOf(const TFereastraUsa& old); ///< for BuildWindow

/// Where it stands: its order and panel, the places of its pieces, and how it is installed. The
/// holder doesn't know of it yet.
void TakePlaceOf(TFereastraUsa& window, const TFereastraUsa& old);
/// Its prices, remarks and options, and the other fields that no rebuild changes.
void TakeCommonFields(TFereastraUsa& window, const TFereastraUsa& old);
/// PostAddAll follows, once the window is whole.
void TakeAccessories(TFereastraUsa& window, const TFereastraUsa& old, bool actualizeazaAcc = false);

/// In the old one's panel or order, which lets the old one go. Raises Exception when that stands in
/// neither.
TFereastraUsa& PutInPlaceOf(TFereastraUsa& old, std::unique_ptr<TFereastraUsa> window);

/// A bar without beads becomes that bar.
void TakeIdentifiers(TProfil& profile, const TProfil& old);

/// Repeats the tree of an old window in a new one that has only its frame. Each opening keeps its
/// number, and each bar its identifiers. The sashes come after the divisions around them, inactive
/// leaves first; they get the old hardware sets, marked to be filled anew. An object serves one
/// rebuild.
class TTreeRebuild {
public:
    virtual ~TTreeRebuild() = default;

    /// Raises Exception when a sash can't be placed.
    void Run(TFereastraUsa& window, const TFereastraUsa& old);

protected:
    /// Divides the opening as the old one is. Answers its children in the order of the old ones;
    /// those that are missing at the end are lost.
    virtual std::vector<TOchi*> Divide(TOchi& opening, const TOchi& old) = 0;
    /// Fills an opening that was glazed: with the old glass and glazing bars.
    virtual void Glaze(TOchi& opening, const TOchi& old);
    /// Gives the sides of a new sash, which run along the opening's inner contour, their profiles.
    virtual void GiveSashProfiles(TFormaNereg& shape, const TRama& old) = 0;
    /// It is about to open as the old one did, and with the same hardware.
    virtual void AdaptSash(TNewSash& /*sash*/, const TFormaNereg& /*shape*/, const TOchi& /*old*/) {
    }
    /// When the opening has its sash, and before that is divided.
    virtual void CompleteSash(TOchi& opening, const TOchi& old) = 0;

private:
    struct TCcvDeRefacut {
        TOchi* OchiN;
        const TOchi* OchiV;
    };

    void Repeat(TOchi& opening, const TOchi& old);
    void PlaceSash(TOchi& opening, const TOchi& old);

    std::vector<TCcvDeRefacut> CcvDeRefacut;
};
