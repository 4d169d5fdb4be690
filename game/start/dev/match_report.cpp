// The console command "match": the match as this client knows it, for scripts that play it or compare clients.
#include "engine/app/console.h"
#include "game/common/scenes/util.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/characters/player_camera.h"
#include "game/match/controls/input_manager.h"
#include "game/match/flow/ingame.h"
#include "game/match/hud/in_game_ui.h"
#include "game/match/missions/mission.h"
#include "game/match/pooling/pooling_manager.h"

namespace {

bool IsSeen(const Character& body) {
  const Ref<Character>& me = Character::MyPlayer;
  if (!me || !me->_PlayerCamera || body.IsMine) return false;
  constexpr glm::vec3 chest{0, 1.1f, 0};
  const glm::vec3 from = me->_PlayerCamera->GetRay().origin, way = body.object().Position() + chest - from;
  return !Physics::Raycast(from, glm::normalize(way), glm::length(way), PersonModel::ObjectLayer);
}
std::string Describe(const Character& body) {
  const glm::vec3 at = body.object().Position();
  const Ref<Weapon> held = body.Inven ? body.Inven->CurrentWeapon : nullptr;
  std::string line =
      fmt::format("player {} \"{}\" {} at {:.2f} {:.2f} {:.2f} yaw {:.1f} health {} kills {} deaths {}", body.Id,
                  body.Nickname, NameOf(body.GetTeamFlag()), at.x, at.y, at.z, body.object().Angles().y,
                  body.Status.Current.HP, body.PlayData.KillCount, body.PlayData.DeadCount);
  if (held) line += fmt::format(" holds \"{}\" rounds {}", held->OriginName, held->CurrentMagazine);
  if (body.IsMine && body._PlayerCamera) line += fmt::format(" pitch {:.1f} me", body._PlayerCamera->GetAimAngle());
  return line + (IsSeen(body) ? " seen\n" : "\n");
}

std::string Describe(const MissionItem& item) {
  const glm::vec3 at = item.object().Position();
  return fmt::format("goal {} {} {}{} at {:.0f} {:.0f}\n", NameOf(item._Type), item.index,
                     item.object().IsShown() ? "there" : "gone",
                     item.planted && item.planted->IsShown() ? " planted" : "", at.x, at.z);
}

std::string DescribeMatch() {
  const Ref<Ingame>& match = Ingame::instance;
  if (!match || !InGameUI::instance) throw std::runtime_error("no match");
  auto score = [&](eTEAMFLAG side) {
    auto found = match->TeamPlayInfo.find(side);
    return found == match->TeamPlayInfo.end() ? 0 : found->second;
  };
  std::string all = fmt::format("match {} round {} red {} blue {} clock {:.0f} {}\n", NameOf(Util::CurrentGameMode),
                                match->CurrentRound, score(eTEAMFLAG::REDTEAM), score(eTEAMFLAG::BLUETEAM),
                                InGameUI::instance->miniScoreUI->RemainTime,
                                !InGameSend::ReadyToSend ? "pause"
                                : InputBlock::All        ? "waits"
                                                         : "fight");
  for (const Ref<Character>& body : PoolingManager::Character.GetList())
    if (!body->isObserver) all += Describe(*body);
  World::Scene()->Each<MissionItem>([&](MissionItem& item) { all += Describe(item); });
  return all;
}
const ConsoleCommand match{"match",
                           "prints the score, the players with their position and health, and the goals of the mission",
                           DescribeMatch};

}  // namespace
