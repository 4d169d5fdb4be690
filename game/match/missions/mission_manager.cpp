#include "game/match/missions/mission_manager.h"

#include "game/common/data/user_info.h"
#include "game/common/scenes/util.h"
#include "game/match/flow/ingame.h"
#include "game/match/missions/blasting_mission.h"
#include "game/match/missions/escape_mission.h"
#include "game/match/missions/plunder_mission.h"

std::unique_ptr<Mission> MissionManager::mission;

static std::unique_ptr<Mission> Make(eMISSIONMODE mode, Ingame& match) {
  switch (mode) {
    case eMISSIONMODE::BLASTING:
      return std::make_unique<BlastingMission>(match);
    case eMISSIONMODE::ESCAPE:
      return std::make_unique<EscapeMission>();
    case eMISSIONMODE::PLUNDER:
      return std::make_unique<PlunderMission>(match);
    default:
      return nullptr;
  }
}

void MissionManager::Begin(Ingame& match) {
  const eMISSIONMODE mode = HasMission(Util::CurrentGameMode) ? MissionOn(UserInfo::Room().map) : eMISSIONMODE::NONE;
  if (Character::MyPlayer) Character::MyPlayer->PlayData.MissionMode = mode;
  mission = Make(mode, match);
  MissionRoundStart();
}
void MissionManager::End() { mission.reset(); }

void MissionManager::MissionRoundStart() {
  if (mission) mission->RoundStart();
}
void MissionManager::MissionRoundEnd() {
  if (mission) mission->RoundEnd();
}
void MissionManager::Update() {
  const Ref<Character>& me = Character::MyPlayer;
  if (mission && me && !me->isObserver) mission->Update(*me);
}
void MissionManager::DeathDuringMission() {
  if (mission) mission->PlayerDied(*Character::MyPlayer);
}

template <class Kind>
static Kind* As(const std::unique_ptr<Mission>& mission) {
  return dynamic_cast<Kind*>(mission.get());
}
void MissionManager::Planted(uint16_t user, int area) {
  if (auto* blasting = As<BlastingMission>(mission)) blasting->Planted(user, area);
}
void MissionManager::Defused(uint16_t user) {
  if (auto* blasting = As<BlastingMission>(mission)) blasting->Defused(user);
}
void MissionManager::Exploded() {
  if (auto* blasting = As<BlastingMission>(mission)) blasting->Exploded();
}
void MissionManager::Escaped(bool result) {
  if (auto* escape = As<EscapeMission>(mission)) escape->Escaped(result);
}
void MissionManager::Delivered(bool result) {
  if (auto* plunder = As<PlunderMission>(mission)) plunder->Delivered(result);
}
void MissionManager::Run(bool taken, uint16_t user, glm::vec3 at) {
  auto* plunder = As<PlunderMission>(mission);
  if (!plunder) return;
  if (taken) plunder->Taken(user);
  else plunder->Dropped(at);
}
