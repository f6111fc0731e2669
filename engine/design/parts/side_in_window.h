#pragma once

#include "engine/model/side.h"

// What a side learns from the window that it is in.

bool AreBandouPeEa(const TLatura& side);       ///< a mullion rests on it
QString OpeningTypeList(const TLatura& side);  ///< of the sashes that lie on it
TArrayOfTCodOtelDXF CoduriOtel(TLatura& side); ///< the steel that suits its bar
