#include "game/lobby/common/lobby_top_ui.h"

#include "game/common/data/limited_sum.h"
#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/network/ask.h"
#include "game/lobby/chat/chatting_system.h"
#include "game/lobby/common/screens.h"
#include "game/lobby/common/side_menu.h"
#include "messages/friends.h"

struct LobbyFriendsUI;
struct Lobby_MainUI;

COMPONENT(LobbyTopUI, UIBase, bottomMenu, buttomRightMenu, propertyBox, menuBox, exitBtn, corner, sideMenu,
          defultChattingBox, chattingObj, exitButtonText, uiGold, uiClanCoin, uiCash, remainMailText, remainMailText2,
          topFriendAlarmObj, menuAlarm, attendanceNoticeObj, passNoticeObj, noticePoint, OnClick_Menu, OnClick_Shop,
          OnClick_Event, OnClick_Inventory, OnClick_BattlePass, OnClick_Discount, OnClick_WarHorseEvent,
          OnClick_MailBox, OnClick_GotoWaitingRoom, OnClick_Back, OnClick_Recharging)

void LobbyTopUI::OnCreate() {
  TLanguageManager::changed.Add(this, [this] { UpdateBackButton(); });
  UIManager::opening.Add(this,
                         [this](const ScreenName& type, bool isOpenAlready) { OnScreenOpening(type, isOpenAlready); });
}
void LobbyTopUI::OnOpen() {
  object().SetSibling(0);  // below popups that opened while the lobby was loading
  UpdateMoney();
  UpdateMarks();
  LayoutFor(*FindLobbyScreen(ScreenOf<Lobby_MainUI>()));
  Send(MessengerGetRequestUserFriendListReq{});
  for (Routine& routine : std::exchange(pending, {})) Run(std::move(routine));
}

void LobbyTopUI::Frame() {
  UpdateMoney();
  UpdateMarks();
}
void LobbyTopUI::OnClick_Menu(bool forced) { sideMenu->Open(!forced && !sideMenu->IsOpen()); }

// ---- money and notification marks

void LobbyTopUI::UpdateMoney() {
  const LobbyUserData& user = UserInfo::User();
  const std::array now = {LimitedSum(user.salary, -user.earnedSp), user.clan_coin, user.cash};
  if (now == money) return;
  money = now;
  uiGold->SetText(GetMoneyToString(now[0]));
  uiGold->SetColour(user.earnedSp ? Colour(1, .69f, .13f) : Colour());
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
  Show(attendanceNoticeObj, user.attendanceWaits || user.missionsWait || user.CanOpenSupplyBox());
  Show(passNoticeObj, user.passWaits);
}

// ---- notices

void LobbyTopUI::CreateNoticeObject(const std::string& text, bool is_center) {
  if (is_center) return void(UIManager::OpenUI<Popup_NoticeText>(text, object(), -136, 2.5f));
  if (const auto notice = UIManager::OpenUI<Popup_NoticeText>(text, *noticePoint, 0, 10, Popup_NoticeText::line))
    notice->object().SetParent(UIManager::instance->DynamicCanvas, Object::Keep::World);  // popups cover the bar
}
