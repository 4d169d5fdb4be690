// Initial contents of accounts.
#pragma once
#include "servers/accounts/accounts.h"

namespace servers {

// Gives a new account a character, weapons and some money.
void GiveStarterItems(Account& newcomer, const Goods& goods, const Options& options);
// Gives an account one of everything, and match statistics.
void GiveEverything(Account& veteran, const Goods& goods);

}  // namespace servers
