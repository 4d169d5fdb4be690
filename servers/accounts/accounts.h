// The players' accounts.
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
#include "servers/accounts/clan_data.h"
#include "servers/accounts/events.h"
#include "servers/accounts/goods.h"
#include "servers/accounts/mail.h"
#include "servers/accounts/messenger.h"
#include "servers/accounts/record.h"
#include "servers/base/allowance.h"
#include "servers/base/options.h"

namespace servers {

class Store;

// Currencies other than SP and cash, which are in the account's `user`.
struct Purse {
  int64_t supplyKeys = 0, supplyCoins = 0, silverCoins = 0, goldCoins = 0, eventCoins = 0;
  FIELDS(supplyKeys, supplyCoins, silverCoins, goldCoins, eventCoins)
};

// The rest of a package that sends one letter a day.
struct Package {
  int32_t left = 0;
  int64_t next = 0;  // day of the next letter
  FIELDS(left, next)
};

struct AdRewards {  // rewarded adverts
  int64_t day = 0;
  int32_t count = 0;  // on that day
  FIELDS(day, count)
};

// Match statistics of all characters of an account together.
struct CharacterTotals {
  int64_t exp = 0;
  int32_t win = 0, lose = 0, kill = 0, death = 0;
};

// The part of an account that is always loaded, because rankings, clans and searches need it.
struct Person {
  int32_t usn = 0;       // random; known only to the player and the servers
  std::string name;      // as typed to sign in
  std::string password;  // hashed; empty = the next sign-in sets it
  std::string id;        // as the identity service and the game servers know the account
  bool banned = false;

  // As sent to the client.
  UserDataInDbNotice user;
  CharacterDataInDbNotice characters;
  ClanInfoNotice clan;
  ClanData clanData;
  Record record;

  // The stored parts by name.
  void Parts(auto&& part) {
    part("name", name);
    part("password", password);
    part("id", id);
    part("banned", banned);
    part("user", user);
    part("characters", characters);
    part("clan", clan);
    part("clanLife", clanData);
    part("record", record);
  }

  bool HasTypedName() const;  // signs in with a typed name and a password, unlike bots and phones' accounts
  const XQ_CHARACTER* MainCharacter() const;
  CharacterTotals Totals() const;
};

bool HasClan(const Person& person);  // false for applicants
using People = std::vector<const Person*>;

struct Account : Person {
  bool isLoaded = true;  // false = only Person is loaded
  std::string email;
  int expectedServer = -1;  // the game server that the player was sent to; -1 = none
  int expectedDevices = 0;  // those on their way to it
  uint32_t exitTime = 0;    // given when leaving a game server, and checked when coming back; 0 = none since signing in

  // Expiry times of the identity service's tokens, by the tokens' hashes.
  std::map<std::string, int64_t> tokens;

  // As sent to the client.
  WareDataInDbNotice wares;
  ItemDataInDbNotice items;
  ClientItemNotice webItems;
  EmblemCompleteListNotice emblems;
  TitleCompleteListNotice titles;
  uint8_t wareInUse = 0;
  std::string nameColour;  // empty = default

  float botLevel = .45f;  // skill of the bots in this player's matches: rises with wins, falls with losses
  Purse purse;
  std::map<uint32_t, Package> packages;    // by the item that started them
  std::map<std::string, int64_t> rentals;  // expiry times, by the item's code or the web item's number
  Mailbox mail;
  Messenger messenger;
  EventsOfAccount events;
  SupplyBox supplyBox;
  AdRewards adRewards;
  std::map<int32_t, std::vector<int32_t>> capsules;  // remaining capsules of each prize, by machine number

  std::optional<MatchResult> unclaimedResult;  // the last match, until the client reports its reward

