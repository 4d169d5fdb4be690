#include "game/lobby/shop/lobby_shop_ui.h"

#include "game/common/data/tutorial.h"
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/lobby/common/lobby_character.h"
#include "game/lobby/common/lobby_clothes.h"
#include "game/lobby/common/lobby_top_ui.h"
#include "messages/lobby.h"

COMPONENT(LobbyShopUI, UIBase, Taps, Modules, tapObj, CapsuleShop, CharacterShop, OnClick_Tap)

static int IndexOf(eShopType type) { return int(type) - 1; }

void LobbyShopUI::OnOpen() {
  curShopType = eShopType::None;
  using Stage = Tutorial::Tutorial_Type;
  const Stage stage = Tutorial::IsTutorial() ? Tutorial::tutorial_Type : Stage::None;
  if (stage == Stage::StartTutorial || stage == Stage::CharacterShop) OnClick_Tap(IndexOf(eShopType::Character));
  else if (stage == Stage::WeaponShop) OnClick_Tap(IndexOf(eShopType::Weapon));
  else if (const ShopTarget way = UIManager::GetUI<LobbyTopUI>(true)->shopTarget; way.page != eShopType::Capsule)
    GoTo(way);
  else SetModules(IndexOf(eShopType::Capsule));  // the bar has already reported this page to the server
  Send(CheckBalanceReq{});
}

void LobbyShopUI::GoTo(ShopTarget way) {
  OnClick_Tap(IndexOf(way.page));
  if (way.filter) Tab().OnClick_Filter(way.filter);
}

void LobbyShopUI::OnClose() {
  if (object().IsActive()) {
    SetLobbyOrigin(true);
    Send(LeaveForceSettingReq{});
  }
  UIBase::OnClose();
  CapsuleShop->ShowUnseen();  // e.g. if the player was removed from the room during a draw
}

void LobbyShopUI::OnClick_Tap(int index) {
  const auto type = eShopType(index + 1);
  if (type == curShopType) return;
  SetModules(index);
  if (type != curShopType) return;  // the page had nothing to show and opened another one
  using Page = LobbyCharacter::Page;
  LobbyCharacter::Instance()->CharacterObjSetting(type == eShopType::Character ? Page::Shop
                                                  : type == eShopType::Weapon  ? Page::Weapons
                                                                               : Page::None,
                                                  true);
  constexpr uint8_t codes[] = {uint8_t(TapNumber::Capsule), 1, 2, 3};
  if (type != eShopType::Money) Send_TapInfo(codes[index]);
}
void LobbyShopUI::SetModules(int index) {
  curShopType = eShopType(index + 1);
  ShowOnly(Taps, index);
  ShowOnly(Modules, index);
  Tab().Init();
}
void LobbyShopUI::Send_TapInfo(uint8_t code) {
  Send(LeaveForceSettingReq{});
  Send(EnterForceSettingReq{code});
}

void LobbyShopUI::Frame() {
  const std::array now = {UserInfo::User().salary, UserInfo::User().cash};
  if (std::exchange(money, now) != now) RefreshItem();
}
void LobbyShopUI::RefreshItem() { Tab().RefreshItems(); }
void LobbyShopUI::ShowAll() { Tab().ShowAll(); }
ShopTab& LobbyShopUI::Tab() { return *Modules[size_t(IndexOf(curShopType))]; }
