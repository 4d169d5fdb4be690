// Navigation: the targets of the lobby bar's buttons, and the way back.
#include <algorithm>

#include "game/ground/data/user_info.h"
#include "game/ground/network/ask.h"
#include "game/ground/platform/web_view_manager.h"
#include "game/ground/scenes/util.h"
#include "game/lobby/chat/chatting_system.h"
#include "game/lobby/common/back_key.h"
#include "game/lobby/common/lobby_character.h"
#include "game/lobby/common/screens.h"
#include "game/lobby/common/texts.h"
#include "messages/battle_pass.h"
#include "messages/channels.h"
#include "messages/events.h"
#include "messages/lobby.h"
#include "messages/mail.h"
#include "messages/offers.h"
#include "messages/rooms.h"

struct InventoryUI;
struct LobbyMailUI;
struct LobbyShopUI;
struct Lobby_BattlePass;
struct Lobby_EnterRoomUI;
struct Lobby_EventPageUI;
struct Lobby_MainUI;
struct Popup_Event;
struct Popup_ExchangeEvent;

static void PlaceCharacter(LobbyCharacter::Page page) { LobbyCharacter::Instance()->CharacterObjSetting(page, true); }

// ---- layout

void LobbyTopUI::ScreenOpens(const ScreenName& type, bool isOpenAlready) {
  const LobbyScreen* screen = FindLobbyScreen(type);
  if (!screen || !object().IsActive()) return;
  if (type == ScreenOf<Lobby_EnterRoomUI>() && !isOpenAlready) CloseMenuScreens();
  if (!isOpenAlready) return WayBack::Shown() == type ? LayoutFor(*screen) : void();  // popups don't change the layout
  if (screen->character != LobbyCharacter::Page::None) PlaceCharacter(screen->character);
}
// Screens left open below a room could not be opened again from inside it.
void LobbyTopUI::CloseMenuScreens() {
  for (const LobbyScreen& screen : LobbyScreens()) {
    if (!screen.inMenu || !UIManager::IsOpen(screen.screen)) continue;
    UIManager::CloseUI(screen.screen);
    WayBack::Forget(screen.screen);
  }
}
void LobbyTopUI::LayoutFor(const LobbyScreen& screen) {
  const bool home = screen.screen == ScreenOf<Lobby_MainUI>();
  Show(propertyBox, screen.money);
  if (screen.money && !home)
    UserInfo::Change().newSp = UserInfo::Change().newPoints = 0;  // show the full balance where it can be spent
  Show(defultChattingBox, screen.chat);
  defultChattingBox->SetLocalPosition({home ? 0 : -720, defultChattingBox->LocalPosition().y, 0});
  if (!screen.chat) chattingObj->OnClick_ChattingWindow(false);
  Show(bottomMenu, home);
  Show(buttomRightMenu, home);
  Show(menuBox, !home);
  Show(corner, !screen.alone);
  Show(exitBtn, !home && !screen.alone);
  NameWayBack();
  OnClick_Menu(true);
  PlaceCharacter(screen.showsCharacter ? screen.character : LobbyCharacter::Page::None);
}
void LobbyTopUI::NameWayBack() {
  const LobbyScreen* shown = FindLobbyScreen(WayBack::Shown());
  exitButtonText->SetText(GetText(shown ? shown->wayBack : Texts::back));
}

// ---- the menu

void LobbyTopUI::BeforeMoveTap(TapNumber tab) { Send(EnterForceSettingReq{uint8_t(tab)}); }

// The other screens stay open behind the spinner until the new one opens, which may take a reply from the server.
Routine LobbyTopUI::CloseOthers(ScreenName chosen) {
  const bool isOpen = co_await Opened(chosen);
  awaited = {};
  if (!isOpen) co_return;
  const std::vector<ScreenName>& below = FindLobbyScreen(chosen)->below;
  for (const LobbyScreen& other : LobbyScreens()) {
    const bool stays =
        !other.inMenu || other.screen == chosen || std::find(below.begin(), below.end(), other.screen) != below.end();
    if (stays || !UIManager::IsOpen(other.screen)) continue;
    UIManager::CloseUI(other.screen);
    WayBack::Forget(other.screen);
  }
}
// The first step of every menu button. Returns false if the screen is already open.
bool LobbyTopUI::Choose(const ScreenName& type) {
  if (UIManager::IsOpen(type)) return false;
  awaited = type;
  Run(CloseOthers(type));
  if (TapNumber tab = FindLobbyScreen(type)->tab; tab != TapNumber::None) BeforeMoveTap(tab);
  OnClick_Menu(true);
  if (UIManager::IsOpen<Lobby_EnterRoomUI>()) Send(GameReadyReq{StatusType::Other});
  return true;
}
bool LobbyTopUI::IsAwaited(const ScreenName& type) {
  if (awaited != type) return false;
  awaited = {};
  return true;
}
void LobbyTopUI::OpenScreen(ScreenName name) {
  const LobbyScreen* screen = FindLobbyScreen(name);
  if (!screen || !screen->inMenu || Choose(name)) UIManager::OpenUI(name);
}

