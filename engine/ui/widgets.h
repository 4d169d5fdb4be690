#pragma once
// All that screens are made of.
#include "canvas.h"
#include "control.h"
#include "image.h"
#include "label.h"

namespace engine {

struct Toggle : Component, Events {
  bool isOn = false;
  Maybe<Object> check;
  Action change;

  void Set(bool on);  // tells whoever listens
  void SetQuietly(bool on);
  Action* EventNamed(std::string_view name) override;
};

struct Slider : Component, Events {
  float value = 0, least = 0, most = 1;
  Action change;

  void Set(float to);  // kept within least and most; tells whoever listens
  Action* EventNamed(std::string_view name) override;
};

struct InputField : Component, Events {
  std::string text;
  bool secret = false;
  int limit = 0;  // in UTF-16 units; 0: none
  Action change, submit, focused, left;

  void SetText(std::string_view to);
  void Focus(bool on);
  Action* EventNamed(std::string_view name) override;
};

struct DropDown : Component, Events {
  std::vector<std::string> options;
  int value = 0;
  Maybe<Label> caption;
  Action change;

  void Set(int to);
  void SetQuietly(int to);
  void SetOptions(std::vector<std::string> to);
  void Close();
  Action* EventNamed(std::string_view name) override;
};

struct ScrollView : Component, Events {
  Ref<Object> content;
  bool horizontal = false, vertical = true, inertia = true, elastic = true;
  Action change, dragEnd;

  glm::vec2 NormalizedPosition() const;  // 1: at the top, at the right
  void SetNormalizedPosition(glm::vec2 to);
  Action* EventNamed(std::string_view name) override;
};

}  // namespace engine
