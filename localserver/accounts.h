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
  int expectedAt = -1;    // the game server that it was sent to
  uint32_t exitTime = 0;  // given when it left one for another

  std::string nickname = "$0";  // until the player has chosen one
  int32_t cash = 0;
  int32_t rank = 0;
  int16_t clanGrade = -1;
};

class Accounts {
 public:
  Accounts();

  // An unknown one is made on the spot.
  Account& ByName(std::string_view name);
  Account& ById(std::string_view id);  // of the identity service, or any other name that a client signs in with
  Account* Find(int32_t usn);
  bool NicknameTaken(std::string_view nickname) const;

 private:
  Account& New(std::string name, std::string id);

  std::deque<Account> all;  // references stay good
};

}  // namespace localserver
