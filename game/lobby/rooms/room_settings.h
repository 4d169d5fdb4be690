#pragma once
#include "engine/ui/widgets.h"
#include "game/ground/ui/ui_base.h"
#include "messages/modes.h"

// What is played in the room and how. The captain chooses, the others read. What was chosen is shown once the server
// agrees.
struct GameRoom_Mode : UIBase {
  Ref<Object> captains, members;  // the controls of the one, the texts of the others
  Ref<DropDown> modeBox, conditionBox;
  Ref<Toggle> autoFire, intrude, teamSwap;
  Ref<Label> modeText, conditionText, autoFireText, intrudeText, teamSwapText, mapNameText, missionText;
  Ref<Image> mapImage;
  Ref<Object> mapChange;  // says that a press changes the map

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
  std::vector<EGameModeType> modes;  // as the box offers them
};
