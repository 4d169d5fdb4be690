#pragma once
#include "engine/ui/label_placer.h"
#include "engine/ui/widgets.h"
#include "game/engine.h"
#include "game/match/characters/character.h"

struct Weapon;

// A player as shown to spectators: name, health and weapon.
struct ObserverHpUI_Item : Component {
  Ref<Image> side, hpBar, weapon;
  Ref<Label> userNum, UserName, health;
  OptionalRef<Label> weaponName;
  OptionalRef<Object> DeadBack, chosen;

  void Init(Ref<Character> whom);
  void OnClick_Watch();
  void Frame() override;

 private:
  void ShowWeapon(const Weapon* held);
  Ref<Character> player;
  Ref<Weapon> held;
  int shownHealth = -1;
};

// All players: one team on each side, or everybody in the order of their seats.
struct ObserverHpUI : Component {
  std::array<Ref<ObserverHpUI_Item>, 12> items;  // left and right alternate
  void Frame() override;

 private:
  std::vector<Ref<Character>> shown;
};

// Number and name above a player's head; in the view from above, also where they look.
struct ObserverTopViewNum : Component {
  Ref<Image> side;
  Ref<Label> num, UserName;
  Ref<Object> mark, ahead;
  bool Mark(const Character& player, bool fromAbove, LabelPlacer& others);  // false if the player is behind the camera
};

// The HUD of observers: the players, and the available views.
struct ObserverUI : Component {
  // Lit in free flight, when seeing through walls, when following a player, at a map camera, in the view from above,
  // and while the list of players is open.
  std::array<Ref<Object>, 6> ButtonSelects;
  Ref<ObserverHpUI> HpUI;
  Ref<Object> Penetration, numbers;
  Prototype<ObserverTopViewNum> ObseverTopviewItem;

  void Frame() override;
  void LateFrame() override;

 private:
  std::vector<Ref<ObserverTopViewNum>> observerNums;
  LabelPlacer marks;
};
