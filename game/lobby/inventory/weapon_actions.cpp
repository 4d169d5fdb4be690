#include "game/lobby/inventory/weapon_actions.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <deque>

#include "game/common/data/csv_manager.h"
#include "game/common/data/user_info.h"
#include "game/common/network/ask.h"
#include "game/common/ui/button_sound.h"
#include "game/lobby/common/bar.h"
#include "game/lobby/inventory/inventory_ui.h"
#include "game/lobby/inventory/texts.h"
#include "game/lobby/inventory/weapon_action_popups.h"
#include "game/lobby/possessions/equipment.h"
#include "messages/inventory.h"
#include "messages/lobby.h"

namespace {

void RemoveWeapon(int serial) {
  UserInfo::MutableUser().xq_item.Remove(serial);
  Equipment::RemoveMissingWeapons();  // after a timeout, the player may have equipped it again
  RefreshInventory();
}
template <class Popup>
void CloseFor(int serial) {
  if (auto popup = UIManager::GetOpen<Popup>(); popup && popup->IsAbout(serial)) popup->OnClose();
}

// A repair only counts if the player still has the weapon.
int ResultOf(const RepairItemAck& reply) {
  const int result = reply.EffectiveResult();
  const bool isOwned = UserInfo::User().xq_item.Has(reply.serial);
  return result == RepairItemAck::Repaired && !isOwned ? RepairItemAck::Failed : result;
}
// Text id of the result; 0 = no message.
int ResultText(int result) {
  switch (result) {
    case RepairItemAck::Repaired:
      return Texts::repaired;
    case RepairItemAck::Dropped:
      return 0;
    case RepairItemAck::NotNow:
      return Texts::notNow;
    case RepairItemAck::IsWhole:
    case RepairItemAck::WasWhole:
      return Texts::isWhole;
    default:
      return Texts::repairFailed;
  }
}

Routine RepairWeapons(std::vector<int> serials, bool all) {
  std::deque<Expected> replies;
  {
    Spinner spinner;
    for (int serial : serials) {
      constexpr float interval = .1f;
      if (!replies.empty()) co_await Seconds(interval);
      replies.emplace_back(uint16_t(RepairItemAck::id));
      if (all) Send(PlatformTotalRepairReq{serial});
      else Send(RepairItemReq{serial});
    }
  }
  const bool answered = co_await WaitPastTimeout(
      [&] { return std::all_of(replies.begin(), replies.end(), [](auto& reply) { return bool(reply); }); });
  Send(CheckBalanceReq{});
  CloseFor<InventoryRepairPopup>(serials[0]);
  RefreshInventory();
  if (!answered) co_return;
  int result = RepairItemAck::Repaired;
  for (const Expected& reply : replies)
    if (result == RepairItemAck::Repaired) result = ResultOf(*reply.As<RepairItemAck>());
  if (result == RepairItemAck::Repaired) PlayLobbySound("repaired");
  if (const int text = ResultText(result)) OpenTextUI(Texts::repair, text);
}

// Sends a request to sell or dismantle a weapon.
template <class Reply, class Request>
RoutineOf<std::optional<Reply>> GiveAway(Request request) {
  Expected reply(Reply::id);
  Send(request);
  co_await WaitPastTimeout([&] { return bool(reply); });
  co_return reply.As<Reply>();
}
Routine SellWeapon(int serial) {
  const auto reply = co_await GiveAway<SellItemAck>(SellItemReq{serial});
  if (!reply) co_return;
  const bool sold = reply->result == SellItemAck::Sold;
  CloseFor<InventorySellPopup>(serial);
  if (sold) RemoveWeapon(serial);
  if (sold) PlayLobbySound("sold");
  OpenTextUI(Texts::sell, sold ? Texts::sold : Texts::notSold);
}
Routine DismantleWeapon(int serial) {
  const auto reply = co_await GiveAway<RecycleWeaponAck>(RecycleWeaponReq{serial});
  if (!reply) co_return;
  if (reply->result < RecycleWeaponAck::Recycled) co_return OpenTextUI(Texts::dismantle, Texts::tryAgain);
  CloseFor<InventoryDestoryPopup>(serial);
  RemoveWeapon(serial);
  PlayLobbySound("sold");
}

void OnRepaired(const RepairItemAck& reply) {
  XQ_ITEM* weapon = UserInfo::MutableUser().xq_item.Find(reply.serial);
  if (weapon && reply.result == RepairItemAck::Repaired) weapon->duration = fullDurability;
}
void OnParts(const RecycleCoinNotice&) {}  // parts have no use
}  // namespace

void WeaponActions::Repair(std::vector<int> serials, bool all) {
  const std::string request = fmt::format("repair {}", fmt::join(serials, " "));
  RunOnceInLobby(request, RepairWeapons(std::move(serials), all));
}
void WeaponActions::Sell(int serial) { RunOnceInLobby(fmt::format("sell {}", serial), SellWeapon(serial)); }
void WeaponActions::Dismantle(int serial) {
  RunOnceInLobby(fmt::format("dismantle {}", serial), DismantleWeapon(serial));
}

const Handlers weaponActionHandlers(Handlers::Lobby | Handlers::AfterMatch, {On<OnRepaired>(), On<OnParts>()});
