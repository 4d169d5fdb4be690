#pragma once
#include "engine/ui/widgets.h"
#include "game/match/characters/character.h"

struct KillLogItem : Component {
  Ref<Image> weaponImg;
  Ref<Label> uiKiller;
  OptionalRef<Label> uiVictim;
  OptionalRef<Object> own;  // marks kills that the player was part of
  OptionalRef<Image> face;  // of the killer
  float weaponSize = 1;     // scale of the weapon's picture

  void Init(const Character& killer, const Character& victim, const std::string& weapon);
  void Enabled() override;

 private:
  Routine HideLater();
};

// The kill feed: who killed whom, and with what. A new line takes the first free place.
struct KillLogUI : Component {
  std::vector<Ref<KillLogItem>> killLogItems;
  Ref<KillLogItem> deathLogObj;  // large line: who has killed the player

  void AddKillLog(Character* killer, Character& dead, const std::string& weapon);

  void Created() override;
};
