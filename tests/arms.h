#pragma once
#include "servers/accounts/accounts.h"
#include "servers/app/servers.h"

// Puts a weapon into the player's second weapon set. The servers only accept shots with weapons from a set.
inline void Arm(servers::Servers& servers, const std::string& account, const std::string& code) {
  servers.Change(account, [&](servers::Account& one) {
    const XQ_ITEM* owned = one.FindItemOf(code);
    one.wares.wares.at(1).iware[XQ_WARE::Main] = owned ? owned->iasn : one.AddItem(code).iasn;
  });
}
