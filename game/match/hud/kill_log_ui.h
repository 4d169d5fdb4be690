#pragma once
#include "engine/ui/widgets.h"
#include "game/match/bodies/character.h"

struct KillLogItem : Component {
  Ref<Image> weaponImg;
  Ref<Label> uiKiller;
  Maybe<Label> uiVictim;
  Maybe<Object> own;     // marks what the player had a part in
  Maybe<Image> face;     // of the killer
  float weaponSize = 1;  // times the usual

  void Init(const Character& killer, const Character& victim, const std::string& weapon);
  void Enabled() override;

 private:
  Routine GoAgain();
};

// Who killed whom, and with what. A new line takes the first free place.
struct KillLogUI : Component {
  std::vector<Ref<KillLogItem>> killLogItems;
  Ref<KillLogItem> deathLogObj;  // large: who has killed the player

  void AddKillLog(Character* killer, Character& dead, const std::string& weapon);

  void Created() override;
};
