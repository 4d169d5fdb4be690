#include "localserver/accounts.h"

#include <algorithm>

#include "localserver/ciphers.h"

namespace localserver {

Accounts::Accounts() {
  for (const char* name : {"veteran", "newcomer", "banned"}) {
    Account& account = ByName(name);
    account.passwordMd5 = Md5Text("play");
    account.banned = account.name == "banned";
  }
}

Account& Accounts::ByName(std::string_view name) {
  auto found = std::find_if(all.begin(), all.end(), [&](const Account& account) { return account.name == name; });
  return found != all.end() ? *found : New(std::string(name), std::to_string(1000001 + all.size()));
}

Account& Accounts::ById(std::string_view id) {
  auto found = std::find_if(all.begin(), all.end(), [&](const Account& account) { return account.id == id || account.name == id; });
  return found != all.end() ? *found : New(std::string(id), std::string(id));
}

Account* Accounts::Find(int32_t usn) {
  auto found = std::find_if(all.begin(), all.end(), [&](const Account& account) { return account.usn == usn; });
  return found != all.end() ? &*found : nullptr;
}

bool Accounts::NicknameTaken(std::string_view nickname) const {
  return std::any_of(all.begin(), all.end(), [&](const Account& account) { return account.nickname == nickname; });
}

Account& Accounts::New(std::string name, std::string id) {
  Account& account = all.emplace_back();
  account.usn = 500 + static_cast<int32_t>(all.size());
  account.name = std::move(name);
  account.id = std::move(id);
  return account;
}

}  // namespace localserver
