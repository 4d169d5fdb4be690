// Where the buttons of the lobby's top bar lead, and the way back.
#include <algorithm>

#include "engine/input/keys.h"
#include "game/frame/user_info.h"
#include "game/frame/util.h"
#include "game/inventory/inventory_ui.h"
#include "game/lobby/lobby_main_ui.h"
#include "game/lobby/lobby_top_ui.h"
#include "game/lobby/tutorial.h"
#include "game/messages/channels.h"
#include "game/messages/lobby.h"
#include "game/messages/rooms.h"
#include "game/network/ask.h"
#include "game/platform/quit.h"
#include "game/ui/button_sound.h"
#include "game/ui/message_boxes.h"

namespace {
constexpr eUItype menuScreens[] = {eUItype::LobbyShopUI, eUItype::Lobby_EventPageUI, eUItype::EmbleUI,        eUItype::InventoryUI,
                                   eUItype::LobbyClanUI, eUItype::Lobby_OptionUI,    eUItype::LobbyFriendsUI, eUItype::LobbyMailUI,
                                   eUItype::RankingUI,   eUItype::Lobby_BattlePass};

bool IsMenuScreen(eUItype type) { return std::find(std::begin(menuScreens), std::end(menuScreens), type) != std::end(menuScreens); }

void Forget(eUItype type) {  // its first entry on the way back
  auto& way = UIManager::nowUI;
  if (auto i = std::find(way.begin(), way.end(), type); i != way.end()) way.erase(i);
}
void PlaceCharacter(Lobby_MainUI::Page page) { UIManager::GetUI<Lobby_MainUI>(true)->CharacterObjSetting(page, true); }
}  // namespace

void LobbyTopUI::LayoutFor(eUItype screen) {
  const bool home = screen == eUItype::Lobby_MainUI, shop = screen == eUItype::LobbyShopUI, inventory = screen == eUItype::InventoryUI;
  const bool room = screen == eUItype::Lobby_EnterRoomUI || screen == eUItype::Lobby_WaitingRoomUI;
  PropertySetting(home || shop || inventory);
  if (home) return;
  Show(menuBox);
  if (screen != eUItype::LoginUI) exitButtonSetting(true);
  if (room || (IsMenuScreen(screen) && screen != eUItype::LobbyMailUI)) {
    CharacterOnOffSetting(inventory);
    OnClick_Menu(true);
  }
  if (room || IsMenuScreen(screen) || screen == eUItype::ServerSelectUI || screen == eUItype::ChannelSelectUI) BottomMenuSetting(false);
  DefultChattingSetting(room, room);
  NameWayBack();
}
void LobbyTopUI::NameWayBack() {
  const eUItype shown = UIManager::nowUI.empty() ? eUItype::Lobby_MainUI : UIManager::nowUI.back();
  exitButtonText->SetText(GetText(shown == eUItype::Lobby_EnterRoomUI ? 1763 : shown == eUItype::Lobby_WaitingRoomUI ? 1762 : 22));
}

void LobbyTopUI::BeforeMoveTap(TapNumber tab) {
  Send(EnterForceSettingReq{uint8_t(tab)});
  ShowLoading();
}
void LobbyTopUI::StatusChange(StatusType status) { Send(GameReadyReq{uint8_t(status)}); }

// The old screen stays until the new one is there: that may take an answer of the server, or the player chooses another.
Routine LobbyTopUI::Close(eUItype openType, eUItype closeType) {
  awaited = openType;
  do co_await NextFrame();
  while (!UIManager::IsOpen(openType) && awaited == openType);
  if (!UIManager::IsOpen(openType)) co_return;
  const bool staysBelow =
      openType == eUItype::LobbyShopUI && (closeType == eUItype::Lobby_EventPageUI || closeType == eUItype::InventoryUI);
  if (closeType == eUItype::None || staysBelow) co_return;
  if (UIManager::IsOpen(closeType)) UIManager::CloseUI(closeType);
  Forget(closeType);
}

void LobbyTopUI::CloseFor(eUItype to) {
  auto open = std::find_if(std::begin(menuScreens), std::end(menuScreens), [](eUItype type) { return UIManager::IsOpen(type); });
  Run(Close(to, open == std::end(menuScreens) ? eUItype::None : *open));
}
// What all buttons of the menu do: false when the screen is open already.
bool LobbyTopUI::Leads(eUItype to, TapNumber tab) {
  if (UIManager::IsOpen(to)) return false;
  CloseFor(to);
  if (tab != TapNumber::None) BeforeMoveTap(tab);
  OnClick_Menu(true);
  if (UIManager::IsOpen(eUItype::Lobby_EnterRoomUI)) StatusChange(StatusType::Other);
  return true;
}
void LobbyTopUI::Left(eUItype to) {
  for (eUItype below : {eUItype::InventoryUI, eUItype::Lobby_EventPageUI})
    if (below != to && UIManager::IsOpen(below)) Run(Close(to, below));
  PlaceCharacter(Lobby_MainUI::Page::None);
}

void LobbyTopUI::OnClick_Shop() {
  if (Leads(eUItype::LobbyShopUI, TapNumber::Capsule)) UIManager::OpenStandIn(eUItype::LobbyShopUI);
}
void LobbyTopUI::OnClick_Event(bool lobbyAttendaceCheck) {
  if (lobbyAttendaceCheck) return Send(AttendanceInfoReq{});
  if (!Leads(eUItype::Lobby_EventPageUI)) return;
  Send(AttendanceInfoReq{});
  ShowLoading();
  UIManager::OpenStandIn(eUItype::Lobby_EventPageUI);
  Left(eUItype::Lobby_EventPageUI);
}
void LobbyTopUI::OnClick_BattlePass() {
  if (!Leads(eUItype::Lobby_BattlePass)) return;
  ShowLoading();
  Send(PlatformBattlePassInfoReq{});
  UIManager::OpenStandIn(eUItype::Lobby_BattlePass);
  Left(eUItype::Lobby_BattlePass);
}

