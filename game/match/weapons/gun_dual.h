#pragma once
#include "game/match/weapons/gun.h"

// One in each hand: they fire by turns.
struct GunDual : Gun {
  Maybe<Object> Left;
  void SetEnable(Ref<Object> leftHand);  // puts the left one there

  void OnAwake() override;
  void OnInit() override;
  void Init(Character& owner) override;
  void OnRemove() override;
  void Fire() override;

 protected:
  void Wear(const Asset<Material>& material) override;
  void FireReceive(const std::vector<ShotHit>&) override;

 private:
  AnimationType TakeTurns(const std::vector<ShotHit>&);
  Barrel left;
  bool leftsTurn = false;
};
