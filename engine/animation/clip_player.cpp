#include "clip_player.h"

#include <algorithm>
#include <cmath>

#include "engine/core/text.h"
#include "engine/core/time.h"

namespace engine {

void ClipPlayer::Enabled() {
  if (autoplay && !clips.empty() && clips[0]) Play(clips[0]->Name());
}
void ClipPlayer::Play(std::string_view clip, float s) {
  const auto i =
      std::find_if(clips.begin(), clips.end(), [&](auto& c) { return c && SameIgnoringCase(c->Name(), clip); });
  if (i == clips.end()) return;
  for (const PosedBone& b : bones) b.Reset();
  if (shown != *i) {
    bones.clear();
    for (const std::string& bone : (*i)->Bones()) bones.emplace_back(FindBone(object(), bone));
  }
  playing = shown = *i;
  speed = s;
  progress = s < 0 ? 1 : 0;
  ApplyPose();
}
void ClipPlayer::LateFrame() {
  if (!playing) return;
  progress += speed * float(Time::frame) / playing->Length();
  if (playing->Loops()) progress -= std::floor(progress);  // would lose precision over days
  ApplyPose();
  if (!playing->Loops() && (speed < 0 ? progress <= 0 : progress >= 1)) playing = nullptr;
}
void ClipPlayer::ApplyPose() {
  for (size_t i = 0; i < bones.size(); ++i) bones[i].Apply(playing->Sample(i, progress));
}

COMPONENT(ClipPlayer, Component, clips, autoplay)
}  // namespace engine