bool LobbyTopUI::GoTo(eUItype to, TapNumber tab) {
  if (!Leads(to, tab)) return false;
  UIManager::OpenUI(to);
  Left(to);
  return true;
}
void LobbyTopUI::OnClick_Emblem() { GoTo(eUItype::EmbleUI, TapNumber::Emblem); }
void LobbyTopUI::OnClick_MailBox() {
  if (GoTo(eUItype::LobbyMailUI)) Send(PlatformMailInfoReq{"A"});
}
void LobbyTopUI::OnClick_Clan() { GoTo(eUItype::LobbyClanUI); }
void LobbyTopUI::OnClick_Friend() {
  if (GoTo(eUItype::LobbyFriendsUI)) FriendAlarm(false);
}
void LobbyTopUI::OnClick_Setting() { GoTo(eUItype::Lobby_OptionUI); }
void LobbyTopUI::OnClick_Rank() { GoTo(eUItype::RankingUI); }

void LobbyTopUI::OnClick_GotoWaitingRoom() { Run(Ask<RoomListAck>(RoomListReq{})); }

void LobbyTopUI::OnClick_Inventory(int type) {
  if (inven || (UIManager::IsOpen(eUItype::InventoryUI) && !UIManager::IsOpen(eUItype::LobbyShopUI))) return;
  inven = Run(OpenInventory(type));
}
Routine LobbyTopUI::OpenInventory(int type) {
  co_await Seconds(.2);
  CloseFor(eUItype::InventoryUI);  // also when it is open already, below the shop
  BeforeMoveTap(TapNumber::Inventory);
  UIManager::OpenAndGet<InventoryUI>()->OpenMenu(type);
  if (UIManager::IsOpen(eUItype::Lobby_EventPageUI)) Run(Close(eUItype::InventoryUI, eUItype::Lobby_EventPageUI));
  if (UIManager::IsOpen(eUItype::Lobby_EnterRoomUI)) StatusChange(StatusType::Inventory);
  OnClick_Menu(true);
  PlaceCharacter(Lobby_MainUI::Page::Inventory);
}

// ---- the way back

void LobbyTopUI::OnClick_Back() { Run(GoBack()); }
Routine LobbyTopUI::GoBack() {
  Spinner spinner;
  co_await Seconds(.25);
  auto& way = UIManager::nowUI;
  while (way.size() > 1 && !UIManager::IsOpen(way.back())) way.pop_back();
  const eUItype leaving = way.empty() ? eUItype::Lobby_MainUI : way.back();

  if (leaving == eUItype::Lobby_MainUI) co_return HomeLayout();
  Ref<UIBase> screen = UIManager::GetUI(leaving, true);
  if (leaving == eUItype::Lobby_EnterRoomUI) {  // closes when the server has answered
    PlaceCharacter(Lobby_MainUI::Page::None);
    co_await Ask<LeaveRoomAck>(LeaveRoomReq{});
    co_return;
  }
  if (IsMenuScreen(leaving) && UIManager::IsOpen(eUItype::Lobby_EnterRoomUI))
    StatusChange(Util::IsCaptain(UserInfo::User().id) ? StatusType::Ready : StatusType::None);
  screen->OnClose();
  Forget(leaving);

  const eUItype last = way.empty() ? eUItype::Lobby_MainUI : way.back();
  if (last == eUItype::Lobby_MainUI) {
    HomeLayout();
    SendMailCheck();
    PlaceCharacter(Lobby_MainUI::Page::MainLobby);
  } else {
    const bool inventory = last == eUItype::InventoryUI;
    PropertySetting(inventory || last == eUItype::LobbyShopUI);
    PlaceCharacter(inventory ? Lobby_MainUI::Page::Inventory : Lobby_MainUI::Page::None);
  }
  LabelWayBack(last);
}
void LobbyTopUI::LabelWayBack(eUItype last) {
  const bool room = last == eUItype::Lobby_EnterRoomUI, list = last == eUItype::Lobby_WaitingRoomUI;
  if (room || list) {
    BottomMenuSetting(false);
    exitButtonSetting(true);
    DefultChattingSetting(true, true);
    PropertySetting(false);
  }
  if (last == eUItype::InventoryUI) UIManager::GetUI<InventoryUI>(true)->InventoryRenew();
  NameWayBack();
}
void LobbyTopUI::LeaveEnterRoom() {
  const eUItype last = UIManager::nowUI.empty() ? eUItype::Lobby_MainUI : UIManager::nowUI.back();
  if (last == eUItype::Lobby_MainUI) {
    HomeLayout();
    SendMailCheck();
    PlaceCharacter(Lobby_MainUI::Page::MainLobby);
  }
  LabelWayBack(last);
}

void LobbyTopUI::BackKey() {
  if (!Keys::Pressed(Key::Back) || Tutorial::IsTutorial() || UIManager::IsOpen(eUItype::Popup_LoadingUI)) return;
  PlayButtonSound();
  for (auto& popup : UIManager::GetUIGroupList(eUIGroup::PopUp))
    if (popup.get() != this && popup->object().IsActive()) return popup->OnClose();
  const auto& way = UIManager::nowUI;
  if (way.size() != 1 || way[0] != eUItype::Lobby_MainUI) return OnClick_Back();
  AskToQuit();
}
