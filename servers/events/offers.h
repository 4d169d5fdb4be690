#pragma once
#include "servers/server/game_server.h"

namespace servers {

// What an offer costs today, if it is one of the three at a lower price.
std::optional<int32_t> DiscountedPrice(const Shared& shared, int32_t offer);

}  // namespace servers
