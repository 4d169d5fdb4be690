#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/ui_base.h"
#include "messages/modes.h"

// The settings of a new room. The available options depend on the channel and on the other settings.
struct Popup_CreateRoomUI : UIBase {
  Ref<InputField> room_name, room_Password;
  Ref<Object> normal, clan;  // one for each kind of channel
  std::vector<Ref<Toggle>> modes, clanModes, counts, clanCounts;
  Ref<Toggle> isPrivate, autoFire, intrude, teamSwap, observers, inGameView;
  Ref<Toggle> tracers;  // has no effect
  Ref<Label> about;     // describes the mode, or says what the player lacks for it

  void OnOpen() override;
  void OnClick_GameType(int to, bool on);
  void OnClick_GameMaxCount(int to, bool on);
  void OnClick_PublicORPrivate(bool on);
  void OnClick_AutoFireOnOff();
  void OnClick_OBserver(bool on);
  void OnClick_CreateRoom();

 private:
  void UpdateOptions();
  EGameModeType mode = EGameModeType::MODETYPE_SINGLE;
  int count = 0;
};
