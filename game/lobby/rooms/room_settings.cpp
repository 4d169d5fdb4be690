#include "game/lobby/rooms/room_settings.h"

#include <algorithm>

#include "game/common/data/mode_texts.h"
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/rooms/select_map_ui.h"
#include "game/lobby/rooms/texts.h"
#include "messages/rooms.h"

COMPONENT(GameRoom_Mode, UIBase, captains, members, modeBox, conditionBox, autoFire, intrude, teamSwap, modeText,
          conditionText, autoFireText, intrudeText, teamSwapText, mapNameText, missionText, mapImage, mapChange,
          OnClick_ModeChange, OnClick_ModeConditionChange, OnClick_ModeOptionChange, OnClick_Third, OnClick_Intrude,
          OnClick_MapChange)

using enum EGameModeType;

namespace {
using UserInfo::Room;

std::vector<EGameModeType> AvailableModes() {
  const EGameModeType now = Room().room_type;
  if (now == MODETYPE_TRAINING) return {now};
  std::vector modes = {MODETYPE_SINGLE, MODETYPE_TEAM, MODETYPE_TEAMSLAYER, MODETYPE_SNIPER, MODETYPE_EVENT};
  if (Util::IsClanChannelType()) modes = {MODETYPE_CLAN};
  if (std::find(modes.begin(), modes.end(), now) == modes.end()) modes.push_back(now);
  return modes;
}
template <class T, class Name>
void FillDropDown(DropDown& box, const std::vector<T>& values, T value, Name name) {
  std::vector<std::string> options;
  for (T one : values) options.push_back(name(one));
  box.SetOptions(std::move(options));
  const auto at = std::find(values.begin(), values.end(), value);
  box.SetQuietly(at == values.end() ? 0 : int(at - values.begin()));
}
}  // namespace

void GameRoom_Mode::Init() {
  const GameRoomData& room = Room();
  const bool mayChange = Util::IsCaptain(UserInfo::User().id) && room.room_status == Room_Info::Waiting;
  const bool clans = IsForClans(room.room_type);
  auto conditionName = [&](int condition) { return ConditionText(condition, room.room_type); };
  Show(captains, mayChange);
  Show(members, !captains->IsActive());
  modes = AvailableModes();
  FillDropDown(*modeBox, modes, room.room_type, ModeName);
  FillDropDown(*conditionBox, VictoryConditions(room.room_type), room.condition, conditionName);
  autoFire->SetQuietly(room.autoFire);
  const bool isPractice = room.room_type == MODETYPE_TRAINING;
  autoFire->SetInteractable(!isPractice && !clans && room.room_type != MODETYPE_SNIPER && !Util::IsForBeginners());
  intrude->SetQuietly(room.intrude);
  intrude->SetInteractable(!isPractice && !clans && !room.observer);
  teamSwap->SetQuietly(room.teamswap);
  teamSwap->SetInteractable(!isPractice);

  modeText->SetText(ModeName(room.room_type));
  // After a mode change, the old condition may not be available any more.
  const std::vector<uint8_t>& conditions = VictoryConditions(room.room_type);
  const bool isValid =
      conditions.empty() || std::find(conditions.begin(), conditions.end(), room.condition) != conditions.end();
  conditionText->SetText(conditionName(isValid ? room.condition : conditions.front()));
  autoFireText->SetText(GetText(room.autoFire ? Texts::on : Texts::off));
  intrudeText->SetText(GetText(room.intrude ? Texts::allowed : Texts::notAllowed));
  teamSwapText->SetText(GetText(room.teamswap ? Texts::on : Texts::off));

  ShowPicture(*mapImage, GetImage(room.map, "MapImage", 0));
  mapNameText->SetText(MapName(room.map));
  missionText->SetText(MissionText(room.room_type, room.map));
  Show(mapChange, mayChange && room.room_type != MODETYPE_EVENT);
}

// Resets the control until the server confirms the change.
template <class Request>
void GameRoom_Mode::Ask(const Request& change) {
  Send(change);
  Init();
}
void GameRoom_Mode::OnClick_ModeChange(int option) {
  const EGameModeType mode = modes.at(size_t(option));
  if (mode == MODETYPE_SNIPER) Send(ChangeThirdViewReq{false});
  Ask(ChangeGameTypeReq{mode});
}
void GameRoom_Mode::OnClick_ModeConditionChange(int option) {
  Ask(ChangeVictoryConditionReq{VictoryConditions(Room().room_type).at(size_t(option))});
}
void GameRoom_Mode::OnClick_ModeOptionChange() { Ask(ChangeTeamSwapReq{!Room().teamswap}); }
void GameRoom_Mode::OnClick_Third() { Ask(ChangeThirdViewReq{!Room().autoFire}); }
void GameRoom_Mode::OnClick_Intrude() { Ask(ChangeIntrudeReq{!Room().intrude}); }
void GameRoom_Mode::OnClick_MapChange() {
  if (!mapChange->IsActive()) return;  // not available to the player
  UIManager::OpenUI<Popup_SelectMapUI>(Room().room_type, Room().map);
}
