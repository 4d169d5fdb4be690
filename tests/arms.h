#pragma once
#include "servers/accounts/accounts.h"
#include "servers/app/servers.h"

// Who shoots in a match must have the weapon in one of his sets: here it goes into the second.
inline void Arm(servers::Servers& servers, const std::string& account, const std::string& code) {
  servers.Change(account, [&](servers::Account& one) {
    const XQ_ITEM* owned = one.FindItemOf(code);
    one.wares.wares.at(1).iware[XQ_WARE::Main] = owned ? owned->iasn : one.AddItem(code).iasn;
  });
}
