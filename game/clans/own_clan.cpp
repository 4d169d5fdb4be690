#include "game/clans/own_clan.h"

#include "game/clans/pages.h"
#include "game/clans/texts.h"
#include "game/data/user_info.h"

using UserInfo::Clan, UserInfo::User;
using enum GradeInClan;

bool HasClan() { return User().clan_in_grade > GRADE_AWAITER; }
bool IsClanMaster() { return User().clan_in_grade == GRADE_ADMIN; }

std::string ClanGradeName(GradeInClan grade) {
  constexpr int names[] = {Texts::clanApplicant, Texts::clanMember, Texts::clanOfficer, Texts::clanMaster};
  return grade >= GRADE_AWAITER && grade < GRADE_MAX ? GetText(names[size_t(grade)]) : "";
}
Colour ClanGradeColour(GradeInClan grade) {
  if (grade == GRADE_ADMIN) return Colour(1, .7529412f, 0);
  return grade == GRADE_STEP ? Colour(.6156863f, .7647059f, .9019608f) : Colour(1, 1, 1);
}
std::string LimitGradeName(int limitGrade) {
  constexpr int ranks[] = {51, 56, 59, 63, 66};
  return limitGrade >= 0 && limitGrade < int(std::size(ranks)) ? GetText(ranks[limitGrade]) : "";
}

RoutineOf<bool> LearnClanMates() {
  const auto members = co_await AllPages<ClanUserListReq>(&ClanUserListAck::members, &ClanMemberItem::nickName);
  if (!members || !HasClan()) co_return false;
  Clan().clan_member.Clear();
  for (const ClanMemberItem& member : *members) Clan().clan_member[member.nickName] = member;
  co_return true;
}

void ForgetClan() {
  Clan() = {};
  User().clan_name.clear();
  User().clan_id.clear();
  User().clan_in_grade = GRADE_NOCLAN;
}
