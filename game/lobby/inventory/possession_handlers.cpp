// Items, weapon sets and money that the server grants by itself.
#include <algorithm>

#include "game/common/data/texts.h"
#include "game/common/network/handlers.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/common/news.h"
#include "game/lobby/common/result_popups.h"
#include "game/lobby/inventory/inventory_ui.h"
#include "game/lobby/inventory/texts.h"
#include "game/lobby/possessions/grants.h"
#include "game/lobby/shop/lobby_shop_ui.h"
#include "messages/possessions.h"

using UserInfo::User;

static void OnSalary(const GetSalaryNotice& notice) {
  LobbyUserData& user = UserInfo::MutableUser();
  user.salary = notice.salary;
  user.earnedSp = std::clamp(user.earnedSp, 0, std::max(notice.salary, 0));  // some of it may have been spent already
}
static void OnMoreSets(const BuyWareSerialNotice& notice) {
  constexpr size_t maxSets = 4;
  for (int serial : notice.sets) {
    if (XQ_WARE* unnamed = FindBy(UserInfo::MutableUser().xq_ware, &XQ_WARE::iwsn, 0)) unnamed->iwsn = serial;
    else if (User().xq_ware.size() < maxSets) UserInfo::MutableUser().xq_ware.push_back({serial, {}});
  }
}

static void Take(std::monostate) {}
static void Take(const RewardItemNotice::WebItem& item) { GrantWebItem(item.code, uint16_t(item.timeleft)); }
static void Take(const RewardItemNotice::Weapon& item) {
  const bool isNew = !User().xq_item.Has(item.serial);
  XQ_ITEM& given = GrantItem(item.serial, item.code, item.timeleft);
  if (isNew) given.itemvalue = item.itemvalue;
}
static void Take(const RewardItemNotice::Costume& item) {
  GrantItem(item.serial, item.code, item.timeleft, Durability::KeptOrNone);
}
static void ShowMailMessage() {
  if (!UIManager::IsOpen<InventoryUI>()) TellInLobby(Texts::cash, Texts::rewardAdded);
}
static void Take(const RewardItemNotice::ByMail&) { ShowMailMessage(); }
static void Take(const RewardItemNotice::ByMailToo&) { ShowMailMessage(); }
static void Take(const RewardItemNotice::SupplyKeys& keys) {
  UserInfo::MutableUser().supplybox_key += uint32_t(std::max(keys.count, 0));
  if (IsBackFromMatch()) ResultSetting_SupplyKey(keys.count);
}
static void OnReward(const RewardItemNotice& notice) {
  std::visit([](const auto& reward) { Take(reward); }, notice.reward);
  if (auto shop = UIManager::GetOpen<LobbyShopUI>()) shop->RefreshItem();
  RefreshInventory();  // mail may still be arriving after the player has left the mailbox
  UIManager::CloseUI<Popup_LoadingUI>();
}

// A match may begin while these are on their way.
const Handlers possessionHandlers(Handlers::Lobby | Handlers::Match,
                                  {On<OnSalary>(), On<OnMoreSets>(), On<OnReward>()});
