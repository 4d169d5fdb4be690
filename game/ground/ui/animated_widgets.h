#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

// Small things that move or fit themselves; templates put them on controls and pictures.

bool Approach(float& value, float goal, float step);  // true: it is there

// Every button grows for a moment when it is pressed, and clicks in the lobby. isAnim="false" keeps one still.
struct ButtonAnimation : Component, PointerTarget {
  Maybe<Object> targetRect;  // what grows, else the button
  bool isAnim = true;

  void Enabled() override;
  bool Answers(Act act) const override { return act == Act::Click; }
  void Pointer(Act act, const Touched& touched) override;

 private:
  Object& Target() { return targetRect ? *targetRect : object(); }
  Routine Pulse();
  Running pulse;
};

// A choice is heard in the lobby: one of several as a tab, a single one as a button.
struct ToggleSound : Component, PointerTarget {
  bool Answers(Act act) const override { return act == Act::Click; }
  void Pointer(Act act, const Touched& touched) override;
};

// A label fades to half and back each second.
struct BlinkAnim : Component {
  void Frame() override;

 private:
  float time = 0;
};

// Grows and shrinks.
struct BounceAnim : Component {
  float _size = .2f, _upSizeTime = .5f;  // by how much in a second, for how long
  void Frame() override;

 private:
  float time = 0;
};

// A streak of light that runs over what holds it, to and fro, and stays away for a while in between.
struct ShineAnim : Component {
  float Offset = 0;                 // seconds before it starts
  float TimePlus = .02f;            // widths of what holds it, in a sixtieth of a second
  float Maximum = 5, Minumum = -5;  // where it turns: 0 is the left edge, 1 the right
  void Enabled() override { time = 0; }
  void Frame() override;

 private:
  float time = 0, value = -.5f;
  bool isPlus = true;
};

// A box as wide as its text.
struct changeTextBox : Component {
  Ref<Label> my_Text;
  float rivision = 0;  // more than the text
  // Keeps its height; never narrower than at first; fits itself.
  bool conservationY = false, MInSizeX = false, isAuto = false;

  void Created() override { leastWidth = object().Size().x; }
  void Frame() override;
  void ChangeSize();

 private:
  float leastWidth = 0;
};

// The light behind the title's logo comes and goes; the title's music begins with it.
struct logoeffectAnim : Component, Events {
  Action EventFucntion;  // when it has gone

  void Started() override { Play(); }
  void Play() { Run(ComeAndGo()); }
  Action* EventNamed(std::string_view name) override { return name == "EventFucntion" ? &EventFucntion : nullptr; }

 private:
  Routine ComeAndGo();
};
