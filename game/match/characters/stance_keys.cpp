#include "game/match/characters/stance_keys.h"

#include "game/common/data/game_optione.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/characters/player_move.h"
#include "game/match/characters/player_sit.h"
#include "game/match/controls/input_manager.h"

static bool ReadKey(KeyEvent key, int mode, bool isOn) {
  constexpr int toggle = 1;
  return mode == toggle ? isOn != InputManager::GetKeyDown(key) : InputManager::GetKey(key);
}

// Under a low ceiling it waits until there is room to stand up. Requests may get lost, so they are repeated.
void StanceKeys::Update(const Character& body) {
  constexpr double timeout = .5;
  wanted = {ReadKey(KeyEvent::Sit, Game_Optione::SittingValue, wanted.sit),
            ReadKey(KeyEvent::Walk, Game_Optione::SlowWalkingValue, wanted.walk)};
  const bool isPending = wanted == requested && Time::now < requestedAt + timeout;
  if (wanted == Stance{body._PlayerSit->IsSit, body.Move->IsWalk} || isPending || !body._PlayerSit->IsStand()) return;
  requested = wanted;
  requestedAt = Time::now;
  InGameSend::SitWalk(wanted.sit, wanted.walk);
}
