#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

// Small things that move or fit themselves; templates put them on controls and pictures.

// A button grows for a moment when it is pressed, and clicks in the lobby.
struct ButtonAnimation : Component {
  Maybe<Object> targetRect;
  bool isAnim = true;

  void Created() override;
  void Enabled() override;
  void Click();

 private:
  Object& Target() { return targetRect ? *targetRect : object(); }
  Routine Pulse();
  Running pulse;
};

// A label fades to half and back each second.
struct BlinkAnim : Component {
  float time = 0;
  void Frame() override;
};
struct BounceAnim : Component {
  float _size = .2f, _upSizeTime = .5f, time = 0;
  void Frame() override;
};

// Fades its picture out and in, or its colour to another and back.
struct UIImage : Component {
  bool IsAlpha = false, IsColor = false;
  float AlphaSpeed = 1, ColorSpeed = 1;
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
  float speed = 3, limited_x = 320, rightStart_x = 1600;
  void Frame() override;
};

// Pages that are swiped, with a toggle for each.
struct MapOnDrag : Component, Events {
  Ref<Object> MapContent, ToggleContent;
  int PlaceNumber = 0;

  void DragBegin(glm::vec2 at);
  void Drag(glm::vec2 at);
  void DragEnd(glm::vec2 at);
  void OnClickToggle();
  Action* EventNamed(std::string_view) override { return nullptr; }

 private:
  void ShowPage(int page);
  glm::vec2 start{0}, previous{0};
  bool wentLeft = false;
};

// A box as wide as its text.
struct changeTextBox : Component {
  Ref<Label> my_Text;
  float rivision = 0;
  bool conservationY = false, MInSizeX = false, isAuto = false;

  void Created() override { leastWidth = object().Size().x; }
  void Frame() override;
  void ChangeSize();

 private:
  float leastWidth = 0;
};

struct follow : Component {
  Ref<Object> follower;
  void Frame() override { object().SetLocalPosition(follower->LocalPosition()); }
};
struct upperText : Component {
  void Frame() override;

 private:
  std::string restore;
};

// The title's logo comes and goes, and starts the title's music.
struct logoeffectAnim : Component {
  std::function<void()> EventFucntion;
  void Started() override;

 private:
  Routine Show();
  int cnt = 0;
};

struct ButtonState : Component {
  int num = 0;
  bool state = false;
};
