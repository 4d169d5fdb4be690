#include "game/lobby/rooms/select_map_ui.h"

#include "game/common/data/mode_texts.h"
#include "game/common/network/game_net.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/rooms/texts.h"
#include "messages/maps.h"
#include "messages/rooms.h"

COMPONENT(MapOption, Component, picture, mapName, selectImage, blockImage, OnClick_MapSelect)
COMPONENT(Popup_SelectMapUI, UIBase, slot, mapOption, OnClick_MapSelectOK)

void MapOption::Init(uint8_t which, bool blocked) {
  map = which;
  UIBase::ShowPicture(*picture, UIBase::GetImage(map, "MapImage", 0));
  mapName->SetText(MapName(map));
  Show(blockImage, blocked);
  object().Get<Button>()->SetInteractable(!blocked);
}
void MapOption::OnClick_MapSelect() { object().GetInAncestors<Popup_SelectMapUI>()->Select(map); }

void Popup_SelectMapUI::OnOpen(EGameModeType mode, uint8_t map) {
  options.Fill(slot, mapOption, gameMaps,
               [&](MapOption& option, const GameMap& map) { option.Init(map.number, !IsPlayedOn(mode, map.number)); });
  Select(map);
}
void Popup_SelectMapUI::Select(uint8_t map) {
  mapIndex = map;
  for (auto& option : options) Show(option->selectImage, option->map == map);
}
void Popup_SelectMapUI::OnClick_MapSelectOK() {
  if (mapIndex == 0) return OpenTextUI(Texts::notice, Texts::chooseMap);
  Send(ChangeGameMapReq{mapIndex});
  OnClose();
}
