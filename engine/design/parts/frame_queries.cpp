/*
 * Answers small questions about one frame by asking its window, its root opening and, where it has
 * one, its own irregular shape. Lengths come from a side of that shape when one is found, else
 * from the opening.
 */
#include "engine/design/parts/frame_queries.h"

#include "engine/design/openings/opening_measures.h"
#include "engine/design/openings/opening_queries.h"
#include "engine/design/parts/reading_order.h"
#include "engine/model/window.h"

int IndexRama(const TRama& frame) {
    return frame.FParinteFereastraUsa->IndexRama(&frame);
}

int NrRamaInListaRame(const TRama& frame) {
    return IndexOfItem(RameSort(*frame.FParinteFereastraUsa), &frame);
}

double LungAproxProfilLaturaNr(const TRama& frame, int nr) {
    if (!frame.FormaNereg())
        return LungAproxProfilPozitie(frame, PosProfilLaturaNr(*frame.FOchi, nr));
    const TLatura* side = frame.FormaNereg()->LaturaDupaNr(nr);
    return side ? side->Length() : 0;
}

double LungAproxProfilPozitie(const TRama& frame, TPozitieProfilSDSJ side) {
    const TLatura* found = frame.LaturaPozitie(side);
    return found ? found->Length() : LengthProfil(*frame.FOchi, side, cp0);
}

int SertarBnd(const TRama& frame) {
    const TFormaNereg* shape = frame.FormaNereg();
    return shape && !shape->FDimImpartLat.empty() ? shape->FDimImpartLat.front().SertarBnd : 0;
}

// Takes the side whose ends together lie nearest those of the outer side, P1 to P1 and P2 to P2,
// so a side running the opposite way scores badly. The shape must have at least one side.
TLatura* LaturaCcvDupaLaturaToc(const TRama& sash, const TLatura& laturaToc) {
    if (!sash.FormaNereg())
        return nullptr;
    return *std::ranges::min_element(sash.FormaNereg()->Laturi(), {}, [&](const TLatura* side) {
        return Distanta(laturaToc.P1C(cpInt), side->P1()) +
               Distanta(laturaToc.P2C(cpInt), side->P2());
    });
}
