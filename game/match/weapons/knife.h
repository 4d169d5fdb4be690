#pragma once
#include "game/match/weapons/weapon.h"

// Cuts what is directly in front of its owner.
struct Knife : Weapon {
  void OnAwake() override;
  void OnInit() override;
  void Init(Character& owner) override;
  void Input() override;
  void Fire() override;
  void ReceiveEvent(AnimationType, ThirdType) override;

 private:
  void NextStrike();
  void Swish();
  void Cut();
  Ref<Object> trail;
  float reach = 0;  // metres
  bool isSwinging = false;
  int strike = 0;  // index of the next one
};
