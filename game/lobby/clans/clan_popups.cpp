/*
 * Fills two popups, one for a recruiting clan and one for an invitation, and sends the player's
 * request to join. ShowClanInfo first asks the server about the clan and opens the first popup
 * with the reply, while the second is filled from the invitation message itself. Both ways of
 * joining go through SendJoinRequest, which reports a refusal and returns true only when the
 * result is Sent. The callers then show their own success text and close their popup; after a
 * failure the popup stays open.
 */
#include "game/lobby/clans/clan_popups.h"

#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/network/ask.h"
#include "game/common/scenes/util.h"
#include "game/lobby/clans/own_clan.h"
#include "game/lobby/clans/search.h"
#include "game/lobby/clans/texts.h"
#include "game/match/characters/faces.h"

RECORD(Popup_SelectClanInfoUI::ClanInfo_Text, clan_name, initial, clan_master_name, clan_reg_date, clan_member_count,
       all_point, all_rank, clan_limit_grade, clan_introduce, joining)
COMPONENT(Popup_SelectClanInfoUI, UIBase, info, Clan_Join_Req_Button, joinText, OnClick_ClanJoin_Req)
COMPONENT(Popup_Clan_Invite, UIBase, clan_name, initial, clan_member_count, clan_reg_date, total_clan_rank,
          total_clan_game, total_clan_point, invite_user, OnClick_OK)

// Returns nullopt if the clan has been disbanded or there was no reply, after telling the player.
static RoutineOf<std::optional<ClanIntroduceAck>> LoadClanInfo(std::string clan) {
  const auto about = co_await Ask<ClanIntroduceAck>(ClanIntroduceReq{clan});
  // An empty founding date is how a reply marks a disbanded clan. A missing reply is returned from
  // here too, as an empty optional, so that it isn't mistaken for a disbanded clan.
  if (!about || !about->founded.empty()) co_return about;
  OpenTextUI(Texts::clan, clan + " " + GetText(Texts::wasDisbanded));
  co_return std::nullopt;
}

// ---- joining

// Returns false if the clan can't be joined; the player has been told why.
static RoutineOf<bool> SendJoinRequest(ClanJoinReq request) {
  const auto reply = co_await Ask<ClanJoinAck>(request);
  if (!reply) co_return false;
  using enum ClanJoinAck::Result;
  // Full is ambiguous, so the clan is looked up once more. If it is gone, LoadClanInfo has already
  // said so, and showing clanFull as well would be wrong.
  if (reply->result == Full && !co_await LoadClanInfo(request.clan)) co_return false;  // also means disbanded
  ShowResultText(Texts::clan, reply->result,
                 {{RankTooLow, Texts::rankTooLowToJoin},
                  {AskedAlready, Texts::askedAlready},
                  {Full, Texts::clanFull},
                  {TooManyRequests, Texts::tooManyRequests}});
  co_return reply->result == Sent;
}
// If the clan accepts the player at once, that notice directly follows the reply and is shown instead.
Routine AskToJoin(std::string clan) {
  if (!co_await SendJoinRequest({.clan = clan})) co_return;
  // The player's own data tells the two outcomes apart: having a clan by now means that the
  // request was accepted at once.
  if (!UserInfo::User().HasClan()) OpenTextUI(Texts::clan, Texts::askedToJoin);
  UIManager::CloseUI<Popup_SelectClanInfoUI>();
}

// ---- a recruiting clan

Routine ShowClanInfo(std::string clan, std::string master) {
  if (const auto about = co_await LoadClanInfo(clan)) UIManager::ShowUI<Popup_SelectClanInfoUI>(clan, master, *about);
}
void Popup_SelectClanInfoUI::OnOpen(const std::string& clan, const std::string& master, const ClanIntroduceAck& about) {
  info.clan_name->SetText(clan);
  info.initial->SetText(FirstLetter(clan));
  info.clan_master_name->SetText(master);
  info.clan_reg_date->SetText(about.founded);
  info.clan_introduce->SetText(about.introduction.empty() ? GetText(Texts::noIntroduction) : about.introduction);
  info.clan_member_count->SetText(std::to_string(about.members));
  info.all_point->SetText(std::to_string(about.allTime.points));
  info.all_rank->SetText(PlaceText(about.allTime.rank));
  info.clan_limit_grade->SetText(UIUtil::GetLanguageText(Texts::lowestRank, {LimitGradeName(about.limitGrade)}));
  info.joining->Init(about.joinKind);
  joinText->SetText(JoinText(about.joinKind));
  // Somebody who is already in a clan can read the introduction but gets no button to join.
  Show(Clan_Join_Req_Button, !UserInfo::User().HasClan());
}
// The popup keeps the clan's name nowhere but in this label, so the label must hold the bare name,
// without any decoration.
void Popup_SelectClanInfoUI::OnClick_ClanJoin_Req() { Run(AskToJoin(info.clan_name->text)); }

// ---- an invitation

void Popup_Clan_Invite::OnOpen(const ClanInviteAck& from) {
  // Kept for OnClick_OK, which gets no arguments.
  clan = from.clan;
  clan_name->SetText(from.clan);
  initial->SetText(FirstLetter(from.clan));
  clan_member_count->SetText(std::to_string(from.members));
  clan_reg_date->SetText(from.founded);
  invite_user->SetText(from.inviter);
  const ClanInviteAck::Past& past = from.allTime;
  total_clan_rank->SetText(PlaceText(past.rank));
  total_clan_point->SetText(std::to_string(past.points));
  // With 3 wins and 2 losses, this shows 5 games played, followed by the separate counts from
  // WinsText.
  total_clan_game->SetText(std::to_string(past.wins + past.losses) + GetText(Texts::gamesPlayed) + " " +
                           WinsText(past.wins, past.losses));
}
void Popup_Clan_Invite::OnClick_OK() { Run(Join(clan)); }
Routine Popup_Clan_Invite::Join(std::string to) {
  // Unlike AskToJoin, this marks the request as the answer to an invitation, so success means
  // membership and not just a pending request.
  if (!co_await SendJoinRequest({.clan = to, .invited = 1})) co_return;
  OpenTextUI(Texts::welcomeToClan, Texts::nowMember);
  // The player's clan has changed, so its record is requested anew. Nothing here waits for it.
  Send(ClanInfoReq{});
  OnClose();
}
