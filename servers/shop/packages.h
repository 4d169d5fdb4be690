// Packages that send a letter with gifts on each of thirty days.
#pragma once
#include <map>

#include "servers/server/shared.h"

namespace servers {

constexpr bool IsPackage(uint32_t item) { return item == 4301 || item == 4302; }  // CIDs

void BeginPackage(Shared& shared, Account& account, uint32_t item);  // another one of the same kind adds its days
void PostPackages(Shared& shared, Account& account);                 // sends the letters that are due
bool RunsPackage(const Account& account, uint32_t item);

}  // namespace servers
