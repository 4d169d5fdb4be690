#include "game/lobby/common/lobby_top_ui.h"

#include "engine/app/settings.h"
#include "engine/core/screen.h"
#include "game/ground/data/calendar.h"
#include "game/ground/data/texts.h"
#include "game/ground/data/user_info.h"
#include "game/ground/network/ask.h"
#include "game/ground/platform/web_view_manager.h"
#include "game/lobby/chat/chatting_system.h"
#include "game/lobby/common/screens.h"
#include "messages/battle_pass.h"
#include "messages/events.h"
#include "messages/friends.h"
#include "messages/lobby.h"
#include "messages/mail.h"
#include "messages/offers.h"

struct LobbyFriendsUI;
struct Lobby_MainUI;

COMPONENT(LobbyTopUI, UIBase, bottomMenu, buttomRightMenu, propertyBox, menuBox, exitBtn, corner, sideMenu,
          defultChattingBox, chattingObj, exitButtonText, uiGold, uiClanCoin, uiCash, remainMailText, remainMailText2,
          topFriendAlarmObj, menuAlarm, attendanceNoticeObj, passNoticeObj, noticePoint, fps, OnClick_Menu,
          OnClick_Shop, OnClick_Event, OnClick_Inventory, OnClick_BattlePass, OnClick_Discount, OnClick_WarHorseEvent,
          OnClick_MailBox, OnClick_GotoWaitingRoom, OnClick_Back, OnClick_Recharging, OnClick_FaceBook, OnClick_Notices)

static const Setting socialPage{"social_page", "https://saltyard.example/community",
                                "the players' community, from the lobby's menu"};
static const Setting noticePage{"notice_page", "https://saltyard.example/news", "the news, from there too"};
static const Setting frameRate{"frame_rate", 0, 0, 1, "1: the lobby shows the frames a second"};

void LobbyTopUI::OnCreate() {
  TLanguageManager::changed.Add(this, [this] { NameWayBack(); });
  UIManager::opening.Add(this,
                         [this](const ScreenName& type, bool isOpenAlready) { ScreenOpens(type, isOpenAlready); });
}
void LobbyTopUI::OnOpen() {
  UpdateMoney();
  UpdateMarks();
  LayoutFor(*FindLobbyScreen(ScreenOf<Lobby_MainUI>()));
  Show(fps, frameRate.Number() > 0);
  Send(MessengerGetRequestUserFriendListReq{});
}

// ---- the menu at the side

void LobbyTopUI::OnClick_Menu(bool forced) { onMenu = !forced && !onMenu; }

void LobbyTopUI::Frame() {
  BackKey();
  MoveMenu();
  UpdateMoney();
  UpdateMarks();
  AskOnNewDay();
  if (fps->IsLive()) CountFrames();
}
void LobbyTopUI::MoveMenu() {  // in from the side
  const float width = sideMenu->Size().x, away = onMenu ? 0 : width + 64, at = sideMenu->AnchoredPosition().x;
  if (at == away) return;
  const float step = width * 6 * float(Time::realFrame);
  sideMenu->SetAnchoredPosition({at + std::clamp(away - at, -step, step), 0});
  Show(sideMenu, sideMenu->AnchoredPosition().x < width + 64);
}

void LobbyTopUI::CountFrames() {
  deltatime += (float(Time::realFrame) - deltatime) * .1f;
  fps->SetText(fmt::format("{:.0f} fps", 1 / deltatime));
}

// ---- money and marks

void LobbyTopUI::UpdateMoney() {
  const LobbyUserData& user = UserInfo::User();
  const std::array now = {user.salary, user.clan_coin, user.cash};
  if (now == money) return;
  money = now;
  uiGold->SetText(GetMoneyToString(user.salary));
  uiClanCoin->SetText(GetMoneyToString(user.clan_coin));
  uiCash->SetText(GetMoneyToString(user.cash));
}
void LobbyTopUI::UpdateMarks() {
  const LobbyUserData& user = UserInfo::User();
  const bool friends = user.HasNewRequests() && !UIManager::IsOpen<LobbyFriendsUI>();
  const bool mail = user.letters > 0;
  Show(topFriendAlarmObj, friends);
  for (Ref<Label> text : {remainMailText, remainMailText2}) {
    if (mail) text->SetText(std::to_string(user.letters));
    text->object().Parent()->SetActive(mail);
  }
  Show(menuAlarm, friends || mail);
  Show(attendanceNoticeObj, user.attendanceWaits || user.missionsWait);
  Show(passNoticeObj, user.passWaits);
}
// With a day begin a new reward and new missions, whatever the player looks at.
void LobbyTopUI::AskOnNewDay() {
  constexpr int serverIsLate = 10;  // seconds, at most
  const int today = Calendar::DateOf(Calendar::Now() - serverIsLate);
  if (today == std::exchange(day, today)) return;
  OnClick_Event(true);
  Send(PlatformCheckIngameMissionRewardInfoReq{});
  Send(PlatformBattlePassInfoReq{});
  Send(PlatformEventAttendenceInfoReq{});
  Send(PlatformMailCheckReq{});
}

// ---- notices

void LobbyTopUI::CreateNoticeObject(const std::string& text, bool is_center) {
  if (is_center) UIManager::OpenUI<Popup_NoticeText>(text, object(), -136, 2.5f);
  else UIManager::OpenUI<Popup_NoticeText>(text, *noticePoint, 0, 10);
}

// ---- web pages

static void OpenPage(const std::string& address) {
  const glm::vec2 size = Screen::Size();
  WebViewManager::Instance()->OpenWebView(address, int(size.x * .06f), int(size.y * .06f), int(size.x * .14f),
                                          int(size.y * .16f));
}
void LobbyTopUI::OnClick_FaceBook() { OpenPage(socialPage.Text()); }
void LobbyTopUI::OnClick_Notices() { OpenPage(noticePage.Text()); }
