#pragma once
#include <functional>

#include "engine/audio/sound.h"
#include "game/ground/data/match_names.h"
#include "game/match/bodies/person_model.h"
#include "game/match/effects/effect.h"
#include "messages/match_shot.h"
#include "messages/weapon_row.h"

struct Character;

// What hands hold: a row of the table, its ammunition, and what all kinds have in common. The player's own weapons are
// before his eyes; of the copy that his body holds only the shadow is seen.
struct Weapon : PersonModel {
  using Kind = ThirdType;  // how bodies hold it
  using Group = WeaponGroup;

  // A row of the table of weapons.
  struct Data {
    Group _Group = Group::None;
    int Damage = 0, Weight = 0;
    int Magazine = 0, MaxBullet = 0;  // loaded, and in reserve, at first
    int FireDelay = 0;                // shots a minute
    int Recoil = 0;
    float Zoom = 1;  // how many times larger
    std::string Base;
    Asset<Sound> SoundAttack, SoundReload, SoundAppear;
  };
  static std::optional<Data> GetData(std::string_view name);

  Kind WeaponType = Kind::None;
  bool isWaterGun = false;
  float length = 0;  // from the grip to the muzzle; metres

  Data _Data;
  std::string OriginName;  // as the table names it
  int CurrentMagazine = 0, ExtraBullet = 0;
  Ref<Character> Owner;
  Ref<Weapon> Third;  // in the hand of the player's own body

  virtual void Init(Character& owner);
  void InitBullet();  // everything full
  void Equip();
  virtual void Unequip(std::function<void()> then);
  bool IsLeaving() const { return isLeaving; }  // the hands put it away

  // Of the player's own weapon.
  virtual void Input() {}  // each frame
  virtual void Fire() {}   // one try: by the key, or by the game itself when it shoots for the player
  virtual bool IsReady() const;
  virtual bool HasScope() const { return false; }
  virtual void ToggleZoom() {}
  virtual void LeaveZoom() {}

  // Told by the match's server.
  void FireReceiveTry(const std::vector<ShotHit>&, const std::string& shotWeapon);
  void ReloadReceiveTry();
  virtual void ReceiveEvent(AnimationType, ThirdType) {}

  void OnAwake() override;
  void OnInit() override;
  void OnRemove() override;

 protected:
  bool IsMine() const;
  void Animate(AnimationType) const;
  void ReloadBullet();
  void TellRounds() const;
  void Cool(float seconds);  // no shot before that
  void EndSounds();
  virtual void FireReceive(const std::vector<ShotHit>&) {}  // of somebody else
  virtual void ReloadReceive() {}

  void HoldThird();

  double readyAt = 0;  // when it can shoot again, even if it was put away meanwhile
  bool reloads = false, isLeaving = false;
  Ref<Effect> handling;  // the sound of drawing or reloading
};
