#include "game/lobby/shop/buying.h"

#include "game/common/data/texts.h"
#include "game/common/data/tutorial.h"
#include "game/common/network/game_net.h"
#include "game/common/platform/analytics.h"
#include "game/common/ui/button_sound.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/common/lobby_top_ui.h"
#include "game/lobby/shop/texts.h"
#include "messages/shop.h"

struct Tutorial_Manager;

// Weapons and clothes use the same requests.
static void BuyArms(const ShopItem& item, int offer) {
  if (item.isCash) Send(BuyCashItemReq{offer});
  else Send(BuyArmsReq{offer});
}
static void ReportTutorial(const char* content) {
  if (UIManager::IsOpen<Tutorial_Manager>())
    Analytics::LogEvent("af_tutorial_completion", {{"af_success", "False"}, {"af_content_id", content}});
}
void Buy(const WeaponShopItem& weapon, int offer) {
  ReportTutorial("1");
  BuyArms(weapon, offer);
}
void Buy(const CharacterShopItem& item, int offer) {
  ReportTutorial("0");
  if (item.itemType == equipType::Character) Send(BuyCharacterReq{offer});
  else BuyArms(item, offer);
}
void Buy(const ItemShopItem& item, int offer) {
  if (item.isCash) Send(BuyDirectUseCashItemReq{offer});
  else Send(BuySpItemReq{offer});
}
void Buy(const CashShopItem& item, int offer) {
  if (item.itemType == eCashItemType::Package) Send(BuyDirectUseCashItemReq{offer});
  else if (item.itemType == eCashItemType::SP) Send(PlatformBuyDirectMoneyReq{.offer = offer});
  else BuyCoins(item.itemType, offer);
}

void ShowNotEnough(int title, int text, eCashItemType wanted) {
  PlayLobbySound("too_dear");
  if (Tutorial::IsTutorial()) return OpenTextUI(title, text);
  OpenTextUI(title, text, Texts::buyMore, Texts::close, [wanted](bool yes) {
    if (yes) UIManager::GetUI<LobbyTopUI>(true)->OpenShop(wanted);
  });
}
void ShowNotEnoughMoney(bool isCash) {
  using enum eCashItemType;
  ShowNotEnough(Texts::purchase, isCash ? Texts::tooLittleCash : Texts::tooLittleSp, isCash ? CASH : SP);
}
