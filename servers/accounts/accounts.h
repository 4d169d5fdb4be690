// The players that the servers know.
#pragma once
#include <cstdint>
#include <deque>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "messages/account.h"
#include "servers/accounts/clan_life.h"
#include "servers/accounts/events.h"
#include "servers/accounts/goods.h"
#include "servers/accounts/mail.h"
#include "servers/accounts/messenger.h"
#include "servers/accounts/record.h"
#include "servers/base/allowance.h"
#include "servers/base/options.h"

namespace servers {

class Store;

// Beside SP and cash, which stand in the user's data.
struct Purse {
  int64_t supplyKeys = 0, supplyCoins = 0, silverCoins = 0, goldCoins = 0, eventCoins = 0;
  FIELDS(supplyKeys, supplyCoins, silverCoins, goldCoins, eventCoins)
};

// Letters that are still to come, one a day.
struct Package {
  int32_t left = 0;
  int64_t next = 0;  // the day of the next one
  FIELDS(left, next)
};

struct Films {  // seen for a reward
  int64_t day = 0;
  int32_t count = 0;  // on that day
  FIELDS(day, count)
};

// What is known of everybody, also of those who haven't come since the start.
struct Person {
  int32_t usn = 0;       // a secret between the player and the servers
  std::string name;      // what is typed to sign in
  std::string password;  // its hash; empty: any will do, and it is kept from then on
  std::string id;        // what the identity service calls the account, and the game servers too
  bool banned = false;

  // As the client gets it.
  UserDataInDbNotice user;
  CharacterDataInDbNotice characters;
  ClanInfoNotice clan;
  ClanLife clanLife;
  Record record;

  // What is kept, each part under its name.
  void Parts(auto&& part) {
    part("name", name);
    part("password", password);
    part("id", id);
    part("banned", banned);
    part("user", user);
    part("characters", characters);
    part("clan", clan);
    part("clanLife", clanLife);
    part("record", record);
  }

  bool IsTyped() const;  // somebody signs in with the name, and has or will have a password
  const XQ_CHARACTER* MainCharacter() const;
};

struct Account : Person {
  bool isWhole = true;  // else nothing of this has been read yet
  std::string email;
  int expectedOn = -1;    // the game server that it was sent to
  uint32_t exitTime = 0;  // given when it left one for another; 0: not since it has signed in

  // As the client gets it.
  WareDataInDbNotice wares;
  ItemDataInDbNotice items;
  ClientItemNotice webItems;
  EmblemCompleteListNotice emblems;
  TitleCompleteListNotice titles;
  uint8_t wareInUse = 0;
  std::string nameColour;  // "": plain

  float botLevel = .45f;  // how good bots are against him: better when he has won, worse when he has lost
  Purse purse;
  std::map<uint32_t, Package> packages;    // by the item that began them
  std::map<std::string, int64_t> rentals;  // when they end, by the item's code or the web item's number
  Mailbox mail;
  Messenger messenger;
  EventsOfAccount events;
  SupplyBox supplyBox;
  Films films;
  std::map<int32_t, std::vector<int32_t>> capsules;  // that are left of each prize, by the machine's number

  std::optional<MatchResult> unpaid;  // of the last match, until his client has told what it was worth

  // A subject adds its own member, a struct with FIELDS of numbers, texts, vectors, maps and other such structs, and
  // names it here.
  void Parts(auto&& part) {
    Person::Parts(part);
    part("email", email);
    part("wares", wares);
    part("items", items);
    part("webItems", webItems);
    part("emblems", emblems);
    part("titles", titles);
    part("wareInUse", wareInUse);
    part("nameColour", nameColour);
    part("rivals", botLevel);  // as files know it
    part("purse", purse);
    part("packages", packages);
    part("rentals", rentals);
    part("mail", mail);
    part("messenger", messenger);
    part("events", events);
    part("supplyBox", supplyBox);
    part("films", films);
    part("capsules", capsules);
    part("lastSerial", lastSerial);
  }

  const XQ_ITEM* FindItem(int64_t serial) const;
  const XQ_ITEM* FindItemOf(const std::string& code) const;
  XQ_ITEM* FindItem(int64_t serial) { return const_cast<XQ_ITEM*>(std::as_const(*this).FindItem(serial)); }
  XQ_ITEM& AddItem(const std::string& code);
  XQ_CHARACTER& AddCharacter(uint16_t force);
  int32_t NewSerial() { return ++lastSerial; }
  void SkipUsedSerials();

 private:
  int32_t lastSerial = 1000;
};

// All are known from the start, which takes little; what else somebody has is read when he or somebody else needs it.
class Accounts {
 public:
  Accounts(const Goods& goods, const Options& options, Store& store);

  // An unknown one is made on the spot.
  Account& ByName(std::string_view name);
  Account& ByTypedName(std::string_view name);  // no bot's, nor a phone's: those of that name are somebody else's
  Account& OfBot(std::string_view name);
  Account& ById(std::string_view id);  // of the identity service, or of the phone's or a social account
  // Whether who gives this name or id may come now. Of new ones only so many are made at a time, or somebody could fill
  // the disk with them.
  bool MayCome(std::string_view name, double now);
  std::string NameFrom(std::string_view typed);  // of the account that is meant
  Account* Find(int32_t usn);
  Account* FindNickname(std::string_view nickname);  // "ann" is Ann, unless somebody is called just so
  const std::vector<const Person*>& All() const { return people; }
  void Restart(Account& account);  // as if it were new

  // To change one of them. Whoever gets an account that he may change has touched it, and what was touched is kept.
  Account& Touch(const Person& person);
  bool AnyTouched() const { return !touched.empty(); }
  void Write();
  void HaveKept();

 private:
  Account* FindTyped(std::string_view name);
  Account& New(std::string name);  // with an id that nobody can guess
  Account& New(std::string name, std::string id);
  Account& Add(int32_t usn);
  void ReadWhole(Account& account);
  void AddReady();
  void AddFriends(Account& veteran);

  void NoteNames(Account& account);
  void NoteName(const std::string& name, Account& account);
  template <class Is>
  Account* FindCalled(std::string_view name, Is is);  // however it is written

  const Goods& goods;
  const Options& options;
  Store& store;
  std::deque<Account> all;  // references stay good
  std::vector<const Person*> people;
  std::unordered_map<int32_t, Account*> byNumber;
  std::unordered_multimap<std::string, Account*> called;  // who has or had this name, id or nickname, in small letters
  std::vector<Account*> touched;
  Allowance newcomers{1, 100};
};

// The account that somebody plays with, as a pointer that notes whether it may have been changed through it.
class HeldAccount {
 public:
  explicit HeldAccount(Accounts& accounts) : accounts(accounts) {}
  void operator=(Account* other) { account = other; }

  Account& operator*() { return accounts.Touch(*account); }
  Account* operator->() { return &accounts.Touch(*account); }
  const Account& operator*() const { return *account; }
  const Account* operator->() const { return account; }
  explicit operator bool() const { return account; }
  bool operator==(const Person* other) const { return account == other; }

 private:
  Accounts& accounts;
  Account* account = nullptr;
};

constexpr int32_t finishedTutorial = 8;  // its last stage
constexpr size_t longestAccountName = 100;
constexpr const char* nobodysPassword = "of nobody";  // no hash of any password
constexpr std::string_view noNickname = "$0";         // until the player has chosen one

}  // namespace servers
