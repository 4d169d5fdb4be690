#pragma once
#include "game/match/effects/flame.h"
#include "game/match/weapons/shots.h"

// Fires where its bearer looks, scattered by the recoil.
struct Gun : Weapon {
  void OnAwake() override;
  void OnInit() override;
  void Init(Character& owner) override;
  void Input() override;
  void Fire() override;
  bool IsReady() const override { return Weapon::IsReady() && !WantsLoading(); }
  Recoil::Data RecoilData;

  // Its shots leave the copy before the eyes of who watches, as long as there is one.
  void SeenAs(Gun& copy) {
    seen = &copy;
    copy.Light(copy.barrel);
  }

 protected:
  // Where shots and shells leave it.
  struct Barrel {
    Ref<Object> muzzle, port;
    Ref<Flame> flame;  // before the player's own eyes
    float side = 1;    // to which shells fly
  };
  static Barrel BarrelOf(const Object& gun) { return {gun.Find("flame"), gun.Find("cartridge")}; }
  Barrel barrel;
  Ref<Gun> seen;

  void Light(Barrel&) const;

  bool HasRound();  // if not, asks for a reload
  const std::vector<ShotHit>& Shoot();
  void FreeTheHands();  // after a shot, at a moment of its animation
  void LoadIfWanted();

  virtual void Blast(const std::vector<ShotHit>& hits) { Blast(seen ? seen->barrel : barrel, hits); }
  void Blast(const Barrel&, const std::vector<ShotHit>&) const;  // what is seen and heard of a shot
  void FireReceive(const std::vector<ShotHit>&) override;
  void ReloadReceive() override;

 private:
  const std::vector<PlayerCamera::Line>& Aim() const;
  void KeepPace() const;
  void ShowMagazine(bool on) const;
  void WantLoaded();
  bool WantsLoading() const;
  Ref<Object> magazine;
  double wantedUntil = 0;  // how long a wish to reload is remembered
  double askAgainAt = 0;
};
