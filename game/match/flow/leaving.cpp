#include "game/match/flow/leaving.h"

#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/message_boxes.h"
#include "game/match/flow/ingame.h"
#include "game/match/flow/network_ingame.h"
#include "game/match/flow/results.h"
#include "game/match/flow/texts.h"
#include "messages/match_rounds.h"

void LeaveRoomAndMatch() {
  const bool isOver = Ingame::instance && Ingame::instance->end.HasEnded();
  if (isOver) Ingame::instance->end.SendMatchResults();
  const bool takesPart = Ingame::instance && Ingame::instance->entry.TakesPart();
  Network_Ingame::DisconnectDedicate();
  Send(ExitGameReq{});
  if (!isOver && takesPart && Util::CurrentGameMode != EGameModeType::MODETYPE_TRAINING) SendWear();
  UserInfo::Room().Init();
}
void LeaveMatch() {
  LeaveRoomAndMatch();
  LoadSceneManager::instance->LoadScene(GameNet::Instance()->TCP.IsOffline() ? eSceneType::Title : eSceneType::Lobby);
}
void LoseMatch() {
  OpenTextUI(Texts::notice, Texts::matchLost, TextUIType::Netwrok, [](bool) { LeaveMatch(); });
}
