#include "game/hud/in_game_ui.h"

#include "game/data/user_info.h"
#include "game/hud/result_ui.h"
#include "game/rooms/game_modes.h"
#include "game/scenes/load_scene_manager.h"
#include "game/ui/ui_manager.h"

COMPONENT(OptionUI, Component)
COMPONENT(AimUI, Component)
COMPONENT(WeaponInfoUI, Component)
COMPONENT(WeaponChangeUI, Component)
COMPONENT(GrenadeModeUI, Component)
COMPONENT(ScoreUI, Component)
COMPONENT(MiniScoreUI, Component)
COMPONENT(KillLogUI, Component)
COMPONENT(MissionUI, Component, BlastingMissionTimer, BombInstall, BombRemoval, PlunderObjBtn, PlunderImg, ResultMessage,
          Blue_BlastingMissionBar, Red_BlastingMissionBar, Blue_BlastingMissionMessage, Red_BlastingMissionMessage, T_min, T_sec,
          BombTimerBg)
COMPONENT(ResultUI, UIBase)
COMPONENT(InGameUI, UIBase, scoreUI, miniScoreUI, killLogUI, weaponInfoUI, missionUI, optionUI, joystickUI, mapName, BackToLobby)

void InGameUI::OnCreate() {
  UIBase::OnCreate();
  instance = this;
}
void InGameUI::OnOpen() {
  UIBase::OnOpen();
  const GameRoomData& room = UserInfo::Room();
  if (mapName) mapName->SetText(room.room_id ? MapName(room.map) : NameOf(LoadSceneManager::instance->currentScene));
  UIManager::CloseUI(eUItype::LoadingUI);
}
void InGameUI::BackToLobby() {
  UserInfo::Room().success_played_game = true;
  LoadSceneManager::instance->LoadScene(eSceneType::Lobby);
}
