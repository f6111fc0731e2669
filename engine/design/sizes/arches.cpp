/*
 * Reads and sets the arches of a window's outline sides and of its selected dividing line. The
 * setters for sides all end in SeteazaBoltaPeLatura, which takes a signed height and lets the
 * window follow the new outline. Dividing lines take theirs through their own SetHBolta. Getters
 * answer 0 when there is no such side or line.
 */
#include "engine/design/sizes/arches.h"

#include "engine/core/engine_base.h"
#include "engine/design/parts/selection.h"
#include "engine/design/shapes/shape_changes.h"
#include "engine/design/sizes/window_sizes.h"
#include "engine/model/model_state.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/translation/messages.h"

namespace {

// A window without an outline gives null, which makes the getter answer 0 and the setter do
// nothing.
TLatura* SideOfOutline(const TFereastraUsa& window, int index) {
    return window.FormaNereg() ? ItemAt(window.FormaNereg()->Laturi(), index) : nullptr;
}

/// An arch that is there keeps its centre on the same side of the chord.
template <class TSideOrLine>
double SignedHeightForRadius(const TSideOrLine& arch, const TPointD& p1, const TPointD& p2,
                             int direction, double radius) {
    const double height = arch.AreBolta()
                              ? HBoltaDinRazaSiCentru(p1, p2, arch.PCentruCerc(), direction, radius)
                              : HBoltaDinRaza(radius, Distanta(p1, p2));
    // A straight side has direction 0, and multiplying by it would lose the height, so the plain
    // value is answered. A hollow arch of 120 gives -120, the signed form that the setters take.
    return direction == 0 ? height : direction * height;
}

} // namespace

void SeteazaBoltaPeLatura(TFereastraUsa& window, TLatura* side, double valoare) {
    if (!side || !window.FormaNereg())
        return;
    window.RaiseFlags();
    const TVariabile_DefOchiuri& model = window.FOVEng.VarDefO();
    // A threshold cannot be curved: the user gets a message, and the side keeps its shape.
    if (RO_ProfilPrag(side->FProfil.TipProfil))
        return model.AfiseazaMesaj(window.FOVEng.RS().rsPragulNuPoateFiCurbat);
    side->FHBolta = std::abs(valoare);
    // The sign becomes the direction: -80 is stored as height 80 and direction -1, and 0 makes the
    // side straight with direction 0.
    side->FDirBolta = (valoare > 0) - (valoare < 0);
    // Called once the new arch is stored, because the radius follows from it. The change goes on
    // whatever is shown.
    model.AfiseazaMesajCurburaMin(*side, side->FProfil.RazaCurburaMin);
    // A higher or lower arch changes the bounding box, so the outline returns to the origin before
    // the rest of the window follows it.
    Repozitioneaza(*window.FormaNereg());
    FollowChangedOutline(window);
}

void SetBoltaCuplataCuProfileleAlaturate(TFereastraUsa& window, bool value) {
    // The new value is stored in either case, but the flags are raised only if it differs from the
    // old one.
    if (std::exchange(window.FBoltaCuplataCuProfileleAlaturate, value) != value)
        window.RaiseFlags();
}

double BoltaLatura(const TFereastraUsa& window, int index) {
    const TLatura* side = SideOfOutline(window, index);
    return side ? side->FHBolta : 0;
}

void SetBoltaLatura(TFereastraUsa& window, int index, double value) {
    SeteazaBoltaPeLatura(window, SideOfOutline(window, index), value);
}

double BoltaLaturaSelectata(const TFereastraUsa& window) {
    const TLatura* side = LaturaSelectata(window);
    return side ? side->FHBolta : 0;
}

int DirBoltaLaturaSelectata(const TFereastraUsa& window) {
    const TLatura* side = LaturaSelectata(window);
    return side ? side->FDirBolta : 0;
}

double RazaLaturaSelectata(const TFereastraUsa& window) {
    const TLatura* side = LaturaSelectata(window);
    return side ? side->RazaCerc() : 0;
}

void SetBoltaLaturaSelectata(TFereastraUsa& window, double value) {
    SeteazaBoltaPeLatura(window, LaturaSelectata(window), value);
}

// Works out the height for a radius without setting it.
double BoltaCompletaLaturaSelectataDinRaza(const TFereastraUsa& window, double raza) {
    const TLatura* side = LaturaSelectata(window);
    return side ? SignedHeightForRadius(*side, side->P1(), side->P2(), side->FDirBolta, raza) : 0;
}

// The stored height has no sign; the direction is answered separately.
double BoltaBandouSelectat(const TFereastraUsa& window) {
    const TImpartLat* line = ImpLatSelectatSauGrupa(window);
    return line ? line->HBolta : 0;
}

int DirBoltaBandouSelectat(const TFereastraUsa& window) {
    const TImpartLat* line = ImpLatSelectatSauGrupa(window);
    return line ? line->DirBolta : 0;
}

double RazaBandouSelectat(const TFereastraUsa& window) {
    const TImpartLat* line = ImpLatSelectatSauGrupa(window);
    return line ? line->RazaCerc() : 0;
}

void SetBoltaBandouSelectat(TFereastraUsa& window, double value) {
    if (TImpartLat* line = ImpLatSelectatSauGrupa(window))
        line->SetHBolta(value);
}

double BoltaCompletaBandouSelectatDinRaza(const TFereastraUsa& window, double raza) {
    const TImpartLat* line = ImpLatSelectatSauGrupa(window);
    return line ? SignedHeightForRadius(*line, line->P1, line->P2, line->DirBolta, raza) : 0;
}
