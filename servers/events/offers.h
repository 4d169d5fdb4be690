#pragma once
#include "servers/server/game_server.h"

namespace servers {

// Today's price of an offer; nullopt if it isn't discounted today.
std::optional<int32_t> DiscountedPrice(const Shared& shared, int32_t offer);

}  // namespace servers
