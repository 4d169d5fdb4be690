// Initial contents of accounts.
#pragma once
#include "servers/accounts/accounts.h"

namespace servers {

void GiveStarterItems(Account& newcomer, const Goods& goods,
                      const Options& options);              // a character, weapons and some money
void GiveEverything(Account& veteran, const Goods& goods);  // one of everything, and match statistics

}  // namespace servers
