#pragma once
#include "game/match/weapons/weapon.h"
#include "messages/room_records.h"

// A character's weapon sets, and the weapon in its hands. Keys only request a weapon, which the match server confirms.
struct Inventory : Component {
  ENUM_IN(TypeValue, int, A, B, C, D)
  enum Slot { Main, Sub, Knife, Throw1, Throw2, Throw3, SlotCount };
  using Set = std::array<Ref<Weapon>, SlotCount>;
  Set Weapons;  // of the set in use
  Ref<Weapon> CurrentWeapon;

  void Init();                                     // for a new player; removes all weapons
  void SetType(const XQ_EQUIP_WEAPON_INFO&);       // adds a set
  void SetNames(const std::vector<std::string>&);  // adds a set of these, from Main on; "" = empty slot
  int CurrentType() const { return int(current); }
  const std::vector<Set>& Sets() const { return sets; }
  void ReceiveType(TypeValue);
  void ChangeType(TypeValue);  // chosen by the player
  void SendType();             // to the match server
  void Revive();
  void Hide();  // for a player who joined late and waits
  void DeathMine();
  void OtherDeath();

  void UpdateInput();                          // own character, each frame
  void Request(size_t slot);                   // requests that weapon as soon as the hands are free
  bool IsChangeRequested() const;              // the player has requested a weapon that isn't in the hands yet
  void Receive(KeyEvent);                      // Weapon1 to Weapon6
  void ReceiveRepeated(KeyEvent);              // the weapon that others see in the player's own hands
  bool ChangeWeapon(const std::string& name);  // false = not in this set
  void FinishChange();                         // at once, as the player already uses the next weapon
  void PickUp(const std::string& name);        // replaces the main weapon

  int SlotOf(const Weapon&) const;  // -1 = none
  // The slot of the next grenades that aren't used up, in turn, beginning with `first`.
  static std::optional<size_t> NextGrenade(const Set&, size_t first);
  bool IsChanging() const { return CurrentWeapon && CurrentWeapon->IsBeingPutAway(); }
  Ref<Weapon> NextWeapon() const;    // the weapon in the hands; during a change, the next one
  Ref<Weapon> WantedWeapon() const;  // the weapon that the player has requested, otherwise NextWeapon()

 private:
  Character& Owner() const { return *object().Get<Character>(); }
  Object* Hands() const;
  Ref<Weapon> Make(const std::string& name) const;
  Ref<Weapon> MakeByCid(int number) const;
  void Add(const Set&);
  void WeaponsReplaced();  // updates the HUD, and the grenade key begins with the first one again
  Routine SendTypeRepeatedly(int type) const;
  void ReadKeys();
  size_t ChooseGrenade(size_t tapped) const;
  bool IsAvailable(size_t slot) const;
  void SendRequest(size_t slot);
  void Take(size_t slot);

  std::vector<Set> sets;
  Ref<Weapon> pickedUp;  // belongs to no set
  size_t current = 0;
  RoutineHandle sending;
  size_t lastGrenade = Throw1;
  size_t requestedSlot = Main;  // of the last key
  double requestedUntil = 0;    // end of that request
  double retryAt = 0;
  size_t nextSlot = Main;  // next weapon while the current one is put away
};

// For test scenes: once it has started, all characters get these weapons, whatever their players own.
struct Test : Component {
  std::vector<std::string> Weapons;
  static inline std::vector<std::string> W;
  void Started() override { W = Weapons; }
};
