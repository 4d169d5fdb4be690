#pragma once
#include "game/match/effects/flame.h"
#include "game/match/weapons/shots.h"

// Fires along the owner's view, with spread from recoil.
struct Gun : Weapon {
  void OnAwake() override;
  void OnInit() override;
  void Init(Character& owner) override;
  void Input() override;
  void Fire() override;
  bool IsReady() const override { return Weapon::IsReady() && !IsReloadRequested(); }
  Recoil::Data RecoilData;

  // Shows its shots at `copy`, the weapon that a spectator sees in first person, for as long as that exists.
  void ShowShotsAt(Gun& copy) {
    spectatorCopy = &copy;
    copy.AddFlashes();
  }

 protected:
  // Where shots and cartridge cases leave the gun.
  struct Barrel {
    Ref<Object> muzzle, port;
    Ref<Flame> flame;  // in first person only
    float side = 1;    // direction of the cases: 1 right, -1 left
  };
  static Barrel BarrelOf(const Object& gun) { return {gun.Find("flame"), gun.Find("cartridge")}; }
  Barrel barrel;
  Ref<Gun> spectatorCopy;

  void AddFlash(Barrel&) const;
  virtual void AddFlashes() { AddFlash(barrel); }

  bool HasRound();  // if false, requests a reload
  const std::vector<ShotHit>& Shoot();
  void UnblockActions();  // called partway through the shot animation
  void ReloadIfRequested();

  virtual void Blast(const std::vector<ShotHit>& hits) { Blast(spectatorCopy ? spectatorCopy->barrel : barrel, hits); }
  void Blast(const Barrel&, const std::vector<ShotHit>&) const;  // effects of a shot
  void FireReceive(const std::vector<ShotHit>&) override;
  void ReloadReceive() override;

 private:
  const std::vector<PlayerCamera::AimRay>& Aim() const;
  void SetFireSpeed() const;
  void ShowMagazine(bool on) const;
  void RequestReload();
  bool IsReloadRequested() const;
  Ref<Object> magazine;
  double reloadRequestedUntil = 0;  // end of a pending reload request
  double retryAt = 0;
};
