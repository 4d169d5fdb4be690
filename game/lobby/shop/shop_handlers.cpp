// Replies to purchases.
#include "game/common/data/texts.h"
#include "game/common/data/tutorial.h"
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/network/handlers.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/button_sound.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/common/news.h"
#include "game/lobby/possessions/grants.h"
#include "game/lobby/shop/buying.h"
#include "game/lobby/shop/lobby_shop_ui.h"
#include "game/lobby/shop/popup_purchase_all.h"
#include "game/lobby/shop/texts.h"
#include "messages/lobby.h"
#include "messages/offers.h"
#include "messages/shop.h"

struct Popup_Event;
struct Popup_Info;

static std::string ReasonOf(Purchase refusal) {
  switch (refusal) {
    case Purchase::NotForSale:
      return GetText(Texts::notForSale);
    case Purchase::TooPoor:
      return GetText(Texts::tooPoor);
    case Purchase::OwnedAlready:
      return GetText(Texts::ownedAlready);
    case Purchase::Trouble2:
    case Purchase::Trouble4:
    case Purchase::Trouble6:
    case Purchase::Trouble7:
    case Purchase::Trouble8:
    case Purchase::Trouble9:
    case Purchase::Trouble11:
    case Purchase::Trouble98:
      return UIUtil::GetLanguageText(Texts::trouble, {std::to_string(int(refusal))});
    default:
      return GetText(Texts::unknownReason);
  }
}

// The end of any purchase. The server sends the SP balance by itself; the cash balance has to be requested.
static void PurchaseEnded(Purchase result, bool isForInventory = false) {
  if (result == Purchase::Done) {
    PlayLobbySound("bought");
    const auto all = UIManager::GetOpen<Popup_PurchaseAll>();
    if (!(all && all->isDelay) && !Tutorial::IsTutorial() && !UIManager::IsOpen<TextUI>())
      OpenTextUI(Texts::shop, GetText(Texts::bought) + (isForInventory ? "\n" + GetText(Texts::chooseIt) : ""));
    Send(CheckBalanceReq{});
  } else {
    TellInLobby(Texts::shop, GetText(Texts::notBought) + "\n" + ReasonOf(result), "too_dear");
  }
  if (auto shop = UIManager::GetOpen<LobbyShopUI>()) shop->RefreshItem();
  if (UIManager::IsOpen<Popup_Event>()) Send(PlatformDiscountItemListReq{});
  UIManager::CloseUI<Popup_Info>();
}
// If not, the item came from a box or by mail.
static bool IsBuying() { return UIManager::IsOpen<LobbyShopUI>() || UIManager::IsOpen<Popup_Event>(); }

static void OnBuyCharacter(const BuyCharacterAck& reply) {
  PurchaseEnded(reply.result, true);
  if (reply.result == Purchase::Done) characterBought();
}
static void OnBuyArms(const BuyArmsAck& reply) {
  if (reply.result == Purchase::Done) {
    const BuyArmsAck::Item& bought = reply.item;
    const bool isNew = !UserInfo::User().xq_item.Has(bought.serial);
    XQ_ITEM& item = GrantItem(bought.serial, bought.code, bought.timeleft);
    if (isNew) {
      item.itemvalue = bought.itemvalue;
      item.enchant_grade = bought.enchant_grade;
      item.enchant_grade2 = bought.enchant_grade2;
      item.enchant_type = bought.enchant_type;
    }
    equipmentReceived(item);
    if (!IsBuying()) return;
    if (auto shop = UIManager::GetOpen<LobbyShopUI>()) shop->CharacterShop->Bought(bought.code);
  }
  PurchaseEnded(reply.result, true);
}
static void OnBuyItem(const BuyDirectUseCashItemAck& reply) {
  const bool isBought = reply.result == Purchase::Done;
  if (isBought && reply.code) GrantWebItem(reply.code, uint32_t(reply.timeleft));
  if (isBought && !IsBuying()) return;
  PurchaseEnded(reply.result);
}

static void ShowMoneyReceived(int text) {
  Send(CheckBalanceReq{});
  UIManager::CloseUI<Popup_Info>();
  TellInLobby(Texts::purchaseComplete, text, "bought");
}
static void OnMoney(const PlatformBuyMoneyNotice& notice) {
  LobbyUserData& user = UserInfo::MutableUser();
  if (notice.kind == PlatformBuyMoneyNotice::Cash) user.cash = notice.money;
  else user.salary = notice.money;
  ShowMoneyReceived(Texts::bought);
}
static eCashItemType requestedCoins = eCashItemType::None;  // the reply doesn't say which coins it is about
void BuyCoins(eCashItemType kind, int offer) {
  requestedCoins = kind;
  Send(BuyCoinReq{int(kind), offer});
}
static void OnCoins(const BuyCoinAck& reply) {
  if (reply.result != Purchase::Done) return PurchaseEnded(reply.result);
  LobbyUserData& user = UserInfo::MutableUser();
  user.salary = reply.salary;
  if (requestedCoins == eCashItemType::SupplyCoin) {
    user.supplybox_coin = uint32_t(reply.coins);
  } else {
    user.sp_coin = uint32_t(reply.coins);
    user.cash_coin = uint32_t(reply.cash_coin);
  }
  ShowMoneyReceived(Texts::coinsAdded);
}
static void OnMonthPackage(const PlatformCheckExistMonthPackageAck& reply) {
  std::vector<int>& running = UserInfo::MutableUser().month_packages;
  std::erase(running, reply.offer);
  if (reply.runs == 1) running.push_back(reply.offer);
  if (auto shop = UIManager::GetOpen<LobbyShopUI>()) shop->RefreshItem();
}

const Handlers shopHandlers(Handlers::Lobby | Handlers::AfterMatch,
                            {On<OnBuyCharacter>(), On<OnBuyArms>(), On<OnBuyItem>(), On<OnMonthPackage>()});
// A balance can't wait for the end of a match, because the match's reward is added to it.
const Handlers moneyHandlers(Handlers::Lobby | Handlers::Match, {On<OnMoney>(), On<OnCoins>()});
