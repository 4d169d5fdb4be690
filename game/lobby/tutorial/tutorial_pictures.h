#pragma once
#include "engine/animation/clip_player.h"
#include "engine/ui/widgets.h"
#include "game/engine.h"

// Animations of the tutorial's pointers and pages.

// An eye-catching pointer: a turning ring, and arrows that run one after the other towards its bouncing centre.
struct Tuto_PointClick : Component {
  Ref<Image> Img_Circle_OutSide;
  Ref<ClipPlayer> Img_Circle_InSide;
  std::vector<Ref<ClipPlayer>> Img_Arrow;
  Ref<Object> arrows;  // parent of the arrows
  float Speed = 40, ArrowDelay = .15f, StopTime = 1.5f;
  int ScaleX = 1, ScaleY = 1;
  void Enabled() override;
  void Frame() override;

 private:
  Routine Arrow();
  float time = 0;
};

// A target that walks into the crosshair, which then turns red.
struct Tuto_IngameInfo3 : Component {
  Ref<Slider> slider;
  Ref<Object> img_enemy;
  Ref<Image> aim;
  float Speed = 60, value = 0;
  void Started() override { from = img_enemy->LocalPosition(); }
  void Frame() override;

 private:
  glm::vec3 from{0};
  float secondsAimed = 0;  // at the target
};

// Moves from its original position to `value` and starts again.
struct Tuto_PosMove : Component {
  float value = 0, Speed = 60;
  void Started() override { originalPos = object().LocalPosition(); }
  void Frame() override;

 private:
  glm::vec3 originalPos{0};
};

// Fills the slider on the same object again and again.
struct Tuto_Slider : Component {
  float Speed = 60;
  void Frame() override;
};
