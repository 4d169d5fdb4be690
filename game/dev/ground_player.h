#pragma once
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/dev/drag_area.h"
#include "game/dev/ground_view.h"

// Steers one of the fighters by keys and mouse, or by fingers and the device's own turning.
struct GroundPlayer : Component {
  Ref<GroundFighter> self;
  Ref<GroundView> view;
  Ref<DragArea> stick, look;
  Ref<Object> touches, menu;

  void Jump();
  void Crouch() { self->crouches = !self->crouches; }
  void Reload();
  void Throw(bool smoke);
  void Change();  // of weapons
  void HoldFire(bool on) { fires = on; }
  void Aim() { view->aims = !view->aims; }
  void Outside() { view->outside = !view->outside; }
  void ShowMenu(bool on);
  void Leave();

  void Started() override;
  void Frame() override;
  void Disabled() override;

 private:
  void Look();
  void Walk();
  void Handle();
  void Take(size_t weapon);
  bool fires = false, fired = false;
};

// Health, ammunition, weapon, crosshair, the time of a frame.
struct GroundHud : Component {
  Ref<GroundPlayer> player;
  Ref<Label> health, rounds, weapon, frame;
  Ref<Image> level;
  std::array<Ref<Object>, 4> cross;  // left, right, below, above
  Ref<Object> crosshair, scope;

  void LateFrame() override;

 private:
  void ShowFrameTime();
  int shownHealth = -1, shownRounds = -1, shownGap = -1;
  double measured = 0;
  int frames = 0;
};
