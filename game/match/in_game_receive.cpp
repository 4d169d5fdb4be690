#include "game/match/in_game_receive.h"

#include "game/scenes/pooling_manager.h"

Ref<Character> InGameReceive::Find(uint16_t id) {
  if (id)
    for (const Ref<Character>& body : PoolingManager::Character.GetList())
      if (body->Id == id) return body;
  return nullptr;
}
