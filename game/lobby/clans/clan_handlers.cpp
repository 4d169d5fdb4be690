// Changes to the player's clan and to their membership.
#include "game/common/data/clan_data.h"
#include "game/common/data/texts.h"
#include "game/common/network/ask.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/button_sound.h"
#include "game/lobby/clans/clan_popups.h"
#include "game/lobby/clans/lobby_clan_ui.h"
#include "game/lobby/clans/members.h"
#include "game/lobby/clans/own_clan.h"
#include "game/lobby/clans/record.h"
#include "game/lobby/clans/texts.h"
#include "game/lobby/common/news.h"
#include "game/lobby/rooms/enter_room_ui.h"
#include "messages/rooms.h"

namespace {
using UserInfo::Clan, UserInfo::User;

void UpdateRoomMember(const std::string& nickname, const std::string& clan) {
  for (auto& [id, member] : UserInfo::Room().room_userdata)
    if (member.nickname == nickname) member.clan_name = clan;
  ShowMembers();
}
void LeaveOwnClan() {
  ResetClan();
  UpdateRoomMember(User().nick, "");
}
// Resets the clan screen, because a question about the old state must not be answered in the new one.
void ResetScreen() {
  if (User().HasClan()) UIManager::CloseUI<Popup_SelectClanInfoUI, Popup_Clan_Invite>();  // they offer to join
  if (auto screen = UIManager::GetOpen<LobbyClanUI>()) screen->OnOpen();
}

void OnOwnClan(const OwnClanNotice& notice) {
  static_cast<OwnClanNotice&>(Clan()) = notice;
  if (Clan().clan_topic == "0") Clan().clan_topic.clear();
  UserInfo::MutableUser().clan_name = UserInfo::MutableUser().clan_id = notice.clan_name;
  UpdateRoomMember(User().nick, notice.clan_name);
  if (auto screen = UIManager::GetOpen<LobbyClanUI>()) screen->ShowClan();
}

void StoreGrade(const std::string& digit) {
  for (GradeInClan grade : {GradeInClan::GRADE_REGULAR, GradeInClan::GRADE_STEP, GradeInClan::GRADE_ADMIN})
    if (digit == std::to_string(int(grade))) UserInfo::MutableUser().clan_in_grade = grade;
}
std::string ApplyNotice(const ClanPopupNotice& notice) {  // returns the text for the player
  switch (notice.reason) {
    case ClanPopupNotice::Joined:
      UserInfo::MutableUser().clan_in_grade = GradeInClan::GRADE_REGULAR;
      UserInfo::MutableUser().clan_name = UserInfo::MutableUser().clan_id = Clan().clan_name = notice.text;
      UpdateRoomMember(User().nick, notice.text);
      return notice.text + " " + GetText(Texts::youAreMember);
    case ClanPopupNotice::Left:
      LeaveOwnClan();
      return GetText(Texts::youLeftClan);
    case ClanPopupNotice::Closed:
      LeaveOwnClan();
      return notice.text + " " + GetText(Texts::wasDisbanded);
    case ClanPopupNotice::Removed:
      LeaveOwnClan();
      return GetText(Texts::youWereRemoved);
    case ClanPopupNotice::NewGrade:
      StoreGrade(notice.text);
      return UIUtil::GetLanguageText(Texts::yourNewGrade, {ClanGradeName(User().clan_in_grade)});
    case ClanPopupNotice::ClosedByMaster:
      return GetText(Texts::disbandedByMaster);
  }
  return "";
}
void OnNews(const ClanPopupNotice& notice) {
  const std::string text = ApplyNotice(notice);
  if (text.empty()) return;
  ResetScreen();
  if (Util::IsIngame() && notice.reason == ClanPopupNotice::ClosedByMaster)
    return OpenTextUI(Texts::clan, text);  // the only news that can't wait for the end of a match
  TellInLobby(Texts::clan, text, "clan_news");
}
void OnClosed(const ClanCloseNotice&) {
  LeaveOwnClan();
  ResetScreen();
}

// Handled here instead of where the request is sent, because these replies count even after its timeout.
void OnFounded(const ClanCreateAck& reply) {
  if (!reply.founded) return TellInLobby(Texts::clan, Texts::clanNotFounded);
  TellInLobby(Texts::clan, Texts::clanFounded, "clan_news");
  UserInfo::MutableUser().clan_in_grade = GradeInClan::GRADE_ADMIN;
  ResetScreen();
}
void OnDisbanded(const ClanCloseAck& reply) {
  if (reply.result != ClanCloseAck::Closed) return TellInLobby(Texts::clan, Texts::clanNotDisbanded);
  LeaveOwnClan();
  ResetScreen();
}

void OnNewMember(const MessengerExAddClanMemberNotice& notice) {
  if (!Clan().clan_member.Has(notice.nickname)) ++Clan().clan_member_count;
  Clan().clan_member[notice.nickname] = {.nickName = notice.nickname,
                                         .serverID = notice.server,
                                         .channelID = notice.channel,
                                         .roomID = notice.room,
                                         .gradeInClan = GradeInClan::GRADE_REGULAR};
  UpdateRoomMember(notice.nickname, Clan().clan_name);
  if (auto screen = UIManager::GetOpen<LobbyClanUI>()) screen->ShowMembers();
}

void OnMemberOfRoom(const PlatformClanJoinNotice& notice) { UpdateRoomMember(notice.nickname, notice.clan); }
void OnLeaver(const PlatformClanCloseNotice& notice) {  // a member of the room or of the clan
  UpdateRoomMember(notice.nickname, "");
  if (!Clan().clan_member.Remove(notice.nickname)) return;
  --Clan().clan_member_count;
  if (auto screen = UIManager::GetOpen<LobbyClanUI>()) screen->ShowMembers();
}

// They arrive with each page of the member list, before or after it.
void OnRecords(const ClanUserListKdaNotice& notice) {
  for (const ClanMemberKDAItem& record : notice.members) Clan().clan_record[record.nickName] = record;
  if (auto screen = UIManager::GetOpen<LobbyClanUI>())
    screen->object().Each<ClanMemberOBJ>([](ClanMemberOBJ& row) { row.ShowRecord(); }, false);
}
void OnRecord(const ClanFightRecordAck& reply) {
  if (auto screen = UIManager::GetOpen<LobbyClanUI>()) screen->record->ShowRecord(reply.allTime);
}
void OnBest(const ClanTopRecordUserNotice& notice) {
  if (auto screen = UIManager::GetOpen<LobbyClanUI>()) screen->record->ShowBest(notice.allTime);
}

void OnInvited(const ClanInviteAck& invitation) {
  ShowInLobby(ScreenOf<Popup_Clan_Invite>(), invitation.clan, [invitation] {
    if (User().HasClan()) return;  // the player has joined another clan since then
    UIManager::OpenUI<Popup_Clan_Invite>(invitation);
    RaiseSpinner();  // the player may be changing the server
    PlayLobbySound("message");
  });
}
void OnInvite(const PlatformClanInviteAck& reply) {
  using enum PlatformClanInviteAck::Result;
  ShowResultText(Texts::notice, reply.result,
                 {{Sent, Texts::clanInvitationSent},
                  {Refused, Texts::clanInvitationRefused},
                  {NotThisOne, Texts::cannotBeInvited},
                  {NotNow, Texts::cannotInviteNow}});
}
void OnCheck(const ClanCheckAck& checked) {
  if (checked.hasClan) return;
  Send(ClanInviteReq{checked.user});
  OpenTextUI(Texts::notice, Texts::clanInvitationSent);
}
}  // namespace

const Handlers clanHandlers = {On<OnInvite>(),  On<OnCheck>(),  On<OnNewMember>(),
                               On<OnRecords>(), On<OnRecord>(), On<OnBest>()};
const Handlers clanHandlersAnywhere(Handlers::Lobby | Handlers::Match,
                                    {On<OnOwnClan>(), On<OnFounded>(), On<OnDisbanded>(), On<OnClosed>(),
                                     On<OnMemberOfRoom>(), On<OnLeaver>()});
const Handlers clanNewsHandlers(Handlers::Title | Handlers::Lobby | Handlers::Match, {On<OnNews>(), On<OnInvited>()});
