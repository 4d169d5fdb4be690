#pragma once
#include <array>

#include "fighter_controls.h"
#include "game/match/hud/button_layout.h"

// One thumb on the joystick, one turns the view, and three more fingers press buttons. They come and go in any order.
class TouchControls : public FighterControls {
 public:
  void Begin(unsigned seed) override;  // with other options than before
  void Act(const Character& me, const Intent& intent) override;
  void Wait() override;
  void Release() override;
  void Forget() override { fingers = {}; }
  Signals Now() const override { return {IsPulling(), dragged}; }

 private:
  enum Name { StickThumb, ViewThumb, Trigger, Other, Another, Count };
  struct Finger {
    bool isDown = false;
    glm::vec2 at{0};  // pixels from the top left
    double liftAt = 0;
  };
  static constexpr double forever = std::numeric_limits<double>::infinity();
  void ChooseOptions();
  void ChooseLayout();

  void Down(Name name, glm::vec2 at, double seconds = forever);
  void Slide(Name name, glm::vec2 to);
  void Lift(Name name);
  std::optional<glm::vec2> FreePoint(glm::vec2 from, glm::vec2 to);  // often none; not on a button or panel
  void Fidget();
  void PressSomething();

  void Pull(glm::vec2 direction);  // to the right and down; unit length or zero
  bool IsPulling() const;
  void Turn(glm::vec2 by);  // degrees down and right
  void Hold(Name name, eGameButtonType button, bool isHeld);

  std::array<Finger, Count> fingers;
  glm::vec2 stickCentre{0};
  float dragged = 0;
};
