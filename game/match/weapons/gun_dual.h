#pragma once
#include "game/match/weapons/gun.h"

// A pair of guns, one in each hand, which fire alternately.
struct GunDual : Gun {
  OptionalRef<Object> Left;
  void SetEnable(Ref<Object> leftHand);  // attaches the left gun to it

  void OnAwake() override;
  void OnInit() override;
  void OnRemove() override;
  void Fire() override;

 protected:
  void Wear(const Asset<Material>& material) override;
  void AddFlashes() override;
  void FireReceive(const std::vector<ShotHit>&) override;

 private:
  AnimationType FireNext(const std::vector<ShotHit>&);
  Barrel left;
  bool isLeftNext = false;
};
