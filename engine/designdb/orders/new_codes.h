#pragma once

#include "engine/model/fwd.h"
#include "foundation/schema/server_lock.h"

#include <memory>

/// Gives the elements of a placed order the codes that they need, none of which another order of
/// the same offer has: production finds pieces by them. The codes are taken once the order is
/// stored; the others wait as long as the answer lives, which is nothing when no code was needed.
std::unique_ptr<TServerLock> GiveCodesOfOffer(TComandaCFU& order);
