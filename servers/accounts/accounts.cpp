#include "servers/accounts/accounts.h"

#include <algorithm>

#include "messages/find.h"
#include "messages/md5.h"
#include "servers/accounts/starter_items.h"
#include "servers/base/secrets.h"
#include "servers/base/store.h"

namespace servers {

namespace {

// Lower case, for comparisons.
std::string LowerCase(std::string_view name) {
  std::string plain(name);
  for (char& letter : plain) letter = char(std::tolower(uint8_t(letter)));
  return plain;
}

constexpr std::string_view preparedAccounts[] = {"veteran", "recruit", "newcomer", "banned"};

}  // namespace

// A phone's account has its id as its name.
bool Person::HasTypedName() const { return password != noPassword && id != name; }

const XQ_CHARACTER* Person::MainCharacter() const {
  return FindBy(characters.characters, &XQ_CHARACTER::ig_usn, user.fg_usn);
}
CharacterTotals Person::Totals() const {
  CharacterTotals totals;
  for (const XQ_CHARACTER& character : characters.characters) {
    totals.exp += character.exp;
    totals.win += character.win;
    totals.lose += character.lose;
    totals.kill += character.kill;
    totals.death += character.death;
  }
  return totals;
}

bool HasClan(const Person& person) { return person.clan.clan_in_grade > GradeInClan::GRADE_AWAITER; }

const XQ_ITEM* Account::FindItem(int64_t serial) const { return FindBy(items.items, &XQ_ITEM::iasn, serial); }

const XQ_ITEM* Account::FindItemOf(const std::string& code) const {
  return FindBy(items.items, &XQ_ITEM::itemcode, code);
}

XQ_ITEM& Account::AddItem(const std::string& code) {
  XQ_ITEM& item = items.items.emplace_back();
  item.iasn = NewSerial();
  item.itemcode = code;
  item.duration = fullDurability;
  item.timeleft = permanentDays;
  return item;
}

XQ_CHARACTER& Account::AddCharacter(uint16_t force) {
  XQ_CHARACTER& character = characters.characters.emplace_back();
  character.ig_usn = NewSerial();
  character.army = force;
  if (user.fg_usn == 0) user.fg_usn = character.ig_usn;
  return character;
}

void Account::SkipUsedSerials() {
  for (const XQ_ITEM& item : items.items) lastSerial = std::max(lastSerial, item.iasn);
  for (const XQ_CHARACTER& character : characters.characters) lastSerial = std::max(lastSerial, character.ig_usn);
}

Accounts::Accounts(const Goods& goods, const Options& options, Store& store)
    : goods(goods), options(options), store(store) {
  store.ReadEach<Person>([this](int32_t usn) -> Person& {
    Account& account = Add(usn);
    account.isLoaded = false;
    return account;
  });
  for (Account& account : all) {
    IndexNames(account);
    IndexClans(account);
  }
  for (const int32_t usn : store.Damaged()) Find(usn);  // now, while the copy still has the lost parts
  AddPreparedAccounts();
}

void Accounts::AddPreparedAccounts() {
  const bool isFirst = all.empty();
  for (const std::string_view name : preparedAccounts) {
    if (FindTyped(name)) continue;
    Account& account = New(std::string(name));
    account.password = HashPassword(Md5Text("play"), options.passwordCost);
    if (account.name == "veteran") GiveEverything(account, goods);
    if (account.name == "recruit") {
      account.user.nick = "Recruit";
      account.user.salary = 50000;
      account.user.cash = 5000;
    }
    account.banned = account.name == "banned";
    if (account.name != "newcomer") account.user.tutorialStage = finishedTutorial;
  }
  if (isFirst) AddFriends(ByName("veteran"));
}

// Makes friends with some bots, and adds a request from another one.
void Accounts::AddFriends(Account& veteran) {
  for (const char* name : {"Somsak", "Dalisay", "Suda", "Mali"}) {
    Account& other = ByBotName(name);
    if (other.user.nick == "Mali") {
      veteran.messenger.requests = {other.usn};
    } else {
      veteran.messenger.friends.push_back(other.usn);
      other.messenger.friends = {veteran.usn};
    }
  }
}

// --- look-up

void Accounts::IndexNames(Account& account) {
  for (const std::string* name : {&account.name, &account.id}) IndexName(LowerCase(*name), account);
  if (account.user.nick != noNickname) IndexName(LowerCase(account.user.nick), account);  // shared by many accounts
}
void Accounts::IndexName(const std::string& name, Account& account) {
  const auto [begin, end] = byName.equal_range(name);
  if (std::none_of(begin, end, [&](const auto& one) { return one.second == &account; })) byName.emplace(name, &account);
}

template <class Is>
Account* Accounts::FindByName(std::string_view name, Is is) {
  for (Account* account : touched) IndexNames(*account);  // their names may have changed
  const auto [begin, end] = byName.equal_range(LowerCase(name));
  const auto found = std::find_if(begin, end, [&](const auto& one) { return is(std::as_const(*one.second)); });
  return found == end ? nullptr : &Touch(*found->second);
}

Account& Accounts::ByName(std::string_view name) {
  if (Account* typed = FindTyped(name)) return *typed;
  Account* other = FindByName(name, [&](const Account& account) { return account.name == name; });
  return other ? *other : New(std::string(name));
}

Account* Accounts::FindTyped(std::string_view name) {
  return FindByName(name, [&](const Account& account) { return account.name == name && account.HasTypedName(); });
}

Account& Accounts::ByTypedName(std::string_view name) {
  Account* found = FindTyped(name);
  return found ? *found : New(std::string(name));
}

Account& Accounts::ByBotName(std::string_view name) {
  const auto isMatch = [&](const Account& one) { return one.name == name && !one.HasTypedName() && one.id != name; };
  if (Account* found = FindByName(name, isMatch)) return *found;
  const bool isTaken = FindNickname(name);
  Account& account = New(std::string(name));
  account.password = noPassword;
  account.user.nick = std::string(name) + (isTaken ? "Bot" : "");
  return account;
}

Account& Accounts::ById(std::string_view id) {
  if (Account* found = FindByName(id, [&](const Account& account) { return account.id == id; })) return *found;
  Account& account = New(std::string(id), std::string(id));
  account.password = noPassword;
  return account;
}

bool Accounts::MaySignIn(std::string_view name, uint32_t address, double now) {
  const auto isMatch = [&](const Account& account) { return account.id == name || account.name == name; };
  return FindByName(name, isMatch) || newAccounts.Spend(address, now);
}

bool Accounts::IsOpenTo(const Person& account, bool isLocal) const {
  const bool isPrepared = account.HasTypedName() && Contains(preparedAccounts, account.name);
  return isLocal || options.lendAccounts || !isPrepared;
}

Account* Accounts::Find(int32_t usn) {
  const auto found = byNumber.find(usn);
  return found == byNumber.end() ? nullptr : &Touch(*found->second);
}

// Phones capitalise the first letter and append a space; that shouldn't create a new account.
std::string Accounts::ResolveTypedName(std::string_view typed) {
  const size_t from = std::min(typed.find_first_not_of(' '), typed.size());
  const std::string name(typed.substr(from, typed.find_last_not_of(' ') + 1 - from));
  if (FindTyped(name)) return name;
  const auto isSimilar = [&](const Account& account) {
    return LowerCase(account.name) == LowerCase(name) && account.HasTypedName();
  };
  const Account* similar = FindByName(name, isSimilar);
  return similar ? similar->name : name;
}

Account* Accounts::FindNickname(std::string_view nickname) {
  if (nickname == noNickname) return nullptr;
  const auto isSimilar = [&](const Account& account) { return LowerCase(account.user.nick) == LowerCase(nickname); };
  Account* found = FindByName(nickname, [&](const Account& account) { return account.user.nick == nickname; });
  return found ? found : FindByName(nickname, isSimilar);
}

void Accounts::IndexClans(const Account& account) {
  const auto add = [&](People& to) {
    if (!Contains(to, &account)) to.push_back(&account);
  };
  if (HasClan(account)) add(members[account.clan.clan_name]);
  for (const ClanRequest& request : account.clanData.requests) add(applicants[request.clan]);
}

People Accounts::MembersOf(const std::string& clan) {
  for (const Account* account : touched) IndexClans(*account);  // their clans may have changed
  People& found = members[clan];
  std::erase_if(found, [&](const Person* one) { return !HasClan(*one) || one->clan.clan_name != clan; });
  return found;
}

People Accounts::ApplicantsOf(const std::string& clan) {
  for (const Account* account : touched) IndexClans(*account);
  People& found = applicants[clan];
  std::erase_if(found, [&](const Person* one) { return !FindBy(one->clanData.requests, &ClanRequest::clan, clan); });
  return found;
}

// --- changes

void Accounts::Reset(Account& account) {
  Account fresh;
  fresh.usn = account.usn;
  fresh.name = account.name;
  fresh.id = account.id;
  fresh.password = account.password;
  GiveStarterItems(fresh, goods, options);
  account = std::move(fresh);
}

Account& Accounts::Touch(const Person& person) {
  Account& account = const_cast<Account&>(static_cast<const Account&>(person));
  if (!account.isLoaded) Load(account);
  if (std::find(touched.begin(), touched.end(), &account) == touched.end()) touched.push_back(&account);
  return account;
}

void Accounts::Load(Account& account) {
  Account loaded;
  loaded.usn = account.usn;
  GiveStarterItems(loaded, goods, options);  // defaults for parts that a damaged file has lost
  store.Read(loaded.usn, loaded);
  loaded.SkipUsedSerials();
  account = std::move(loaded);
}

void Accounts::Write() {
  for (Account* account : touched) store.Write(account->usn, *account);
}

void Accounts::OnStored() {
  for (Account* account : touched) {
    IndexNames(*account);
    IndexClans(*account);
  }
  touched.clear();
}

Account& Accounts::Add(int32_t usn) {
  Account& account = all.emplace_back();
  account.usn = usn;
  people.push_back(&account);
  byNumber[usn] = &account;
  return account;
}

Account& Accounts::New(std::string name) {
  return New(std::move(name), std::to_string(RandomNumber()) + std::to_string(RandomNumber()));
}
Account& Accounts::New(std::string name, std::string id) {
  int32_t usn = RandomNumber();
  while (byNumber.contains(usn)) usn = RandomNumber();
  Account& account = Touch(Add(usn));
  account.name = std::move(name);
  account.id = std::move(id);
  GiveStarterItems(account, goods, options);
  if (const auto& clans = options.clans; !clans.empty()) {
    const std::string& clan = clans[all.size() % clans.size()];
    account.clan = {clan, clan, GradeInClan::GRADE_REGULAR};
  }
  return account;
}

}  // namespace servers
