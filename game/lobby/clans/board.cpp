#include "game/lobby/clans/board.h"

#include "game/common/data/clan_data.h"
#include "game/common/data/language.h"
#include "game/lobby/clans/management.h"
#include "game/lobby/clans/own_clan.h"
#include "game/lobby/clans/texts.h"
#include "game/lobby/people/profile.h"
#include "game/match/characters/faces.h"

COMPONENT(ClanMateOBJ, Component, face, rank, nickname, OnClick)
COMPONENT(ClanBoard, Component, normalPage, people, uiClanNotice, masterPage, mate)

void ClanMateOBJ::Init(const ClanMemberItem& member) {
  face->SetSprite(FaceOf(member.nickName));
  rank->SetSprite(UIBase::GetImage(member.rank, "RankImage", 120));
  nickname->SetText(member.nickName);
  nickname->SetColour(PresenceColour(member.channelID));
}
void ClanMateOBJ::OnClick() { ShowProfile(nickname->text); }

void ClanBoard::Init() {
  const std::string& notice = UserInfo::Clan().clan_topic;
  uiClanNotice->SetText(notice.empty() ? GetText(Texts::noClanNotice) : notice);
  uiClanNotice->SetColour(notice.empty() ? Colour(.5f, .5f, .5f) : Colour(1, 1, 1));
  Show(normalPage, !IsClanMaster());
  Show(masterPage, IsClanMaster());
  masterPage->Init();
}
// Online members first.
void ClanBoard::ShowPeople() {
  constexpr size_t maxShown = 7;
  auto members = SortedClanMembers([](const ClanMemberItem& one, const ClanMemberItem& other) {
    const bool here = one.channelID, otherHere = other.channelID;
    return here == otherHere ? one.gradeInClan > other.gradeInClan : here;
  });
  if (members.size() > maxShown) members.resize(maxShown);
  mates.Fill(people, mate, members);
}