void LobbyTopUI::OnClick_Shop() { OpenShop(eShopType::Capsule); }
void LobbyTopUI::OpenShop(ShopWay way) {
  shopWay = way;
  if (!Choose(ScreenOf<LobbyShopUI>())) UIManager::GetUI(ScreenOf<LobbyShopUI>(), false)->OnOpen();
}
void LobbyTopUI::OnClick_Event() {
  if (Choose(ScreenOf<Lobby_EventPageUI>())) Send(AttendanceInfoReq{});
}
void LobbyTopUI::OnClick_BattlePass() {
  if (Choose(ScreenOf<Lobby_BattlePass>())) Send(PlatformBattlePassInfoReq{});
}
static Routine OpenOffers() {
  if (co_await Ask<PlatformDiscountItemListAck>(PlatformDiscountItemListReq{}))
    UIManager::OpenUI(ScreenOf<Popup_Event>());
}
void LobbyTopUI::OnClick_Discount() { Run(OpenOffers()); }
static Routine OpenSeason() {
  if (co_await Ask<PlatformEventAttendenceInfoAck>(PlatformEventAttendenceInfoReq{}))
    UIManager::OpenUI(ScreenOf<Popup_ExchangeEvent>());
}
void LobbyTopUI::OnClick_WarHorseEvent() { Run(OpenSeason()); }
void LobbyTopUI::OnClick_MailBox() {
  if (Choose(ScreenOf<LobbyMailUI>())) Send(PlatformMailInfoReq{});  // its reply opens the screen
}

void LobbyTopUI::OnClick_GotoWaitingRoom() { Run(Ask<RoomListAck>(RoomListReq{})); }

void LobbyTopUI::OnClick_Inventory() {
  if (inven || (UIManager::IsOpen<InventoryUI>() && !UIManager::IsOpen<LobbyShopUI>())) return;
  inven = Run(OpenInventory());
}
Routine LobbyTopUI::OpenInventory() {
  co_await Seconds(.2);
  Run(CloseOthers(ScreenOf<InventoryUI>()));  // also if it is already open below the shop
  BeforeMoveTap(TapNumber::Inventory);
  UIManager::ShowUI(ScreenOf<InventoryUI>());
  if (UIManager::IsOpen<Lobby_EnterRoomUI>()) Send(GameReadyReq{StatusType::Inventory});
  OnClick_Menu(true);
}

// ---- going back

void LobbyTopUI::OnClick_Back() { Run(GoBack()); }
Routine LobbyTopUI::GoBack() {
  Spinner spinner;
  co_await Seconds(.25);
  WayBack::ForgetClosed();
  const ScreenName leaving = WayBack::Shown();
  if (leaving == ScreenOf<Lobby_EnterRoomUI>()) {  // closes on the server's reply
    if (co_await Ask<LeaveRoomAck>(LeaveRoomReq{})) co_return;
    Send(LeaveRoomReq{});  // never keep the player in a room: either the request or the reply got lost
    UIManager::CloseUI(leaving);
    co_return;
  }
  if (leaving != ScreenOf<Lobby_MainUI>()) {
    const LobbyScreen* screen = FindLobbyScreen(leaving);
    if (screen && screen->inMenu && UIManager::IsOpen<Lobby_EnterRoomUI>())
      Send(GameReadyReq{Util::IsCaptain(UserInfo::User().id) ? StatusType::Ready : StatusType::None});
    UIManager::GetUI(leaving, true)->OnClose();
    WayBack::Forget(leaving);
  }
  ShowLastAgain();
}
void LobbyTopUI::ShowLastAgain() {
  const ScreenName shown = WayBack::Shown();
  if (const LobbyScreen* screen = FindLobbyScreen(shown)) LayoutFor(*screen);
  if (shown == ScreenOf<Lobby_MainUI>()) Send(PlatformMailCheckReq{});
  if (const auto screen = UIManager::GetUI(shown, false)) screen->ShownAgain();
}
void LobbyTopUI::LeaveEnterRoom() { ShowLastAgain(); }

bool LobbyTopUI::IsIdle() const {
  return WayBack::Shown() == ScreenOf<Lobby_MainUI>() && !TopPopup() && !UIManager::IsOpen<TextUI>() &&
         !UIManager::IsOpen<WebViewController>() && !chattingObj->chattingWindow->IsActive();
}
