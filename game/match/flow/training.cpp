/*
 * Puts dummies on the spawn points, brings characters back after their death, and leads the player
 * through the tutorial. Create marks its characters with IsDummy, and the tutorial finds its
 * targets by that flag, so the dummies must exist before BeginTutorial runs. Died serves every
 * character that is passed to it, but raises the tutorial's count and moves the mark only for a
 * dummy in the tutorial.
 */
#include "game/match/flow/training.h"

#include <algorithm>

#include "engine/physics/physics.h"
#include "game/common/data/tutorial.h"
#include "game/common/ui/ui_manager.h"
#include "game/match/characters/character.h"
#include "game/match/flow/ingame.h"
#include "game/match/hud/in_game_ui.h"
#include "game/match/pooling/pooling_manager.h"

struct Tutorial_Manager;

void Training::Create(int count, const std::vector<Ref<Object>>& spawns) {
  constexpr uint16_t firstId = 65000, force = 1003, rifle = 110;
  XQ_GAMEROOM_USERINFO dummy;
  dummy.country = force;
  dummy.xq_equip_weapon_info = {{.primary_unique_id = rifle}};
  // Spawn 0 is the player's, so dummy i stands on spawn i + 1. With 4 spawns and a count of 10,
  // three dummies are made, with the ids 65000 to 65002. Adding 1 to i, instead of subtracting it
  // from the size, keeps an empty list from wrapping around.
  for (int i = 0; i < count && size_t(i) + 1 < spawns.size(); ++i) {
    dummy.id = uint16_t(firstId + i);
    dummy.nickname = "dummy" + std::to_string(i);
    if (Character::MyPlayer && Character::MyPlayer->Id == dummy.id) continue;
    const Ref<Character> body = Character::CreateCharacter(dummy, *spawns[size_t(i) + 1], false);
    if (!body) continue;
    body->InitializeWeapons(dummy);
    body->InitialzieEquipItem(dummy);
    body->IsDummy = true;
    body->SetTeamLook();
  }
}

// The Ref is taken by value, because the routine goes on long after Died has returned and a
// reference parameter could be gone by then.
static Routine RespawnLater(Ref<Character> who) {
  constexpr double respawnDelay = 5;  // seconds
  co_await Seconds(respawnDelay);
  Ingame::instance->players.Revive(*who, 0);
}

// ---- tutorial

// Marks the nearest target, since they are all over the map.
static void MarkNextTarget() {
  Ref<Character> next;
  float nearest = 1e9f;
  for (const Ref<Character>& one : PoolingManager::Character.GetList()) {
    if (!one->IsDummy || !one->Status.IsAlive()) continue;
    const float metres = glm::distance(one->object().Position(), Character::MyPlayer->object().Position());
    if (metres >= nearest) continue;
    nearest = metres;
    next = one;
  }
  // If no dummy is alive, next is still null and the mark is hidden until a later call finds one.
  InGameUI::instance->goals->marks[0]->LeadTo(next ? &next->object() : nullptr, GoalMark::Target);
}
// Places the first target in front of the player, so that beginners hit something at once.
static void PlaceInFrontOfPlayer(Character& target) {
  constexpr float maxDistance = 7, margin = 1.5f;
  const Object& player = Character::MyPlayer->object();
  // The ray is longer than maxDistance by the margin, so that a wall just behind the spot counts
  // too: one at 8 m puts the target at 6.5 m, and with no wall it stands at 7 m.
  const auto wall = Physics::Raycast(Character::MyPlayer->Head->Position(), player.Forward(), maxDistance + margin,
                                     PersonModel::ObjectLayer);
  const float metres = wall ? wall->distance - margin : maxDistance;
  target.SetPosition(player.Position() + player.Forward() * metres, player.Angles() + glm::vec3(0, 180, 0));
}
void Training::BeginTutorial() {
  if (!Tutorial::IsTutorial()) return;
  const auto all = PoolingManager::Character.GetList();
  const auto first = std::find_if(all.begin(), all.end(), [](auto& one) { return one->IsDummy; });
  if (first != all.end()) PlaceInFrontOfPlayer(**first);
  // The count is static and outlives a match, so each tutorial has to reset it.
  targetsDown = 0;
  InGameUI::instance->miniScoreUI->InitMiniScore(EGameModeType::MODETYPE_TUTORIAL, targetsToHit, 0);
  MarkNextTarget();
  UIManager::OpenUI(ScreenOf<Tutorial_Manager>());
}
void Training::Died(Character& who) {
  who.Run(RespawnLater(&who));
  if (!who.IsDummy || !Tutorial::IsTutorial()) return;
  InGameUI::instance->miniScoreUI->SetTutorialCount(++targetsDown);
  MarkNextTarget();
}
