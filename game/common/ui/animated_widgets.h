#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

// Small animations and automatic sizing; templates attach them to widgets.

bool Approach(float& value, float goal, float step);  // returns true once the goal is reached

// Added to every button: it grows briefly when clicked, and makes a sound in the lobby. isAnim="false" disables the
// animation.
struct ButtonAnimation : Component, PointerTarget {
  OptionalRef<Object> targetRect;  // scaled instead of the button
  bool isAnim = true;

  void Enabled() override;
  bool Answers(Act act) const override { return act == Act::Click; }
  void Pointer(Act act, const EventArguments& touched) override;

 private:
  Object& Target() { return targetRect ? *targetRect : object(); }
  Routine Pulse();
  RoutineHandle pulse;
};

// In the lobby, plays the tab sound for toggles in a group and the button sound for others.
struct ToggleSound : Component, PointerTarget {
  bool Answers(Act act) const override { return act == Act::Click; }
  void Pointer(Act act, const EventArguments& touched) override;
};

// Fades a label to half its opacity and back every second.
struct BlinkAnim : Component {
  void Frame() override;

 private:
  float time = 0;
};

// Grows and shrinks continuously.
struct BounceAnim : Component {
  float _size = .2f, _upSizeTime = .5f;  // growth per second, and for how many seconds
  void Frame() override;

 private:
  float time = 0;
};

// A streak of light that moves back and forth across its parent, with pauses in between.
struct ShineAnim : Component {
  float Offset = 0;                 // initial delay in seconds
  float TimePlus = .02f;            // speed, in parent widths per 1/60 s
  float Maximum = 5, Minumum = -5;  // turning points; 0 is the left edge, 1 the right
  void Enabled() override { time = 0; }
  void Frame() override;

 private:
  float time = 0, value = -.5f;
  bool isPlus = true;
};

// Keeps a box as wide as its text.
struct changeTextBox : Component {
  Ref<Label> my_Text;
  float rivision = 0;  // added to the text's width
  // Keep the height; never get narrower than at first; update in every frame.
  bool conservationY = false, MInSizeX = false, isAuto = false;

  void Created() override { minWidth = object().Size().x; }
  void Frame() override;
  void ChangeSize();

 private:
  float minWidth = 0;
};

// Fades the light behind the title's logo in and out, and starts the title's music.
struct logoeffectAnim : Component, Events {
  Action EventFucntion;  // called after the light has faded out

  void Started() override { Play(); }
  void Play() { Run(FadeInAndOut()); }
  Action* EventNamed(std::string_view name) override { return name == "EventFucntion" ? &EventFucntion : nullptr; }

 private:
  Routine FadeInAndOut();
};
