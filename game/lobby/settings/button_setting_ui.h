#pragma once
#include "engine/ui/slider.h"
#include "engine/ui/widgets.h"
#include "game/common/ui/ui_base.h"
#include "game/match/hud/button_layout.h"

struct ButtonSettingUI;

// A touch button while it is being arranged. A tap selects it, dragging moves it.
struct ButtonSettingDrag : Component {
  eGameButtonType type = eGameButtonType::Shot;
  int nameIdx = 0;  // text id of its name

  ButtonSettingData Data() const;
  void Set(const ButtonSettingData& data);
  void Tap();
  void Press(glm::vec2 finger);
  void BeginDrag(glm::vec2 finger);
  void Drag(glm::vec2 finger);
  void EndDrag();
  void Disabled() override { isDragged = false; }  // the end of the drag is no longer reported

 private:
  friend struct ButtonSettingUI;
  glm::vec2 Local(glm::vec2 finger) const;
  void StayInside();
  void AvoidActionPanel();
  struct Box {
    glm::vec2 middle, size;
  };
  Box VisibleBox() const;  // the whole visible button, which the selection mark surrounds
  ButtonSettingUI& Editor() const;
  bool isHide = false, isDragged = false;
  float opacity = 1;
  glm::vec2 grabOffset{0};  // from the finger to the button's position
};

// Arranges the touch buttons of a match: position, size and opacity. Nothing is stored until the player saves it.
struct ButtonSettingUI : UIBase {
  std::array<Ref<ButtonSettingDrag>, 17> Buttons;
  Ref<Object> IconTr, scaleObj, opacityObj, hideObj, howTo, actions;
  Ref<Slider> scaleSlider, opacitySlider;
  Ref<Label> uiScaleCount, uiOpacityCount, uiBtnName, nickText;
  Ref<Image> rankImage;
  std::array<Ref<Object>, 2> HideBtns;  // mark "shown" or "hidden" as selected

  void OnOpen() override;
  void Choose(ButtonSettingDrag* button);         // null or the selected one = deselects
  void SelectForDrag(ButtonSettingDrag* button);  // for dragging: selects it, or keeps it selected
  void ChangeScale();
  void ChangeOpacity();
  void OnClick_Scale(bool more);
  void OnClick_Opacity(bool more);
  void OnClick_Hide(int hides);
  void Onclick_Reset();
  void OnClick_Save();
  void OnClick_Close();
  void OnClose() override;

 private:
  ButtonLayout Shown() const;
  void Show(const ButtonLayout& layout);
  void ShowValues();
  ButtonLayout authored;
  Ref<ButtonSettingDrag> chosen;
};
