#include "engine/app/settings.h"
#include "engine/ui/widgets.h"
#include "game/engine.h"

static const Setting frameRate{"frame_rate", 0, 0, 1, "1: the lobby shows the frames a second"};

// A label that says how fast the game is drawn, for those who want to know.
struct FrameCounter : Component {
  void Created() override { Show(this, frameRate.Number() > 0); }
  void Frame() override {
    average += (float(Time::realFrame) - average) * .1f;
    object().Get<Label>()->SetText(fmt::format("{:.0f} fps", 1 / average));
  }

 private:
  float average = 0;
};
COMPONENT(FrameCounter, Component)
