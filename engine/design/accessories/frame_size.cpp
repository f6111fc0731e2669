/*
 * Finds the rectangle around the frames of a panel's windows and the profile that forms each side.
 * The four edges start empty and move outwards as the windows are met; x grows to the right and y
 * downwards.
 */
#include "engine/design/accessories/frame_size.h"

#include "engine/model/additions.h"
#include "engine/model/panel.h"

namespace {

/// The outermost of the frames' edges on one side.
struct TOutermostEdge {
    double Outwards; ///< 1 to the right or down, −1 to the left or up
    double Place = 0;
    const TProfil* Profile = nullptr;

    void Meet(double place, const TProfil& profile) {
        // The first place is taken as it is. With Outwards −1, going from 100 to 40 gives 60 and
        // moves the edge, while 150 gives −50 and doesn't. On a tie the earlier profile stays.
        if (Profile && (place - Place) * Outwards <= 0)
            return;
        Place = place;
        Profile = &profile;
    }
};

} // namespace

std::optional<TFrameSize> DeterminaDimensiuniDoarCuFerUsi(const TPanou& panel) {
    TOutermostEdge left{-1}, top{-1}, right{1}, bottom{1};
    for (const TFereastraUsa* window : panel.FerestreUsi()) {
        const TProfileSupPeLaturi& added = window->PrSup();
        const TRama& frame = *window->Toc();
        // A window may stand in several places, and each pair of left and top is one; the shorter
        // list sets the limit.
        for (size_t piece = 0; piece < std::min(window->FLeft.size(), window->FTop.size());
             ++piece) {
            const double x = window->FLeft[piece], y = window->FTop[piece];
            left.Meet(x + added.FC_TotalExtSt, frame.ProfilSt());
            top.Meet(y + added.FC_TotalExtSus, frame.ProfilSus());
            // Additional profiles are taken off inwards: a window at 0, 1000 wide, with 30 added
            // left and 20 right runs from 30 to 980, so 950 remain.
            right.Meet(x + window->TotalWidth() - added.FC_TotalExtDr, frame.ProfilDr());
            bottom.Meet(y + window->TotalHeight() - added.FC_TotalExtJos, frame.ProfilJos());
        }
    }
    // The four edges are met together, so one without a profile means that no window was placed.
    if (!left.Profile)
        return std::nullopt;
    return TFrameSize{{right.Place - left.Place, bottom.Place - top.Place},
                      left.Profile,
                      top.Profile,
                      right.Profile,
                      bottom.Profile};
}
