#pragma once
#include "engine/ui/apart.h"
#include "engine/ui/widgets.h"
#include "game/engine.h"
#include "game/match/bodies/character.h"

struct Weapon;

// A player as those see him who watch: who he is, how he is and what he holds.
struct ObserverHpUI_Item : Component {
  Ref<Image> side, hpBar, weapon;
  Ref<Label> userNum, UserName, health;
  Maybe<Label> weaponName;
  Maybe<Object> DeadBack, chosen;

  void Init(Character& player);
  void OnClick_Watch();
  void Frame() override;

 private:
  void ShowWeapon(const Weapon* held);
  Ref<Character> player;
  Ref<Weapon> held;
  int shownHealth = -1;
};

// Everybody who plays: the teams side by side, or all in the order of their seats.
struct ObserverHpUI : Component {
  std::array<Ref<ObserverHpUI_Item>, 12> items;  // left and right in turn
  void Frame() override;

 private:
  std::vector<Ref<Character>> shown;
};

// Who somebody is, over his head; from above it shows where he looks, too.
struct ObserverTopViewNum : Component {
  Ref<Image> side;
  Ref<Label> num, UserName;
  Ref<Object> mark, ahead;
  bool Mark(const Character& player, bool fromAbove, Apart& others);  // false: he is behind who watches
};

// What an observer sees beside the match: who plays, and what he can do.
struct ObserverUI : Component {
  // Lit while he flies, sees through walls, follows somebody, looks from one of the map's cameras, looks from above,
  // has the list.
  std::array<Ref<Object>, 6> ButtonSelects;
  Ref<ObserverHpUI> HpUI;
  Ref<Object> Penetration, numbers;
  Prototype<ObserverTopViewNum> ObseverTopviewItem;

  void Frame() override;
  void LateFrame() override;

 private:
  std::vector<Ref<ObserverTopViewNum>> observerNums;
  Apart marks;
};
