// Equipment, and what else players do with their items.
#include "messages/inventory.h"

#include <algorithm>

#include "messages/account.h"
#include "messages/find.h"
#include "messages/rooms.h"
#include "messages/shop.h"
#include "messages/sign_in.h"
#include "servers/base/random.h"
#include "servers/people/friends.h"
#include "servers/rooms/rooms.h"
#include "servers/shop/packages.h"
#include "servers/shop/transactions.h"

namespace servers {

namespace {

// --- equipment

const WeaponRow* FindWeapon(const Player& player, int32_t serial) {
  const XQ_ITEM* item = player.account->FindItem(serial);
  return item ? player.shared.goods.FindWeapon(item->itemcode) : nullptr;
}

void SaveWares(Player& player, const SaveWareDataInDbReq& request) {
  constexpr size_t maxSets = 4;
  if (request.wares.size() > maxSets) return player.Complain("has too many weapon sets");
  for (const XQ_WARE& ware : request.wares) {
    for (const XQ_WARE::Slot place : XQ_WARE::displayOrder) {
      const int32_t serial = ware.iware[place];
      const WeaponRow* weapon = FindWeapon(player, serial);
      if (serial != 0 && !(weapon && weapon->place == place))
        return player.Complain("equips the invalid item " + std::to_string(serial));
    }
  }
  // New sets get their serials here; the client doesn't know them.
  std::vector<XQ_WARE>& wares = player.account->wares.wares;
  if (HasWebItem(player.shared, *player.account, WebItem::ExtraWeaponSets))
    while (wares.size() < request.wares.size()) wares.push_back({player.account->NewSerial(), {}});
  for (size_t i = 0; i < std::min(wares.size(), request.wares.size()); ++i) wares[i].iware = request.wares[i].iware;
}

void ChangeWare(Player& player, const ChangeWareTypeReq& request) {
  if (request.weaponType >= player.account->wares.wares.size())
    return player.Complain("selects a weapon set that it lacks");
  player.account->wareInUse = request.weaponType;
}

void SaveWornItems(Player& player, const SaveCharacterDataInDbReq& request) {
  for (const WornItems& worn : request.characters) {
    auto& characters = player.account->characters.characters;
    XQ_CHARACTER* character = FindBy(characters, &XQ_CHARACTER::ig_usn, worn.ig_usn);
    const bool owned = std::all_of(worn.equip_status.begin(), worn.equip_status.end(), [&](int64_t serial) {
      const XQ_ITEM* item = player.account->FindItem(int32_t(serial));
      return serial == 0 || (item && player.shared.goods.FindCostume(item->itemcode));
    });
    if (!character || !owned) return player.Complain("wears items that it doesn't own");
    character->equip_status = worn.equip_status;
  }
}

void SaveMainCharacter(Player& player, const SaveBasicCharacterInDbReq& request) {
  Account& account = *player.account;
  const XQ_CHARACTER* chosen = FindBy(account.characters.characters, &XQ_CHARACTER::ig_usn, request.fg_usn);
  if (!chosen) return player.Complain("selects a character that it doesn't own");
  account.user.fg_usn = request.fg_usn;
  if (!player.room) return;
  uint16_t& known = player.room->Find(player.id)->force_define_id;
  if (std::exchange(known, chosen->army) != chosen->army)
    player.server.TellRoom(*player.room, player.room->state);  // their seats show the characters
}

// --- repairing, selling and dismantling

RepairItemAck::Result Repair(Player& player, int32_t serial, Currency currency, int32_t (*price)(int32_t)) {
  XQ_ITEM* item = player.account->FindItem(serial);
  if (!item || !FindWeapon(player, serial)) {
    player.Complain("repairs weapon " + std::to_string(serial) + ", which it doesn't own");
    return RepairItemAck::Failed;
  }
  if (player.SimulatesRefusal()) return RepairItemAck::NotNow;
  if (item->duration >= fullDurability) return RepairItemAck::IsWhole;
  if (!Pay(*player.account, currency, price(item->duration))) return RepairItemAck::Failed;
  item->duration = fullDurability;
  TellMoney(player);
  return RepairItemAck::Repaired;
}
void RepairOne(Player& player, const RepairItemReq& request) {
  player.Send(RepairItemAck{Repair(player, request.serial, Currency::Sp, RepairPrice), request.serial});
}
void RepairOneOfAll(Player& player, const PlatformTotalRepairReq& request) {
  player.Send(RepairItemAck{Repair(player, request.serial, Currency::Cash, TotalRepairPrice), request.serial});
}

// Weapons in a set can't be removed, nor can the last usable main weapon.
bool IsRemovable(const Player& player, const XQ_ITEM& weapon) {
  const std::vector<XQ_WARE>& wares = player.account->wares.wares;
  return FindWeapon(player, weapon.iasn) && !IsLastMain(player.shared, *player.account, weapon) &&
         std::none_of(wares.begin(), wares.end(), [&](const XQ_WARE& ware) {
           return std::count(ware.iware.begin(), ware.iware.end(), weapon.iasn) > 0;
         });
}
void RemoveItem(Player& player, int32_t serial) {
  Account& account = *player.account;
  const std::string code = account.FindItem(serial)->itemcode;
  account.rentals.erase(code);
  std::erase_if(account.items.items, [&](const XQ_ITEM& item) { return item.iasn == serial; });
  AllowExchange(player.shared, account, code);
}

void Sell(Player& player, const SellItemReq& request) {
  const XQ_ITEM* item = player.account->FindItem(request.serial);
  const int32_t price = item ? player.shared.goods.ResalePrice(item->itemcode) : 0;
  if (!item) player.Complain("sells an item that it doesn't own");
  const bool may = item && price > 0 && item->timeleft >= permanentDays && IsRemovable(player, *item);
  if (!may || player.SimulatesRefusal()) return player.Send(SellItemAck{SellItemAck::Refused});
  RemoveItem(player, request.serial);
  Give(player, {.kind = Gift::Sp, .count = price});
  TellMoney(player);
  player.Send(SellItemAck{SellItemAck::Sold});
}

void Dismantle(Player& player, const RecycleWeaponReq& request) {
  const XQ_ITEM* item = player.account->FindItem(request.serial);
  if (!item) player.Complain("dismantles an item that it doesn't own");
  if (!item || !IsRemovable(player, *item) || player.SimulatesRefusal())
    return player.Send(RecycleWeaponAck{RecycleWeaponAck::Refused});
  UserDataInDbNotice& user = player.account->user;
  user.core_coin += CoreParts(item->timeleft);
  user.normal_coin += NormalParts(item->timeleft);
  RemoveItem(player, request.serial);
  player.Send(RecycleWeaponAck{});
  player.Send(RecycleCoinNotice{user.core_coin, user.normal_coin});
}

// --- items that change the account

bool Rename(Player& player, const std::string& nickname) {
  if (!IsValidNickname(player, nickname)) return false;
  Rename(player.shared, *player.account, nickname);  // also notifies friends
  if (player.room) {
    player.room->Find(player.id)->nickname = nickname;
    player.server.TellRoom(*player.room, PlatformChangeNicknameNotice{player.id, nickname});
  }
  AnnouncePlayer(player);
  return true;
}
bool RecolourName(Player& player, const std::string& colour) {
  const bool isNumber = !colour.empty() && colour.size() < 3 && colour.find_first_not_of("0123456789") == colour.npos;
  if (!isNumber) return false;
  player.account->nameColour = colour;
  if (!player.room) return true;
  player.room->Find(player.id)->color_nickname = colour;
  player.server.TellRoom(*player.room, PlatformChangeNicknameColorNotice{player.id, colour});
  return true;
}

// A gun that the player doesn't own, for some days. A pearl box has a rare weapon, with some luck permanently.
std::optional<Gift> RandomGift(const Player& player, bool isPearl) {
  constexpr uint32_t days = 3, daysOfPearl = 7;
  constexpr int luck = 50;
  std::vector<Gift> all;
  for (const auto& [id, offer] : player.shared.goods.offers) {
    const WeaponRow* weapon = offer.gift.kind == Gift::Item ? player.shared.goods.FindWeapon(offer.gift.code) : nullptr;
    const XQ_ITEM* owned = player.account->FindItemOf(offer.gift.code);
    const bool fits = isPearl ? offer.currency == Currency::Cash && offer.price == 0
                              : offer.isSold && offer.currency == Currency::Sp && weapon && weapon->IsGun();
    if (weapon && fits && !(owned && owned->timeleft >= permanentDays)) all.push_back(offer.gift);
  }
  if (all.empty()) return {};
  Gift gift = all[RandomBelow(all.size())];
  gift.days = !isPearl ? days : RandomBelow(luck) == 0 ? permanentDays : daysOfPearl;
  return gift;
}
// Sends the client what was in the box.
bool OpenBox(Player& player, bool isPearl) {
  const auto gift = RandomGift(player, isPearl);
  if (!gift) return false;
  const Given given = Give(player, *gift);
  player.Send(BuyArmsAck{.result = Purchase::Done,
                         .item = {.serial = given.serial, .timeleft = uint16_t(given.timeleft), .code = gift->code}});
  return true;
}

enum class Answer { Refused, Done, Given };  // Given: the reply has been sent already

Answer Apply(Player& player, const SetItemAttributeReq& request) {
  const auto done = [](bool good) { return good ? Answer::Done : Answer::Refused; };
  const auto give = [&](Gift gift) {
    Give(player, gift);
    TellMoney(player);
    return Answer::Done;
  };
  switch (request.item) {
    case WebItem::NameChange:
      return done(Rename(player, request.value));
    case WebItem::NameColour:
      return done(RecolourName(player, request.value));
    case WebItem::CashCoupon:
      return give({.kind = Gift::Cash, .count = 500});
    case WebItem::SpCoupon:
      return give({.kind = Gift::Sp, .count = 1000});
    case WebItem::SupplyKey:
      return give({.kind = Gift::SupplyKey, .count = 1});
    case WebItem::MysteryCrate:
    case WebItem::PearlBox:
      if (OpenBox(player, request.item == WebItem::PearlBox)) return Answer::Given;
      // The player owns everything that the box could contain.
      return give({.kind = Gift::Sp, .count = request.item == WebItem::PearlBox ? 3000 : 500});
    default:
      if (!IsPackage(request.item)) return Answer::Refused;
      BeginPackage(player.shared, *player.account, request.item);
      return Answer::Done;
  }
}
void Use(Player& player, const SetItemAttributeReq& request) {
  std::vector<XQ_WEBITEM_DATA>& items = player.account->webItems.items;
  XQ_WEBITEM_DATA* item = FindBy(items, &XQ_WEBITEM_DATA::item_code, request.item);
  if (!item) player.Complain("uses an item that it doesn't own");
  const Answer answer = item && !player.SimulatesRefusal() ? Apply(player, request) : Answer::Refused;
  if (answer != Answer::Refused && --item->item_count == 0)
    std::erase_if(items, [](const XQ_WEBITEM_DATA& one) { return one.item_count == 0; });
  if (answer != Answer::Given)
    player.Send(SetItemAttributeAck{answer == Answer::Done ? SetItemAttributeAck::Done : SetItemAttributeAck::Refused});
}

}  // namespace

bool IsLastMain(const Shared& shared, const Account& account, const XQ_ITEM& weapon) {
  const auto isMain = [&](const XQ_ITEM& item) {
    const WeaponRow* kind = shared.goods.FindWeapon(item.itemcode);
    return kind && kind->place == XQ_WARE::Main;
  };
  const std::vector<XQ_ITEM>& all = account.items.items;
  return isMain(weapon) && std::none_of(all.begin(), all.end(), [&](const XQ_ITEM& item) {
           return item.iasn != weapon.iasn && item.duration > 0 && item.timeleft >= permanentDays && isMain(item);
         });
}

const Handlers inventoryHandlers = {On<SaveWares>(), On<ChangeWare>(),     On<SaveWornItems>(), On<SaveMainCharacter>(),
                                    On<RepairOne>(), On<RepairOneOfAll>(), On<Sell>(),          On<Dismantle>(),
                                    On<Use>()};

}  // namespace servers
