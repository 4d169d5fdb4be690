#include "servers/shop/transactions.h"

#include <algorithm>
#include <limits>

#include "messages/find.h"
#include "messages/lobby.h"
#include "messages/offers.h"

namespace servers {

namespace {

constexpr int64_t maxMoney = 1000000000;
constexpr size_t standardSets = 2, maxSets = 4;

// Currencies other than SP and cash, and their place in an account.
struct Coin {
  Gift::Kind gift;
  Currency currency;
  int64_t Purse::*place;
};
constexpr auto coins = std::to_array<Coin>({{Gift::SupplyKey, Currency::SupplyKey, &Purse::supplyKeys},
                                            {Gift::SupplyCoin, Currency::SupplyCoin, &Purse::supplyCoins},
                                            {Gift::SilverCoin, Currency::SilverCoin, &Purse::silverCoins},
                                            {Gift::GoldCoin, Currency::GoldCoin, &Purse::goldCoins},
                                            {Gift::EventCoin, Currency::EventCoin, &Purse::eventCoins}});

Currency CurrencyOf(Gift::Kind kind) {
  if (const Coin* coin = FindBy(coins, &Coin::gift, kind)) return coin->currency;
  return kind == Gift::Cash ? Currency::Cash : Currency::Sp;
}

void SetMoney(Account& account, Currency currency, int64_t money) {
  money = std::clamp<int64_t>(money, 0, maxMoney);
  if (currency == Currency::Sp) account.user.salary = int32_t(money);
  if (currency == Currency::Cash) account.user.cash = int32_t(money);
  if (const Coin* coin = FindBy(coins, &Coin::currency, currency)) account.purse.*coin->place = money;
}

uint32_t DaysUntil(int64_t end, const Clock& clock) {
  return uint32_t(std::clamp<int64_t>((end - clock.Now() + secondsPerDay - 1) / secondsPerDay, 0, permanentDays - 1));
}

// Returns the days that are left after renting.
uint32_t Rent(Shared& shared, Account& account, const std::string& code, uint32_t days, bool isOwned) {
  const auto rented = account.rentals.find(code);
  if (days >= permanentDays || (isOwned && rented == account.rentals.end())) {
    account.rentals.erase(code);
    return permanentDays;
  }
  int64_t& end = account.rentals[code];
  end = std::max(end, shared.clock.Now()) + days * secondsPerDay;
  return DaysUntil(end, shared.clock);
}

void GiveItem(Shared& shared, Account& account, Given& given) {
  const XQ_ITEM* owned = account.FindItemOf(given.gift.code);
  given.timeleft = Rent(shared, account, given.gift.code, given.gift.days, owned);
  XQ_ITEM& item = owned ? *account.FindItem(owned->iasn) : account.AddItem(given.gift.code);
  item.duration = fullDurability;
  item.timeleft = uint16_t(given.timeleft);
  given.serial = item.iasn;
}

void GiveCharacter(Account& account, Given& given) {
  const auto force = uint16_t(given.gift.id);
  const XQ_CHARACTER* owned = FindBy(account.characters.characters, &XQ_CHARACTER::army, force);
  given.serial = owned ? owned->ig_usn : account.AddCharacter(force).ig_usn;
  given.timeleft = permanentDays;
}

void GiveWebItem(Shared& shared, Account& account, Given& given) {
  auto& items = account.webItems.items;
  XQ_WEBITEM_DATA* owned = FindBy(items, &XQ_WEBITEM_DATA::item_code, given.gift.id);
  given.timeleft = Rent(shared, account, std::to_string(given.gift.id), given.gift.days, owned);
  if (!owned) owned = &items.emplace_back(XQ_WEBITEM_DATA{given.gift.id, 0, 0});
  owned->item_timeleft = given.timeleft;
  const int count = given.timeleft < permanentDays ? 1 : owned->item_count + given.gift.count;
  owned->item_count = uint8_t(std::min<int>(count, std::numeric_limits<uint8_t>::max()));

  auto& sets = account.wares.wares;
  if (given.gift.id != WebItem::ExtraWeaponSets) return;
  for (int32_t& set : given.sets) {
    if (sets.size() >= maxSets) break;
    set = account.NewSerial();
    sets.push_back({set, {}});
  }
}

// Weapons in the removed sets can be sold again or put into other sets.
void RemoveExtraSets(Account& account) {
  auto& sets = account.wares.wares;
  if (sets.size() > standardSets) sets.resize(standardSets);
  if (account.wareInUse >= standardSets) account.wareInUse = 0;
}
void UnequipMissingItems(Account& account) {
  const auto clearMissing = [&](auto& serials) {
    for (auto& serial : serials)
      if (!account.FindItem(int32_t(serial))) serial = 0;
  };
  for (XQ_WARE& set : account.wares.wares) clearMissing(set.iware);
  for (XQ_CHARACTER& character : account.characters.characters) clearMissing(character.equip_status);
}

// Gives the client a name for the letter's contents.
int32_t ItemIn(const Letter& letter, const Goods& goods) {
  if (letter.gifts.empty()) return 0;
  const Gift& gift = letter.gifts[0];
  if (gift.kind == Gift::SupplyKey) return WebItem::SupplyKey;
  if (gift.kind == Gift::WebItem) return int32_t(gift.id);
  if (const WeaponRow* weapon = goods.FindWeapon(gift.code)) return weapon->id;
  for (const auto& [id, offer] : goods.offers)
    if (offer.gift.kind == gift.kind && offer.gift.code == gift.code && offer.gift.count == gift.count) return id;
  return 0;
}

}  // namespace

Given Give(Shared& shared, Account& account, const Gift& gift) {
  Given given{gift};
  switch (gift.kind) {
    case Gift::Item:
      GiveItem(shared, account, given);
      break;
    case Gift::Character:
      GiveCharacter(account, given);
      break;
    case Gift::WebItem:
      GiveWebItem(shared, account, given);
      break;
    default: {
      const Currency currency = CurrencyOf(gift.kind);
      SetMoney(account, currency, Has(account, currency) + gift.count);
    }
  }
  return given;
}

Given Give(Player& player, const Gift& gift) {
  const Given given = Give(player.shared, *player.account, gift);
  if (given.sets[0] != 0) player.Send(BuyWareSerialNotice{given.sets});
  return given;
}

bool HasEnough(const Account& account, const Gift& gift) {
  if (gift.kind == Gift::Character)
    return FindBy(account.characters.characters, &XQ_CHARACTER::army, uint16_t(gift.id));
  if (gift.kind == Gift::Item) {
    const XQ_ITEM* item = account.FindItemOf(gift.code);
    return item && item->timeleft >= permanentDays;
  }
  const XQ_WEBITEM_DATA* item =
      gift.kind == Gift::WebItem ? FindBy(account.webItems.items, &XQ_WEBITEM_DATA::item_code, gift.id) : nullptr;
  if (!item || item->item_timeleft < permanentDays) return false;
  return gift.days < permanentDays || item->item_count + gift.count > std::numeric_limits<uint8_t>::max();
}

Given GivePrize(Player& player, const Gift& gift) {
  constexpr int32_t perDay = 100, forPermanent = 5000;  // SP
  const bool isOwned = HasEnough(*player.account, gift);
  const Given given = Give(player, gift);
  if (!isOwned) return given;
  const int32_t added = gift.days < permanentDays ? int32_t(gift.days) * perDay : forPermanent;
  Give(player, {.kind = Gift::Sp, .count = added});
  player.Send(GetSalaryNotice{player.account->user.salary});
  player.Send(IncreaseMoneyNotice{added});
  return given;
}

void TellGift(Player& player, const Given& given) {
  const auto days = int32_t(given.timeleft);
  switch (given.gift.kind) {
    case Gift::Item:
      player.Send(RewardItemNotice{RewardItemNotice::Weapon{days, given.gift.code, given.serial}});
      break;
    case Gift::Character:
      player.Send(player.account->characters);
      break;
    case Gift::WebItem:  // one notice per piece
      for (int i = 0; i < given.gift.count; ++i)
        player.Send(RewardItemNotice{RewardItemNotice::WebItem{days, given.gift.id}});
      break;
    case Gift::SupplyKey:
      player.Send(RewardItemNotice{RewardItemNotice::SupplyKeys{given.gift.count}});
      break;
    case Gift::EventCoin:
      player.Send(PlatformEventCoinRewardAck{given.gift.count, int32_t(Has(*player.account, Currency::EventCoin))});
      break;
    default:
      break;
  }
}

int64_t Has(const Account& account, Currency currency) {
  if (currency == Currency::Sp) return account.user.salary;
  if (currency == Currency::Cash) return account.user.cash;
  const Coin* coin = FindBy(coins, &Coin::currency, currency);
  return coin ? account.purse.*coin->place : 0;
}

bool Pay(Account& account, Currency currency, int64_t price) {
  if (price < 0 || currency == Currency::RealMoney || Has(account, currency) < price) return false;
  SetMoney(account, currency, Has(account, currency) - price);
  return true;
}

void TellMoney(Player& player) {
  player.Send(GetSalaryNotice{player.account->user.salary});
  player.Send(CheckBalanceAck{player.account->user.cash});
}

void Post(Shared& shared, Account& account, Letter letter) {
  letter.number = ++account.mail.last;
  letter.sent = shared.clock.Now();
  letter.ends = letter.sent + letter.days * secondsPerDay;
  if (letter.item == 0) letter.item = ItemIn(letter, shared.goods);
  account.mail.letters.push_back(std::move(letter));
}

bool HasWebItem(const Shared& shared, const Account& account, uint32_t id) {
  if (!FindBy(account.webItems.items, &XQ_WEBITEM_DATA::item_code, id)) return false;
  const auto rented = account.rentals.find(std::to_string(id));
  return rented == account.rentals.end() || rented->second > shared.clock.Now();
}

void AllowExchange(const Shared& shared, Account& account, const std::string& code) {
  for (const Offer& offer : shared.goods.eventOffers)
    if (code == (offer.gift.kind == Gift::WebItem ? std::to_string(offer.gift.id) : offer.gift.code))
      std::erase(account.events.season.exchanged, offer.id);
}

void RemoveExpiredWebItems(Player& player) {
  Account& account = *player.account;
  ExpirationOfTermItemCodeNotice ended;
  for (const XQ_WEBITEM_DATA& item : account.webItems.items)
    if (!HasWebItem(player.shared, account, item.item_code)) ended.codes.push_back(item.item_code);
  for (const uint32_t code : ended.codes) {
    AllowExchange(player.shared, account, std::to_string(code));
    account.rentals.erase(std::to_string(code));
    std::erase_if(account.webItems.items, [=](const XQ_WEBITEM_DATA& item) { return item.item_code == code; });
  }
  if (!HasWebItem(player.shared, account, WebItem::ExtraWeaponSets)) RemoveExtraSets(account);
  if (!ended.codes.empty()) player.Send(ended);
}

void RemoveExpiredRentals(const Shared& shared, Account& account) {
  for (auto next = account.rentals.begin(); next != account.rentals.end();) {
    const auto [code, end] = *next;
    const uint32_t days = DaysUntil(end, shared.clock);
    for (XQ_ITEM& item : account.items.items)
      if (item.itemcode == code) item.timeleft = uint16_t(days);
    for (XQ_WEBITEM_DATA& item : account.webItems.items)
      if (std::to_string(item.item_code) == code) item.item_timeleft = days;
    if (days == 0) AllowExchange(shared, account, code);
    next = days > 0 ? std::next(next) : account.rentals.erase(next);
  }
  std::erase_if(account.items.items, [](const XQ_ITEM& item) { return item.timeleft == 0; });
  std::erase_if(account.webItems.items, [](const XQ_WEBITEM_DATA& item) { return item.item_timeleft == 0; });
  UnequipMissingItems(account);
}

}  // namespace servers
