#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/ui_base.h"
#include "messages/modes.h"

// The mode, map and settings of the room. The captain has controls, the others only see texts. A choice is shown once
// the server has confirmed it.
struct GameRoom_Mode : UIBase {
  Ref<Object> captains, members;  // the captain's controls, the others' texts
  Ref<DropDown> modeBox, conditionBox;
  Ref<Toggle> autoFire, intrude, teamSwap;
  Ref<Label> modeText, conditionText, autoFireText, intrudeText, teamSwapText, mapNameText, missionText;
  Ref<Image> mapImage;
  Ref<Object> mapChange;  // hint that a press changes the map

  void Init();  // shows the room's record
  void OnClick_ModeChange(int option);
  void OnClick_ModeConditionChange(int option);
  void OnClick_ModeOptionChange();  // whether the teams change sides
  void OnClick_Third();             // auto-fire
  void OnClick_Intrude();
  void OnClick_MapChange();

 private:
  template <class Request>
  void Ask(const Request& change);
  std::vector<EGameModeType> modes;  // in the order of modeBox
};
