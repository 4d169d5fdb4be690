// Navigation: the targets of the lobby bar's buttons, and the way back.
#include <algorithm>

#include "game/common/data/user_info.h"
#include "game/common/network/ask.h"
#include "game/common/platform/web_view_manager.h"
#include "game/common/scenes/util.h"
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
struct Lobby_WaitingRoomUI;
struct Popup_Event;
struct Popup_ExchangeEvent;

static void PlaceCharacter(LobbyCharacter::Page page) { LobbyCharacter::Instance()->CharacterObjSetting(page, true); }

// ---- layout

void LobbyTopUI::OnScreenOpening(const ScreenName& type, bool isOpenAlready) {
  const LobbyScreen* screen = FindLobbyScreen(type);
  if (!screen || !object().IsActive()) return;
  const bool isForRooms = type == ScreenOf<Lobby_EnterRoomUI>() || type == ScreenOf<Lobby_WaitingRoomUI>();
  if (isForRooms && !isOpenAlready) CloseMenuScreens();
  if (!isOpenAlready)
    return ScreenHistory::Current() == type ? LayoutFor(*screen) : void();  // popups don't change the layout
  if (screen->character != LobbyCharacter::Page::None) PlaceCharacter(screen->character);
}
// Screens left open below a room or the room list could not be opened again from there.
void LobbyTopUI::CloseMenuScreens() {
  for (const LobbyScreen& screen : LobbyScreens())
    if (screen.inMenu) ScreenHistory::Close(screen.screen);
}
void LobbyTopUI::LayoutFor(const LobbyScreen& screen) {
  const bool home = screen.screen == ScreenOf<Lobby_MainUI>();
  Show(propertyBox, screen.money);
  if (screen.money && !home)
    UserInfo::MutableUser().earnedSp = UserInfo::MutableUser().earnedPoints = 0;  // show the full balance
  Show(defultChattingBox, screen.chat);
  defultChattingBox->SetLocalPosition({home ? 0 : -720, defultChattingBox->LocalPosition().y, 0});
  if (!screen.chat) chattingObj->OnClick_ChattingWindow(false);
  Show(bottomMenu, home);
  Show(buttomRightMenu, home);
  Show(menuBox, !home);
  Show(corner, !screen.hidesBar);
  Show(exitBtn, !home && !screen.hidesBar);
  UpdateBackButton();
  OnClick_Menu(true);
  PlaceCharacter(screen.showsCharacter ? screen.character : LobbyCharacter::Page::None);
}
void LobbyTopUI::UpdateBackButton() {
  const LobbyScreen* shown = FindLobbyScreen(ScreenHistory::Current());
  exitButtonText->SetText(GetText(shown ? shown->backText : Texts::back));
}

// ---- the menu

void LobbyTopUI::BeforeMoveTap(TapNumber tab) { Send(EnterForceSettingReq{uint8_t(tab)}); }

// The other screens stay open behind the spinner until the new one opens, which may take a reply from the server.
Routine LobbyTopUI::CloseOthers(ScreenName chosen) {
  const bool isOpen = co_await ScreenOpened(chosen);
  awaited = {};
  if (!isOpen) co_return;
  const std::vector<ScreenName>& mayStayOpen = FindLobbyScreen(chosen)->mayStayOpen;
  for (const LobbyScreen& other : LobbyScreens()) {
    const bool stays = !other.inMenu || other.screen == chosen ||
                       std::find(mayStayOpen.begin(), mayStayOpen.end(), other.screen) != mayStayOpen.end();
    if (!stays) ScreenHistory::Close(other.screen);
  }
}
// Ends an earlier switch, whose screen may already be closing again and would be awaited in vain.
void LobbyTopUI::Switch(const ScreenName& chosen) {
  switching.Stop();
  awaited = chosen;
  switching = Run(CloseOthers(chosen));
}
// The first step of every menu button. Returns false if the screen is already open.
bool LobbyTopUI::BeginOpening(const ScreenName& type) {
  if (UIManager::IsOpen(type)) return false;
  Switch(type);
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
  if (!screen || !screen->inMenu || BeginOpening(name)) UIManager::OpenUI(name);
}

void LobbyTopUI::OnClick_Shop() {
  if (!UIManager::IsOpen<LobbyShopUI>()) OpenShop(eShopType::Capsule);
}
void LobbyTopUI::OpenShop(ShopTarget way) {
  shopTarget = way;
  if (!BeginOpening(ScreenOf<LobbyShopUI>())) UIManager::GetUI(ScreenOf<LobbyShopUI>(), false)->OnOpen();
}
void LobbyTopUI::OnClick_Event() {
  if (UIManager::IsOpen<Lobby_EventPageUI>() && UIManager::IsOpen<LobbyShopUI>())
    return OnClick_Back();  // the event page is below the shop
  if (BeginOpening(ScreenOf<Lobby_EventPageUI>())) Send(AttendanceInfoReq{});
}
void LobbyTopUI::OnClick_BattlePass() {
  if (BeginOpening(ScreenOf<Lobby_BattlePass>())) Send(PlatformBattlePassInfoReq{});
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
  if (BeginOpening(ScreenOf<LobbyMailUI>())) Send(PlatformMailInfoReq{});  // its reply opens the screen
}

void LobbyTopUI::OnClick_GotoWaitingRoom() { Run(Ask<RoomListAck>(RoomListReq{})); }

void LobbyTopUI::OnClick_Inventory() {
  if (openingInventory || (UIManager::IsOpen<InventoryUI>() && !UIManager::IsOpen<LobbyShopUI>())) return;
  openingInventory = Run(OpenInventory());
}
Routine LobbyTopUI::OpenInventory() {
  Spinner spinner;  // prevents the player from opening another screen meanwhile
  co_await Seconds(.2);
  Switch(ScreenOf<InventoryUI>());  // also if it is already open below the shop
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
  ScreenHistory::RemoveClosed();
  const ScreenName leaving = ScreenHistory::Current();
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
    ScreenHistory::Remove(leaving);
  }
  ReturnToPrevious();
}
void LobbyTopUI::ReturnToPrevious() {
  const ScreenName shown = ScreenHistory::Current();
  if (const LobbyScreen* screen = FindLobbyScreen(shown)) LayoutFor(*screen);
  if (shown == ScreenOf<Lobby_MainUI>()) Send(PlatformMailCheckReq{});
  if (const auto screen = UIManager::GetUI(shown, false)) screen->OnRevealed();
}
void LobbyTopUI::LeaveEnterRoom() {
  CloseMenuScreens();  // the player may have been removed from the room while looking at another screen
  ReturnToPrevious();
}

bool LobbyTopUI::IsIdle() const {
  return ScreenHistory::Current() == ScreenOf<Lobby_MainUI>() && !TopPopup() && !UIManager::IsOpen<TextUI>() &&
         !UIManager::IsOpen<WebViewController>() && !chattingObj->chattingWindow->IsActive();
}
