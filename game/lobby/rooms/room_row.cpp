#include "game/lobby/rooms/room_row.h"

#include "game/common/data/language.h"
#include "game/common/data/mode_texts.h"
#include "game/common/scenes/util.h"
#include "game/lobby/rooms/room_list_ui.h"
#include "game/lobby/rooms/texts.h"

COMPONENT(WaitingRoomOBJ, Component, LocationText, ModeText, TitleText, LeaderText, PersonnelText, StateText,
          IntrudeText, modeImage, emblemImage, players, places, roomOutObj, lockImage, selected, autoFire,
          OnClick_Select)

bool CanBeJoined(const Room_Info& room) {
  const bool practice = room.game_type == EGameModeType::MODETYPE_TRAINING;
  if (room.currentuser_count == room.maxuser_count || room.room_status == Room_Info::Loading) return false;
  return room.room_status != Room_Info::Playing || (room.room_intrude && !practice);
}

void WaitingRoomOBJ::Init(const Room_Info& room) {
  info = room;
  LocationText->SetText(fmt::format("{} - {}", Util::DisplayedChannel(), info.room_id));
  ModeText->SetText(ModeName(info.game_type));
  UIBase::ShowPicture(*modeImage, UIBase::GetImage(int(info.game_type), "ModeImage", 0));
  TitleText->SetText(info.room_name);
  LeaderText->SetText(info.captain);
  UIBase::ShowPicture(*emblemImage, UIBase::GetBadge(info.captain_emblem_id, "EmblemImage"));
  PersonnelText->SetText(fmt::format("{} / {}", info.currentuser_count, info.maxuser_count));
  constexpr float seats = 16;  // number of seats in the picture
  players->SetFill(float(info.currentuser_count) / seats);
  places->SetFill(float(info.maxuser_count) / seats);
  StateText->SetText(info.room_status > Room_Info::Playing ? "??????" : GetText(Texts::waiting + info.room_status));
  IntrudeText->SetText(GetText(info.room_intrude ? Texts::allowed : Texts::notAllowed));
  IntrudeText->SetColour(info.room_intrude ? Colour(0, 1, 0) : Colour(1, .92156863f, .015686275f));
  Show(lockImage, info.room_private);
  Show(autoFire[0], info.autoFire);
  Show(autoFire[1], !info.autoFire);
  const bool open = CanBeJoined(info);
  Show(roomOutObj, !open);
  object().Get<Button>()->SetInteractable(open);
  object().SetActive(true);
}
void WaitingRoomOBJ::Reset() {
  info = {};
  firstTapAt.reset();
  Hide(selected);
  object().SetActive(false);
}

void WaitingRoomOBJ::OnClick_Select() {
  constexpr double doubleTapTime = 1.5;
  auto list = object().GetInAncestors<Lobby_WaitingRoomUI>();
  list->Select(info.room_id);
  const bool isSecond = firstTapAt && Time::now - *firstTapAt <= doubleTapTime;
  firstTapAt = isSecond ? std::nullopt : std::optional(Time::now);
  if (isSecond) list->OnClick_GoRoom();
}

int RoomFilter::Score(const Room_Info& room) const {
  constexpr FILTER_STATE states[] = {FILTER_STATE::WAITING, FILTER_STATE::LOADING, FILTER_STATE::PLAYING};
  std::vector<bool> matches;  // one entry for each filter in use
  if (mode != FILTER_GAMEMODE::ALL) matches.push_back(EGameModeType(mode) == room.game_type);
  if (state != FILTER_STATE::ALL)
    matches.push_back(room.room_status <= Room_Info::Playing && states[room.room_status] == state);
  if (lateJoin != FILTER_INTRUSION::ALL)
    matches.push_back(room.room_intrude == (lateJoin == FILTER_INTRUSION::POSSIBLE));
  if (matches.size() == 3) return matches[0] ? 1 + 2 * matches[1] + matches[2] : 0;
  return matches.size() == 2 ? 2 * matches[0] + matches[1] : matches.size() == 1 && matches[0];
}
