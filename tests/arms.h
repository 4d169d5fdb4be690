#pragma once
#include "localserver/accounts/accounts.h"
#include "localserver/app/servers.h"

// Who shoots in a match must have the weapon in one of his sets: here it goes into the second.
inline void Arm(localserver::Servers& servers, const std::string& account, const std::string& code) {
  servers.Change(account, [&](localserver::Account& one) {
    const XQ_ITEM* owned = one.FindItemOf(code);
    one.wares.wares.at(1).iware[XQ_WARE::Main] = owned ? owned->iasn : one.AddItem(code).iasn;
  });
}
