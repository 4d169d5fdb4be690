#pragma once
#include "bone.h"
#include "engine/core/type.h"

namespace engine {

// Plays one clip at a time on its object and the object's descendants.
class ClipPlayer : public Component {
 public:
  std::vector<Asset<Clip>> clips;
  bool autoplay = true;  // plays the first clip whenever the component becomes live

  void Play(std::string_view clip, float speed = 1);  // a negative speed plays it backwards from its end
  bool IsPlaying() const { return bool(playing); }
  void Enabled() override;
  void LateFrame() override;

 private:
  void ApplyPose();
  Asset<Clip> playing, shown;
  float speed = 1, progress = 0;
  std::vector<PosedBone> bones;
};

}  // namespace engine
