/*
 * Lists the players in seat order and changes how their bodies are drawn for a spectator. Draw
 * compares the look each body needs with the one recorded by the previous call, and touches
 * materials only where the look or the weapon differs.
 */
#include "game/match/camera/spectated_players.h"

#include <algorithm>

#include "game/match/characters/character.h"
#include "game/match/pooling/pooling_manager.h"
#include "game/match/weapons/inventory.h"

const std::vector<Ref<Character>>& ActivePlayers() {
  static std::vector<Ref<Character>> all;  // static to reuse its memory
  PoolingManager::Character.Fill(all);
  std::erase_if(all, [](const Ref<Character>& one) { return one->isObserver; });
  std::sort(all.begin(), all.end(),
            [](auto& a, auto& b) { return std::pair(a->pos, a->Id) < std::pair(b->pos, b->Id); });
  return all;
}
int SpectatorNumberOf(const Character& player) {
  // In a team match, seats 4 and 5 both give 3, since 5 / 2 is 2; in a free-for-all they give 5
  // and 6.
  return (player.GetTeamFlag() == eTEAMFLAG::INDIVIDUAL ? player.pos : player.pos / 2) + 1;
}

void SpectatedPlayers::Draw(const Character* firstPerson, bool throughWalls) {
  // While drawn still has entries, one more pass is needed to give those bodies their usual look
  // back.
  if (!firstPerson && !throughWalls && drawn.empty()) return;
  now.clear();
  for (const Ref<Character>& body : ActivePlayers()) {
    if (body->IsMine) continue;
    const Look look = body.get() == firstPerson ? Look::Unseen : throughWalls ? Look::ThroughWalls : Look::Usual;
    const Ref<Weapon> held = body->Inven->CurrentWeapon;
    const auto previous = std::find_if(drawn.begin(), drawn.end(), [&](const Entry& one) { return one.body == body; });
    const bool hasChanged =
        previous == drawn.end() ? look != Look::Usual : previous->look != look || previous->held != held;
    if (hasChanged && look == Look::Unseen) body->MaterialInvisible();
    else if (hasChanged) body->ChangeShader(look == Look::ThroughWalls);
    if (look != Look::Usual) now.push_back({body, held, look});
  }
  std::swap(drawn, now);
}
