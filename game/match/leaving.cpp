#include "game/match/leaving.h"

#include "game/data/user_info.h"
#include "game/match/network_ingame.h"
#include "game/match/results.h"
#include "game/match/texts.h"
#include "game/messages/match_rounds.h"
#include "game/network/game_net.h"
#include "game/scenes/load_scene_manager.h"
#include "game/scenes/util.h"
#include "game/ui/message_boxes.h"

void LeaveRoomAndMatch() {
  Network_Ingame::DisconnectDedicate();
  Send(ExitGameReq{});
  UserInfo::Room().Init();
  if (Util::CurrentGameMode != EGameModeType::MODETYPE_TRAINING) SendWear();
}
void LeaveMatch() {
  LeaveRoomAndMatch();
  LoadSceneManager::instance->LoadScene(eSceneType::Lobby);
}
void LoseMatch() {
  OpenTextUI(Texts::notice, Texts::matchLost, TextUIType::Netwrok, [](bool) { LeaveMatch(); });
}
