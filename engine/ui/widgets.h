#pragma once
#include "engine/assets/template.h"

// What the game's code relies on of the widgets: their fields and operations. Fields are set through operations where a
// change must be seen; templates set them by their names.
namespace engine {
struct Font;     // engine/text
struct Picture;  // engine/render

struct Camera;  // engine/render

// What a tree of elements is drawn on: over everything, or seen by a camera together with what stands in the scene.
struct Canvas : Component {
  glm::vec2 reference{1920, 1080};  // this many units fit on the screen in both directions
  int order = 0;                    // higher is above
  Maybe<Camera> camera;

  void SetReference(glm::vec2 size);
  void SetCamera(Ref<Camera> to);  // none: over everything
};

struct Label : Component {
  std::string text;
  Asset<Font> font;  // none: the theme's plain one
  int fontSize = 32;
  Colour colour;
  bool bestFit = false;  // the largest size from bestFitMin to bestFitMax at which the text fits
  int bestFitMin = 10, bestFitMax = 40;

  void SetText(std::string_view to);
  void SetFont(Asset<Font> to);
  void SetFontSize(int to);
  void SetColour(Colour to);
  void SetBestFit(bool on, int most = 0);
  glm::vec2 PreferredSize() const;
};

struct Image : Component {
  Asset<Picture> sprite;  // none: plain colour
  Colour colour;
  float fillAmount = 1;

  void SetSprite(Asset<Picture> to);
  void SetColour(Colour to);
  void SetFill(float part);  // kept within 0 and 1
};

struct Button : Component, Events {
  bool interactable = true;
  Action click, down, up;

  void SetInteractable(bool on);
  Action* EventNamed(std::string_view name) override;
};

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
