#pragma once
#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "engine/render/models/renderer.h"
#include "engine/render/scene/effects.h"
#include "game/engine.h"

// Shakes its object, harder for better prizes, and then opens it.
struct CapsuleBoxAnimation : Component {
  float shake_decay = .05f, shake_intensity = .3f;
  void Shake(int abilityAmount);  // 1 to 3: not at all, half a second, one and a quarter seconds
  void Close();
  void Open() { remaining = 0; }  // without further shaking
  bool IsClosed() const { return remaining > 0; }

 private:
  Routine Move();
  float remaining = 0;
  glm::quat originRotation{1, 0, 0, 0};
};

// The capsule machine in the yard. The shop fires its triggers "draw", "get", "shake", "show" and "done".
struct CapsuleBox : Component {
  enum Grade { Thing, Weapon, Great };  // of a prize; determines the light from its capsule

  Ref<Animator> anim;
  Ref<Object> dark;                       // its scale = how dark it gets around an opened capsule
  Ref<PictureRenderer> veil;              // draws that darkness
  Ref<ModelRenderer> hull, helmet, coin;  // in the colours of the selected machine
  Ref<CapsuleBoxAnimation> capsule;
  std::array<Ref<Object>, 3> sealed, opened;  // lights of a closed and an open capsule, by grade
  Ref<Object> view;                           // its position = how far the yard's camera moves towards the machine
  Ref<Object> states;                         // only the child named like the machine's current state is shown

  void Created() override { anim = object().Get<Animator>(); }
  void Enabled() override;
  void LateFrame() override;
  void Disabled() override;
  void Paint(const std::string& machine, bool takesGold);
  bool Is(std::string_view state) const { return anim->Current() == state; }
  void ShowSealed(Grade grade) { ShowLight(&sealed, grade); }
  void ShowOpened(Grade grade) { ShowLight(&opened, grade); }
  void Darken() { ShowLight(nullptr, Thing); }

 private:
  void ShowLight(const std::array<Ref<Object>, 3>* lights, Grade grade);
  glm::vec3 cameraPosition{0};
};
