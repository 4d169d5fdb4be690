#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/rows.h"
#include "game/common/ui/ui_base.h"
#include "messages/modes.h"

struct Popup_SelectMapUI;

struct MapOption : Component {
  Ref<Image> picture;
  Ref<Label> mapName;
  Ref<Object> selectImage, blockImage;  // selected; not available in this mode
  void Init(uint8_t which, bool blocked);
  void OnClick_MapSelect();
  uint8_t map = 0;
};

// Lets the captain choose the room's map.
struct Popup_SelectMapUI : UIBase {
  Ref<Object> slot;  // parent of the maps
  Prototype<MapOption> mapOption;

  void OnOpen(EGameModeType mode, uint8_t map);
  void Select(uint8_t map);
  void OnClick_MapSelectOK();

 private:
  Rows<MapOption> options;
  uint8_t mapIndex = 0;
};
