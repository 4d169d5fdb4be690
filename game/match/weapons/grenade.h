#pragma once
#include "game/match/weapons/event_grenade.h"
#include "game/match/weapons/weapon.h"

// Pressed, its pin comes out; let go, it flies.
struct Grenade : Weapon {
  EventGrenade::Type EventGrenadeType = EventGrenade::Type::None;
  void BeEvent(EventGrenade::Type);
  float EventCooltime() const;  // seconds until this one may be thrown again

  void OnAwake() override;
  void OnInit() override;
  void Init(Character& owner) override;
  void Input() override;
  void ReceiveEvent(AnimationType, ThirdType) override;

 private:
  void Pull();
  void Throw();
  void LetGo();
  void PutAwayIfEmpty() const;
  void CallOut() const;
  GrenadeType KindOf() const;

  Ref<Object> model;
  bool pulled = false, ready = false;
  double nextThrowAt = 0;
};
