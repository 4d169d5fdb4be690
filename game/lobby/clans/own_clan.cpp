/*
 * Holds what the clan pages share: texts and colours for grades, ranks and records, and access to
 * the player's stored clan. UpdateClanMembers replaces the stored members with those from the
 * server, and SortedClanMembers returns copies of them in the order that the caller wants. Neither
 * touches the screen, so pages must refresh themselves afterwards.
 */
#include "game/lobby/clans/own_clan.h"

#include <fmt/format.h>

#include "game/common/data/clan_data.h"
#include "game/lobby/clans/pages.h"
#include "game/lobby/clans/texts.h"

using UserInfo::Clan, UserInfo::User;
using enum GradeInClan;

bool IsClanMaster() { return User().clan_in_grade == GRADE_ADMIN; }

std::string ClanGradeName(GradeInClan grade) {
  // Indexed by the grade's value, so the order must follow the enum. Grades outside the range,
  // including GRADE_MAX, give an empty name.
  constexpr int names[] = {Texts::clanApplicant, Texts::clanMember, Texts::clanOfficer, Texts::clanMaster};
  return grade >= GRADE_AWAITER && grade < GRADE_MAX ? GetText(names[size_t(grade)]) : "";
}
Colour ClanGradeColour(GradeInClan grade) {
  if (grade == GRADE_ADMIN) return Colour(1, .7529412f, 0);
  return grade == GRADE_STEP ? Colour(.6156863f, .7647059f, .9019608f) : Colour(1, 1, 1);
}
Colour PresenceColour(bool isHere) { return isHere ? Colour(.49f, .83f, .55f) : Colour(.62f, .68f, .76f); }
std::string LimitGradeName(int limitGrade) {
  constexpr int ranks[] = {51, 56, 59, 63, 66};
  // The five entries have the indexes 0 to 4; any other number gives an empty name.
  return limitGrade >= 0 && limitGrade < int(std::size(ranks)) ? GetText(ranks[limitGrade]) : "";
}

std::string WinsText(uint32_t wins, uint32_t losses) {
  return fmt::format("{}{} {}{}", wins, GetText(Texts::gamesWon), losses, GetText(Texts::gamesLost));
}
// A place of 0 means that there is none.
std::string PlaceText(uint32_t place) { return place ? std::to_string(place) : "-"; }

RoutineOf<bool> UpdateClanMembers() {
  const auto members = co_await AllPages<ClanUserListReq>(&ClanUserListAck::members, &ClanMemberItem::nickName);
  // Membership is checked after the wait, as it may have ended meanwhile. Either failure leaves
  // the stored members alone.
  if (!members || !UserInfo::User().HasClan()) co_return false;
  Clan().clan_member.Clear();
  for (const ClanMemberItem& member : *members) Clan().clan_member[member.nickName] = member;
  // Counted from the stored entries, which are keyed by nickname, so a name listed twice counts
  // once.
  Clan().clan_member_count = uint32_t(Clan().clan_member.Size());
  co_return true;
}

std::vector<ClanMemberItem> SortedClanMembers(ClanMemberOrder isBefore) {
  std::vector<ClanMemberItem> mates;
  for (auto& [name, mate] : Clan().clan_member) mates.push_back(mate);
  // Stable, so members that compare equal keep their stored order.
  std::stable_sort(mates.begin(), mates.end(), isBefore);
  return mates;
}

void ResetClan() {
  Clan() = {};
  UserInfo::MutableUser().clan_name.clear();
  UserInfo::MutableUser().clan_id.clear();
  // Cleared together with the names, so IsClanMaster no longer holds for a clan that is gone.
  UserInfo::MutableUser().clan_in_grade = GRADE_NOCLAN;
}
