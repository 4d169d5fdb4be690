#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

// Small things that move or fit themselves; templates put them on controls and pictures.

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

// Fades its picture out and in, or its colour to another and back.
struct UIImage : Component {
  bool IsAlpha = false, IsColor = false;
  float AlphaSpeed = 1, ColorSpeed = 1;  // in a second
  Colour Goal;

  void Started() override;
  void Frame() override;

 private:
  Routine Fade();
  Routine Tint();
  Ref<Image> image;
  Colour start;
  Running fading, tinting;
};

// A line of text that runs through, again and again.
struct MoveText : Component {
  // In a sixtieth of a second; where it vanishes and comes again.
  float speed = 3, limited_x = 320, rightStart_x = 1600;
  void Frame() override;
};

// Pages that are swiped, with a toggle for each.
struct MapOnDrag : Component, PointerTarget {
  Ref<Object> MapContent, ToggleContent;
  int PlaceNumber = 0;

  void OnClickToggle();
  bool Answers(Act act) const override { return act == Act::DragBegin || act == Act::Drag || act == Act::DragEnd; }
  void Pointer(Act act, const Touched& touched) override;

 private:
  void ShowPage(int page);
  float start = 0, previous = 0;
  bool wentLeft = false;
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

// Stays where another element is.
struct follow : Component {
  Ref<Object> follower;
  void Frame() override { object().SetLocalPosition(follower->LocalPosition()); }
};

// A label in capitals, whatever it is given.
struct upperText : Component {
  void Frame() override;

 private:
  std::string restore;
};

// Can be touched inside its outline only.
struct RaycastMask : Component, TouchShape {
  std::vector<glm::vec2> outline;  // corners, as seen from the pivot

  bool Covers(glm::vec2 point) const override;
  void MouseEnter();
  void MouseExit();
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

struct ButtonState : Component {
  int num = 0;
  bool state = false;
};
