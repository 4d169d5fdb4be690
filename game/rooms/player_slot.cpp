#include "game/rooms/player_slot.h"

#include "game/data/language.h"
#include "game/data/user_info.h"
#include "game/rooms/enter_room_ui.h"

COMPONENT(PlayerSlotData, UIBase, member, SlotOff, teamMark, captainObj, mine, chosen, rankImage, emblemImage,
          titleImage, countryImage, nickText, clanText, stateText, profileButton, OnClick_PlayerObject,
          OnClick_RequestProfile)

namespace {
struct State {
  int text = 0;
  Colour colour;
};
State StateOf(const XQ_GAMEROOM_USERINFO& who) {
  const Colour green{.37f, .84f, .55f}, grey{.62f, .68f, .76f};
  switch (StatusType(who.ready)) {
    case StatusType::Ready:
      return who.captain ? State{} : State{5220, green};
    case StatusType::Loading:
    case StatusType::Ingame:
    case StatusType::LoadingEnd:
      return {5230, grey};
    case StatusType::Inventory:
      return {5231, grey};
    case StatusType::Other:
      return {1972, grey};
    default:
      return {};
  }
}
Asset<Picture> Badge(int number,
                     const char* kind) {  // number 0 stands for none, of which sixteen would only be in the way
  auto badge = number ? UIBase::GetImage(number, kind, 0) : nullptr;
  return badge || !number ? badge : UIBase::GetImage(0, kind, 0);
}
}  // namespace

void PlayerSlotData::ShowFree(bool open) {
  user = 0;
  Hide(member);
  Choose(0);
  Show(SlotOff, !open);
  object().Get<Button>()->SetInteractable(open);
}
void PlayerSlotData::Init(const XQ_GAMEROOM_USERINFO& who) {
  user = who.id;
  Show(member);
  Hide(SlotOff);
  object().Get<Button>()->SetInteractable(true);
  ShowPicture(*rankImage, GetImage(who.rank, "RankImage", 66));
  ShowPicture(*emblemImage, Badge(who.emblem_id, "EmblemImage"));
  ShowPicture(*titleImage, Badge(who.title_id, "TitleImage"));
  ShowPicture(*countryImage, GetFlag(who.nCode));
  nickText->SetText(who.nickname);
  nickText->SetColour(NicknameColour(who.color_nickname));
  clanText->SetText(who.clan_name);
  Show(captainObj, who.captain);
  Show(mine, who.id == UserInfo::User().id);
  const State state = StateOf(who);
  stateText->SetText(state.text ? GetText(state.text) : "");
  stateText->SetColour(state.colour);
}
void PlayerSlotData::Choose(uint16_t chosenUser) {
  const bool on = user && user == chosenUser;
  Show(chosen, on);
  Show(profileButton, on);
}

void PlayerSlotData::OnClick_PlayerObject() { object().GetAbove<Lobby_EnterRoomUI>()->SeatPressed(*this); }
void PlayerSlotData::OnClick_RequestProfile() { object().GetAbove<Lobby_EnterRoomUI>()->RequestProfile(); }
