#pragma once
#include "engine/ui/widgets.h"
#include "game/world/character.h"

struct KillLogItem : Component {
  Ref<Image> weaponImg;
  Ref<Label> uiKiller, uiVictim;
};

// Who killed whom, and with what.
struct KillLogUI : Component {
  std::vector<Ref<KillLogItem>> killLogItems;
  std::vector<Ref<Object>> killLogPos;
  Ref<Object> deathLogObj;

  void AddKillLog(Character* /*killer*/, Character& /*dead*/, const std::string& /*weapon*/) {}
};
