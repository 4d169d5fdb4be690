#include <fmt/format.h>

#include <cmath>

#include "engine/app/settings.h"
#include "engine/ui/widgets.h"
#include "game/engine.h"

static const Setting frameRate{"frame_rate", 0, 0, 1, "1 = show the frame rate in the lobby and in matches"};

// A label with the current frame rate.
struct FrameCounter : Component {
  void Created() override { Show(this, frameRate.Number() > 0); }
  void Frame() override {
    average += (float(Time::realFrame) - average) * .1f;
    const float rate = 1 / std::max(average, .001f);
    object().Get<Label>()->SetText(fmt::format("{:.0f} fps", rate < 60 ? std::ceil(rate) : rate));
  }

 private:
  float average = 0;
};
COMPONENT(FrameCounter, Component)
