// The players that the servers know. Everything is kept in memory and forgotten at the end.
#pragma once
#include <cstdint>
#include <deque>
#include <string>
#include <string_view>

namespace localserver {

struct Account {
  int32_t usn = 0;
  std::string name;         // what is typed to sign in
  std::string passwordMd5;  // empty: any will do, and it is kept from then on
  std::string id;           // what the identity service calls the account, and the game servers too
  std::string email;
  bool banned = false;
};

class Accounts {
 public:
  Accounts();

  // An unknown one is made on the spot.
  Account& ByName(std::string_view name);
  Account& ById(std::string_view id);
  Account* Find(int32_t usn);

 private:
  Account& New(std::string name, std::string id);

  std::deque<Account> all;  // references stay good
};

}  // namespace localserver
