#pragma once
#include "game/match/weapons/event_grenade.h"
#include "game/match/weapons/weapon.h"

// Pulls its pin when the fire key is pressed, and flies when the key is released.
struct Grenade : Weapon {
  EventGrenade::Type EventGrenadeType = EventGrenade::Type::None;
  void SetEventType(EventGrenade::Type);
  float EventCooltime() const;  // seconds until the next throw

  void OnAwake() override;
  void OnInit() override;
  void Init(Character& owner) override;
  void Input() override;
  void ReceiveEvent(AnimationType, ThirdType) override;

 private:
  void Pull();
  void Throw();
  void Release();
  void PutAwayIfEmpty() const;
  void CallOut() const;
  GrenadeType KindOf() const;

  Ref<Object> model;
  bool isPulled = false;    // from pulling the pin to the end of the throw
  bool isReady = false;     // the pin is out
  bool isReleased = false;  // the fire key, since the pin was pulled
  double nextThrowAt = 0;
};
