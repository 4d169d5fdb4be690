#include "game/match/bodies/stance_keys.h"

#include "game/ground/data/game_optione.h"
#include "game/match/bodies/in_game_send.h"
#include "game/match/bodies/player_move.h"
#include "game/match/bodies/player_sit.h"
#include "game/match/controls/input_manager.h"

static bool Wish(KeyEvent key, int mode, bool now) {
  constexpr int pressedOnce = 1;
  return mode == pressedOnce ? now != InputManager::GetKeyDown(key) : InputManager::GetKey(key);
}

// Under a low ceiling it waits until there is room to stand up. Requests may get lost, so they are repeated.
void StanceKeys::Update(const Character& body) {
  constexpr double patience = .5;
  wish = {Wish(KeyEvent::Sit, Game_Optione::SittingValue, wish.sits),
          Wish(KeyEvent::Walk, Game_Optione::SlowWalkingValue, wish.walks)};
  const bool isAsked = wish == asked && Time::now < askedAt + patience;
  if (wish == Stance{body._PlayerSit->IsSit, body.Move->IsWalk} || isAsked || !body._PlayerSit->IsStand()) return;
  asked = wish;
  askedAt = Time::now;
  InGameSend::SitWalk(wish.sits, wish.walks);
}
