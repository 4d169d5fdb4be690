// Initial contents of accounts.
#pragma once
#include "servers/accounts/accounts.h"

namespace servers {

void Outfit(Account& newcomer, const Goods& goods, const Options& options);  // a character, weapons and some money
void Enrich(Account& veteran, const Goods& goods);                           // one of everything, and match statistics

}  // namespace servers
