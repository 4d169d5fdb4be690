#pragma once
#include "game/match/weapons/gun.h"

// A gun with a scope.
struct Sniper : Gun {
  bool IsZoom = false;
  void Zoom(bool on);
  bool IsSniperRifle() const { return _Data._Group == Group::Sniper; }

  void Input() override;
  void Fire() override;
  bool HasScope() const override { return true; }
  void ToggleZoom() override { Zoom(!IsZoom); }
  void LeaveZoom() override { Zoom(false); }
  void OnRemove() override;

 protected:
  void ReloadReceive() override;
  void Blast(const std::vector<ShotHit>&) override;

 private:
  bool wasHeld = false;  // the fire key, in the last frame; only if it aims while held
};
