/*
 * Supplies one lasting empty profile for failed look-ups, and rounded corner angles, where a
 * side's end angle is its next side's start angle.
 */
#include "engine/model/part_bases.h"

#include "foundation/numbers/rounding.h"

const TProfil& ProfilGol() {
    static const TProfil none;
    return none;
}

TOVSide::~TOVSide() = default;

double TOVSide::Angle() const {
    return RotunjesteLaCifra(UnghiCuLatSt(), -1);
}

double TOVSide::Angle2() const {
    return GetLDr()->Angle();
}

TOVSquare::~TOVSquare() = default;
TOVFrame::~TOVFrame() = default;
TCustomAccesorii::~TCustomAccesorii() = default;
