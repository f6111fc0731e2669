#pragma once

#include "engine/model/fwd.h"

/// Takes the texts of markups from the catalogue's set again. Items of the order's series then
/// follow the order; the others get those of their own.
void PreiaAdausuriGeneraleOriginale(TComandaCFU& order);