  // New features add a member, a struct with FIELDS of numbers, strings, vectors, maps and similar structs, and list it
  // here.
  void Parts(auto&& part) {
    Person::Parts(part);
    part("email", email);
    part("tokens", tokens);
    part("wares", wares);
    part("items", items);
    part("webItems", webItems);
    part("emblems", emblems);
    part("titles", titles);
    part("wareInUse", wareInUse);
    part("nameColour", nameColour);
    part("rivals", botLevel);  // the name in stored files
    part("purse", purse);
    part("packages", packages);
    part("rentals", rentals);
    part("mail", mail);
    part("messenger", messenger);
    part("events", events);
    part("supplyBox", supplyBox);
    part("films", adRewards);
    part("capsules", capsules);
    part("lastSerial", lastSerial);
  }

  void SendTo(int gameServer) {
    if (std::exchange(expectedServer, gameServer) != gameServer) expectedDevices = 0;
    ++expectedDevices;
  }
  bool IsExpected(int gameServer) const { return expectedServer == gameServer && expectedDevices > 0; }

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

// Every account's Person is loaded at the start; the rest is read on first use.
class Accounts {
 public:
  Accounts(const Goods& goods, const Options& options, Store& store);

  // Creates an unknown one.
  Account& ByName(std::string_view name);
  Account& ByTypedName(std::string_view name);  // ignores bots' and phones' accounts of the same name
  Account* FindTyped(std::string_view name);    // the same, but null for an unknown one
  Account& ByBotName(std::string_view name);
  Account& ById(std::string_view id);  // an id of the identity service, a phone's account or a social account
  // Whether this name or id may sign in. Each address can create only some new accounts, so that nobody can fill the
  // disk with them.
  bool MaySignIn(std::string_view name, uint32_t address, double now);
  // Whether this account can be used from there. Everybody knows the passwords of the prepared accounts.
  bool IsOpenTo(const Person& account, bool isLocal) const;
  std::string ResolveTypedName(std::string_view typed);  // ignores case and surrounding spaces
  Account* Find(int32_t usn);
  Account* FindNickname(std::string_view nickname);  // prefers an exact match, otherwise ignores case
  const People& All() const { return people; }
  People MembersOf(const std::string& clan);
  People ApplicantsOf(const std::string& clan);
  void Reset(Account& account);  // resets it to a new account

  // Loads an account in order to change it. Touched accounts are compared with the store and written if they differ.
  Account& Touch(const Person& person);
  bool AnyTouched() const { return !touched.empty(); }
  void Write();
  void OnStored();

 private:
  Account& New(std::string name);  // with a random id
  Account& New(std::string name, std::string id);
  Account& Add(int32_t usn);
  void Load(Account& account);
  void AddPreparedAccounts();
  void AddFriends(Account& veteran);

  void IndexClans(const Account& account);
  void IndexNames(Account& account);
  void IndexName(const std::string& name, Account& account);
  template <class Is>
  Account* FindByName(std::string_view name, Is is);  // ignores case

  const Goods& goods;
  const Options& options;
  Store& store;
  std::deque<Account> all;  // a deque keeps references valid
  People people;
  std::unordered_map<int32_t, Account*> byNumber;
  // By all current and former names, ids and nicknames, in lower case.
  std::unordered_multimap<std::string, Account*> byName;
  std::unordered_map<std::string, People> members, applicants;  // by clan, may include former ones
  std::vector<Account*> touched;
  AllowancePerAddress newAccounts{.1, 100};
};

// A player's account. Access through a non-const TrackedAccount touches it (see Accounts::Touch).
class TrackedAccount {
 public:
  explicit TrackedAccount(Accounts& accounts) : accounts(accounts) {}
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

constexpr int32_t finishedTutorial = 8;  // the last stage
constexpr size_t maxAccountNameSize = 100;
constexpr const char* noPassword = "of nobody";  // matches no password
constexpr std::string_view noNickname = "$0";    // until the player has chosen a nickname

constexpr bool IsCountry(int32_t code) { return code >= 0 && code <= 6; }  // 0 = none

}  // namespace servers
