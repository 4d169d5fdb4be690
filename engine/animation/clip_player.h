#pragma once
#include "bone.h"
#include "engine/core/type.h"

namespace engine {

// Plays one clip at a time on its object and what is below it.
class ClipPlayer : public Component {
 public:
  std::vector<Asset<Clip>> clips;
  bool atOnce = true;  // the first one plays whenever this becomes live

  void Play(std::string_view clip, float speed = 1);  // below 0: from its end backwards
  bool IsPlaying() const { return bool(playing); }
  void Enabled() override;
  void LateFrame() override;

 private:
  void Show();
  Asset<Clip> playing, shown;
  float speed = 1, progress = 0;
  std::vector<PosedBone> bones;
};

}  // namespace engine
