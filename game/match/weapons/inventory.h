#pragma once
#include "game/match/weapons/weapon.h"
#include "messages/room_records.h"

// The weapon sets of a body and what it holds of them. A key only asks for a weapon: it comes into the hands when the
// match's server says so.
struct Inventory : Component {
  ENUM_IN(TypeValue, int, A, B, C, D)
  enum Slot { Main, Sub, Knife, Throw1, Throw2, Throw3, SlotCount };
  using Set = std::array<Ref<Weapon>, SlotCount>;
  Set Weapons;  // of the set in use
  Ref<Weapon> CurrentWeapon;

  void Init();                                     // for a new player: nothing yet
  void SetType(const XQ_EQUIP_WEAPON_INFO&);       // one more set
  void SetNames(const std::vector<std::string>&);  // a set of these, from the main weapon on; "" leaves one out
  int CurrentType() const { return int(current); }
  const std::vector<Set>& Sets() const { return sets; }
  void ReceiveType(TypeValue);
  void ChangeType(TypeValue);  // by the player himself
  void TellType();             // to the match
  void Revive();
  void Hide();  // who came late waits unseen
  void DeathMine();
  void OtherDeath();

  void UpdateInput();                          // of the own body, each frame
  void Want(size_t slot);                      // takes that weapon as soon as the hands are free
  bool WantsAnother() const;                   // the player has asked for a weapon that isn't in the hands yet
  void Receive(KeyEvent);                      // Weapon1 to Weapon6
  bool ChangeWeapon(const std::string& name);  // false: it is not in this set
  void PickUp(const std::string& name);        // in place of the main weapon

  int SlotOf(const Weapon&) const;  // -1: none
  Ref<Weapon> Coming() const;       // what is in the hands, or soon will be

 private:
  Character& Owner() const { return *object().Get<Character>(); }
  Object* Hands() const;
  Ref<Weapon> Make(const std::string& name) const;
  Ref<Weapon> MakeOwned(int number) const;
  void Add(const Set&);
  Routine Tell(int type) const;
  void ReadKeys();
  size_t Wish() const;
  bool IsThere(size_t slot) const;
  void Ask(size_t slot);
  size_t NextThrown() const;
  void Take(size_t slot);

  std::vector<Set> sets;
  Ref<Weapon> pickedUp;  // belongs to no set
  size_t current = 0;
  Running telling;
  size_t lastGrenade = Throw1;
  size_t wantedSlot = Main;  // by the last key
  double wantedUntil = 0;    // how long that is remembered
  double askAgainAt = 0;
  size_t comingSlot = Main;  // while another weapon is put away
};

// In a scene where weapons are tried out: from then on every body has these, whatever its player owns.
struct Test : Component {
  std::vector<std::string> Weapons;
  static inline std::vector<std::string> W;
  void Started() override { W = Weapons; }
};
