#include "game/lobby/rooms/player_slot.h"

#include "game/common/data/language.h"
#include "game/common/data/user_info.h"
#include "game/lobby/rooms/enter_room_ui.h"
#include "game/lobby/rooms/texts.h"
#include "game/match/characters/faces.h"

COMPONENT(PlayerSlotData, UIBase, member, free, teamMark, captainObj, readyObj, mine, chosen, face, clanText, stateText,
          profileButton, OnClick_PlayerObject, OnClick_RequestProfile)

namespace {
struct State {
  int text = 0;
  Colour colour;
};
State StateOf(const XQ_GAMEROOM_USERINFO& who) {
  const Colour green{.37f, .84f, .55f}, grey{.62f, .68f, .76f};
  switch (who.ready) {
    case StatusType::Ready:
      return who.captain ? State{} : State{Texts::ready, green};
    case StatusType::Loading:
    case StatusType::Ingame:
    case StatusType::LoadingEnd:
      return {Texts::inMatch, grey};
    case StatusType::Inventory:
      return {Texts::inInventory, grey};
    case StatusType::Other:
      return {Texts::waiting, grey};
    default:
      return {};
  }
}
}  // namespace

void PlayerSlotData::ShowFree(bool open) {
  user = 0;
  Hide(member);
  Show(free);
  Choose(0, false);
  object().SetActive(open);
}
void PlayerSlotData::Init(const XQ_GAMEROOM_USERINFO& who) {
  user = who.id;
  Show(member);
  Hide(free);
  object().SetActive(true);
  face->SetSprite(FaceOf(who.nickname));
  member->Init({who.rank, who.emblem_id, who.title_id, who.nCode, who.nickname, who.color_nickname});
  clanText->SetText(who.clan_name);
  Show(captainObj, who.captain);
  Show(mine, who.id == UserInfo::User().id);
  const State state = StateOf(who);
  Show(readyObj, state.text == Texts::ready);
  stateText->SetText(state.text ? GetText(state.text) : "");
  stateText->SetColour(state.colour);
  constexpr float flagAndEdges = 72, gap = 12;
  Rect beside = *clanText->object().GetRect();
  beside.size.x = -flagAndEdges - (state.text ? stateText->PreferredSize().x + gap : 0);
  clanText->object().SetRect(beside);
}
void PlayerSlotData::Choose(uint16_t chosenUser, bool offersProfile) {
  const bool on = user && user == chosenUser;
  Show(chosen, on);
  Show(profileButton, on && offersProfile);
}

void PlayerSlotData::OnClick_PlayerObject() { object().GetInAncestors<Lobby_EnterRoomUI>()->SeatPressed(*this); }
void PlayerSlotData::OnClick_RequestProfile() { object().GetInAncestors<Lobby_EnterRoomUI>()->RequestProfile(); }
