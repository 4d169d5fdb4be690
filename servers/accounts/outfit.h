// What players have at first.
#pragma once
#include "servers/accounts/accounts.h"

namespace servers {

void Outfit(Account& newcomer, const Goods& goods, const Options& options);  // a character, weapons, some money
void Enrich(Account& veteran, const Goods& goods);                           // one of everything, and a past

}  // namespace servers
