#pragma once
#include "camera.h"
#include "effects_drawing.h"
#include "engine/render/models/model_batch.h"

namespace engine {

// All that one pass draws of the scene. It is gathered before anything is drawn, so that a picture in which nothing has
// changed can stay as it is: whoever gathers says whether something has since the last time.
class ScenePass {
 public:
  // First what moves, as the sun sees it, for the shadows around this camera; then what each camera sees itself.
  bool GatherShadows(const Camera& main);
  bool Gather(const Camera& camera);

  bool HasHaze() const { return !now.target && now.effects.HasHaze(); }
  void DrawShadows() const;
  // What the player holds hides much of the scene, so its solids can be drawn first: nothing is painted behind them.
  bool IsHeldBefore(const ScenePass& scene) const;
  void Draw(const ScenePass* held = nullptr) const;
  void DrawRest() const;  // of what was held

 private:
  void Begin(bool clearColour, bool clearDepth, glm::vec4 background) const;
  struct Things {
    Texture* target = nullptr;
    Camera::Clear clear = Camera::Clear::Nothing;
    glm::vec4 background{0};
    PassLight light;
    ModelBatch models;
    Effects effects;
    bool operator==(const Things& other) const;
  };
  Things now, before;
};

// The shadows of what stands still, kept for many frames. True when they had to be drawn.
bool RenewStillShadows(const Camera& main);

}  // namespace engine
