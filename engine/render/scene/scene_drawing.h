#pragma once
#include "camera.h"
#include "effects_drawing.h"
#include "engine/render/models/model_batch.h"

namespace engine {

// Everything that a pass draws of the scene. It is gathered before anything is drawn, so that a picture without changes
// can be kept. The Gather functions return whether something has changed since the last time.
class ScenePass {
 public:
  // GatherShadows comes first: moving objects as the sun sees them, for the shadows around this camera. Gather is for
  // what each camera sees itself.
  bool GatherShadows(const Camera& main);
  bool Gather(const Camera& camera);

  bool HasSmoke() const { return !now.target && now.effects.HasSmoke(); }
  void DrawShadows() const;
  // The view model hides much of the scene, so its solids can be drawn first: then nothing is drawn behind them.
  bool IsViewModelOf(const ScenePass& scene) const;
  void Draw(const ScenePass* viewModel = nullptr) const;
  void DrawRest() const;  // the transparent parts and effects of the view model

 private:
  void Begin(bool clearColour, bool clearDepth, glm::vec4 background) const;
  struct Contents {
    Texture* target = nullptr;
    Camera::Clear clear = Camera::Clear::Nothing;
    glm::vec4 background{0};
    PassLight light;
    ModelBatch models;
    Effects effects;
    bool operator==(const Contents& other) const;
  };
  Contents now, before;
};

// Updates the shadows of static objects, which are kept for many frames. Returns whether any had to be drawn.
bool UpdateStillShadows(const Camera& main);

}  // namespace engine
