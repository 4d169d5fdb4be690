#pragma once
#include <functional>

#include "engine/audio/sound.h"
#include "game/common/data/match_names.h"
#include "game/match/characters/person_model.h"
#include "game/match/effects/effect.h"
#include "messages/match_shot.h"
#include "messages/weapon_row.h"

struct Character;

// Base of all weapons: a row of the weapon table, ammunition, drawing and putting away. The player's own weapon is seen
// in first person; of the copy in the hand of their body, only the shadow is visible.
struct Weapon : PersonModel {
  using Kind = ThirdType;  // how a character holds it
  using Group = WeaponGroup;

  // A row of the weapon table.
  struct Data {
    Group _Group = Group::None;
    int Damage = 0, Weight = 0;
    int Magazine = 0, MaxBullet = 0;  // rounds loaded and in reserve at first
    int FireDelay = 0;                // shots per minute
    int Recoil = 0;
    float Zoom = 1;  // magnification
    std::string Base;
    Asset<Sound> SoundAttack, SoundReload, SoundAppear;
  };
  static std::optional<Data> GetData(std::string_view name);

  Kind WeaponType = Kind::None;
  bool isWaterGun = false;
  float SoundDelayAppear = 0, SoundDelayReload = 0;  // seconds; negative = starts that far into the sound
  float length = 0;                                  // metres from the grip to the muzzle

  Data _Data;
  std::string OriginName;  // name in the weapon table
  int CurrentMagazine = 0, ExtraBullet = 0;
  Ref<Character> Owner;
  Ref<Weapon> Third;  // copy in the hand of the player's own body

  virtual void Init(Character& owner);
  void InitBullet();  // refills all ammunition
  void Equip();
  virtual void Unequip(std::function<void()> then);
  bool IsBeingPutAway() const { return isBeingPutAway; }

  // For the player's own weapon.
  virtual void Input() {}  // each frame
  virtual void Fire() {}   // tries to fire, by key or by AutoFire
  virtual bool IsReady() const;
  virtual bool HasScope() const { return false; }
  virtual void ToggleZoom() {}
  virtual void LeaveZoom() {}

  // Received from the match server.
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
  void ReportRounds() const;
  void StartCooldown(float seconds);  // no shot during that time
  void EndSounds();
  virtual void FireReceive(const std::vector<ShotHit>&) {}  // of another player
  virtual void ReloadReceive() {}

  void CreateThird();

  double readyAt = 0;  // when it can fire again, even if it was put away in the meantime
  bool isReloading = false, isBeingPutAway = false;
  Ref<Effect> handlingSound;  // the sound of drawing or reloading
};
