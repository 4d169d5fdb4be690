#pragma once
#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "engine/render/models/renderer.h"
#include "engine/render/scene/effects.h"
#include "game/engine.h"

// Shakes what it is on, the harder the more is in it, and opens it.
struct CapsuleBoxAnimation : Component {
  float shake_decay = .05f, shake_intensity = .3f;
  void Shake(int abilityAmount);  // 1 to 3: not, half a second, a second and a quarter
  void Close();
  void Open() { left = 0; }  // at once
  bool IsClosed() const { return left > 0; }

 private:
  Routine Move();
  float left = 0;
  glm::quat originRotation{1, 0, 0, 0};
};

// The capsule machine in the yard. The shop pulls the triggers "draw", "get", "shake", "show" and "done".
struct CapsuleBox : Component {
  enum Grade { Thing, Weapon, Great };  // of a prize: the light that comes out of its capsule

  Ref<Animator> anim;
  Ref<Object> dark;                       // its size is how dark it is around an opened capsule
  Ref<PictureRenderer> veil;              // which makes it so
  Ref<ModelRenderer> hull, helmet, coin;  // in the colours of the chosen machine
  Ref<CapsuleBoxAnimation> capsule;
  std::array<Ref<Object>, 3> sealed, opened;  // light of a closed and of an open capsule, by grade
  Ref<Object> view;                           // how far the yard's camera goes towards it
  Ref<Object> states;                         // of each child is shown the one named like the machine's state

  void Created() override { anim = object().Get<Animator>(); }
  void Enabled() override;
  void LateFrame() override;
  void Disabled() override;
  void Paint(const std::string& machine, bool takesGold);
  bool Is(std::string_view state) const { return anim->Current() == state; }
  void ShowSealed(Grade grade) { Shine(&sealed, grade); }
  void ShowOpened(Grade grade) { Shine(&opened, grade); }
  void Darken() { Shine(nullptr, Thing); }

 private:
  void Shine(const std::array<Ref<Object>, 3>* lights, Grade grade);
  glm::vec3 eye{0};
};
