// Navigation: the targets of the lobby bar's buttons, and the way back.
#include <algorithm>

#include "game/common/data/user_info.h"
#include "game/common/network/ask.h"
#include "game/common/platform/web_view_manager.h"
#include "game/common/scenes/util.h"
#include "game/lobby/chat/chatting_system.h"
#include "game/lobby/common/bar.h"
#include "game/lobby/common/lobby_character.h"
#include "game/lobby/common/popups.h"
#include "game/lobby/common/screens.h"
#include "game/lobby/common/side_menu.h"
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

// Tells the other players in the room, if there is one, what this player is looking at.
static void TellRoom(const ScreenName& shown) {
  if (!UIManager::IsOpen<Lobby_EnterRoomUI>()) return;
  Send(GameReadyReq{shown == ScreenOf<InventoryUI>()         ? StatusType::Inventory
                    : shown != ScreenOf<Lobby_EnterRoomUI>() ? StatusType::Other
                    : Util::IsCaptain(UserInfo::User().id)   ? StatusType::Ready
                                                             : StatusType::None});
}
static void PlaceCharacter(LobbyCharacter::Page page) { LobbyCharacter::Instance()->CharacterObjSetting(page, true); }

// ---- layout

void LobbyTopUI::OnScreenOpening(const ScreenName& type, bool isOpenAlready) {
  const LobbyScreen* screen = FindLobbyScreen(type);
  if (!screen || !object().IsActive()) return;
  if (awaited == type) awaited = {};
  const bool entersRoom = type == ScreenOf<Lobby_EnterRoomUI>() && !isOpenAlready;
  if (screen->inMenu || entersRoom) CloseMenuScreens(*screen);
  if (!isOpenAlready)
    return ScreenHistory::Current() == type ? LayoutFor(*screen) : void();  // popups don't change the layout
  if (screen->character != LobbyCharacter::Page::None) PlaceCharacter(screen->character);
}
// Closes the menu screens below another screen, except those that may stay open there.
void LobbyTopUI::CloseMenuScreens(const LobbyScreen& above) {
  for (const LobbyScreen& other : LobbyScreens()) {
    const bool stays =
        !other.inMenu || other.screen == above.screen ||
        std::find(above.mayStayOpen.begin(), above.mayStayOpen.end(), other.screen) != above.mayStayOpen.end();
    if (!stays) ScreenHistory::Close(other.screen);
  }
}
static void ClosePopups() {
  for (auto& popup : ScreenPopups()) popup->OnClose();
}
void LobbyTopUI::LayoutFor(const LobbyScreen& screen) {
  ClosePopups();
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

// The server may have to reply before the screen can open.
void LobbyTopUI::Choose(const ScreenName& type) {
  awaited = type;
  Run(Await());
  if (TapNumber tab = FindLobbyScreen(type)->tab; tab != TapNumber::None) Send(EnterForceSettingReq{uint8_t(tab)});
  OnClick_Menu(true);
  TellRoom(type);
}
Routine LobbyTopUI::Await() {
  const int choice = ++choices;
  if (co_await InTime([this] { return awaited.text.empty(); })) co_return;
  TellRoom(ScreenHistory::Current());
  // Some servers need longer, so a late reply still opens the screen while the player stays at home.
  co_await WaitForLateReply([&] { return awaited.text.empty() || choice != choices || !IsAtHome(); });
  if (choice == choices) awaited = {};
}
// Returns false if the screen is already open.
bool LobbyTopUI::BeginOpening(const ScreenName& type) {
  const bool isOpen = UIManager::IsOpen(type);
  if (!isOpen) Choose(type);
  return !isOpen;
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
  if (BeginOpening(ScreenOf<LobbyShopUI>())) return;
  ClosePopups();  // they belong to the previous page
  UIManager::GetUI(ScreenOf<LobbyShopUI>(), false)->OnOpen();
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

void LobbyTopUI::OnClick_GotoWaitingRoom() { ChooseScreen<Lobby_WaitingRoomUI>(RoomListReq{}); }

void LobbyTopUI::OnClick_Inventory() {
  const bool isShown = UIManager::IsOpen<InventoryUI>() && !UIManager::IsOpen<LobbyShopUI>();  // which may cover it
  if (isShown) return;
  Choose(ScreenOf<InventoryUI>());
  Run(OpenInventory());
}
Routine LobbyTopUI::OpenInventory() {
  co_await Seconds(.2);
  if (IsAwaited(ScreenOf<InventoryUI>())) UIManager::ShowUI(ScreenOf<InventoryUI>());
}

// ---- going back

void LobbyTopUI::OnClick_Back() { Run(GoBack()); }
Routine LobbyTopUI::GoBack() {
  Spinner spinner;
  const Expected left(LeaveRoomAck::id);  // before the pause, so that a match that begins during it isn't loaded
  co_await Seconds(.25);
  ScreenHistory::RemoveClosed();
  const ScreenName leaving = ScreenHistory::Current();
  if (leaving == ScreenOf<Lobby_EnterRoomUI>()) {  // closes on the server's reply
    Send(LeaveRoomReq{});
    if (co_await InTime([&] { return bool(left); })) co_return;
    Send(LeaveRoomReq{});  // never keep the player in a room: either the request or the reply got lost
    UIManager::CloseUI(leaving);
    co_return;
  }
  if (leaving != ScreenOf<Lobby_MainUI>()) {
    UIManager::GetUI(leaving, true)->OnClose();
    ScreenHistory::Remove(leaving);
    TellRoom(ScreenHistory::Current());
  }
  ReturnToPrevious();
}
void LobbyTopUI::ReturnToPrevious() {
  const ScreenName shown = ScreenHistory::Current();
  if (const LobbyScreen* screen = FindLobbyScreen(shown)) LayoutFor(*screen);
  if (shown == ScreenOf<Lobby_MainUI>()) Send(PlatformMailCheckReq{});
  if (const auto screen = UIManager::GetUI(shown, false)) screen->OnRevealed();
}
// The player may have been removed from the room while looking at another screen, or while waiting for one.
void LobbyTopUI::LeaveEnterRoom() {
  const ScreenName room = ScreenOf<Lobby_EnterRoomUI>();
  awaited = {};
  ScreenHistory::CloseAbove(room);
  ScreenHistory::Remove(room);
  ReturnToPrevious();
}

bool LobbyTopUI::IsAtHome() const {
  return ScreenHistory::Current() == ScreenOf<Lobby_MainUI>() && !TopPopup() &&
         !UIManager::IsOpen<WebViewController>() && !chattingObj->chattingWindow->IsActive() && !sideMenu->IsOpen();
}
bool LobbyTopUI::IsIdle() const {
  return IsAtHome() && !UIManager::IsOpen<Popup_LoadingUI>() && !UIManager::IsOpen<TextUI>();
}
