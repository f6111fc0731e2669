/*
 * Supplies tests with windows that have no shape. AddRectangle first makes a shaped window, builds
 * a plain one from its description and side profiles, and puts that in its place, so just the
 * plain one remains in the order. Split then divides openings of such windows.
 */
#pragma once

#include "engine/design/items/new_windows.h"
#include "engine/design/structure/structure.h"
#include "engine/operations/rebuild/window_rebuild.h"
#include "samples/gallery/tests/designing.h"

/// For windows as older files bring them: without a shape, from the sample's profiles.
class TRectanglesTest : public TDesignTest {
protected:
    TFereastraUsa& AddRectangle(const TFrameDesign& frame) {
        TFereastraUsa& shaped = AddWindow(*Order, frame);
        const TOchi& root = RootOf(shaped);
        auto window = BuildWindow(
            Engine, DescriptionOf(shaped),
            TSideProfiles{root.ProfilSt(), root.ProfilSus(), root.ProfilDr(), root.ProfilJos()});
        TakePlaceOf(*window, shaped);
        return PutInPlaceOf(shaped, std::move(window));
    }

    /// The last part takes the rest.
    std::vector<TOchi*> Split(TOchi& opening, TImpartire direction, std::vector<double> sizes,
                              bool isFrench = false) {
        // The model stands in an order of its own, so that borrowing its mullion's profile adds no
        // window to the tested order.
        const auto models = NewOrder(Engine);
        TOchi& model = RootOf(AddWindow(*models, {1000, 1000}));
        const TProfil mullion =
            (isFrench ? AddFrenchMullion(model, 500) : AddMullions(model, {500}))[0]->ProfilDr();
        std::vector<TProfil> mullions(sizes.size(), mullion);
        // There is one size more than there are mullions: {400, 1300} becomes {400, 1300, 0} with
        // two mullions.
        sizes.push_back(0);
        EXPECT_TRUE(ImparteOchiDupaNr(*opening.FParinteFereastraUsa, opening.FNrOchi,
                                      {direction, std::move(sizes), std::move(mullions)}));
        return opening.Ochiuri().ToVector();
    }
};
