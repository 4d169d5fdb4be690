#include "game/lobby/settings/button_setting_ui.h"

#include "game/common/data/user_info.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/common/bar.h"
#include "game/lobby/settings/texts.h"
#include "game/match/hud/in_game_ui.h"

COMPONENT(ButtonSettingDrag, Component, type, nameIdx, Tap, Press, BeginDrag, Drag, EndDrag)
COMPONENT(ButtonSettingUI, UIBase, Buttons, IconTr, scaleObj, opacityObj, hideObj, howTo, actions, scaleSlider,
          opacitySlider, uiScaleCount, uiOpacityCount, uiBtnName, nickText, rankImage, HideBtns, ChangeScale,
          ChangeOpacity, OnClick_Scale, OnClick_Opacity, OnClick_Hide, Onclick_Reset, OnClick_Save, OnClick_Close)

using enum eGameButtonType;

namespace {
constexpr float scaleRange = 2.6f, sliderAtFullSize = .25f, opacityRange = .8f, sliderStep = .05f;
constexpr size_t selectionMark = 1, hiddenMark = 2;  // children of each button

bool CanBeHidden(eGameButtonType type) {
  return type != Shot && type != Interaction && type != Move && type != WeaponInfo && type != Option;
}
}  // namespace

// ---- one button

ButtonSettingUI& ButtonSettingDrag::Editor() const { return *object().GetInAncestors<ButtonSettingUI>(); }

ButtonSettingData ButtonSettingDrag::Data() const {
  return {isHide, object().LocalScale().x, opacity, object().AnchoredPosition()};
}
void ButtonSettingDrag::Set(const ButtonSettingData& data) {
  isHide = data.isHide;
  opacity = data.btnOpacity;
  object().SetLocalScale(glm::vec3(data.btnScale));
  object().SetAnchoredPosition(data.btnPosition);
  ::Show(object().Child(hiddenMark), isHide);
  const Colour clear{1, 1, 1, opacity};
  object().Each<Image>([&](Image& image) { image.SetColour(clear); });
  object().Each<Label>([&](Label& label) { label.SetColour(clear); });
}

void ButtonSettingDrag::Tap() {
  if (!isDragged) Editor().Choose(this);
}
glm::vec2 ButtonSettingDrag::Local(glm::vec2 finger) const {
  return Canvas::ToLocal(*object().Parent(), finger).value_or(glm::vec2(0));
}
void ButtonSettingDrag::Press(glm::vec2 finger) { grabOffset = object().AnchoredPosition() - Local(finger); }
void ButtonSettingDrag::BeginDrag(glm::vec2 finger) {
  isDragged = true;
  Editor().SelectForDrag(this);
  Drag(finger);
}
void ButtonSettingDrag::Drag(glm::vec2 finger) {
  object().SetAnchoredPosition(Local(finger) + grabOffset);
  StayInside();
}
void ButtonSettingDrag::EndDrag() {
  isDragged = false;
  AvoidActionPanel();
}
ButtonSettingDrag::Box ButtonSettingDrag::VisibleBox() const {
  const Object& mark = *object().Child(selectionMark);
  const glm::vec2 scale(object().LocalScale()),
      anchor = (object().GetRect()->anchorMin - .5f) * object().Parent()->Size();
  return {anchor + object().AnchoredPosition() + mark.AnchoredPosition() * scale, mark.Size() * scale};
}
void ButtonSettingDrag::StayInside() {
  const Box visible = VisibleBox();
  const glm::vec2 maxOffset = glm::max((object().Parent()->Size() - visible.size) / 2.f, glm::vec2(0));
  object().SetAnchoredPosition(object().AnchoredPosition() + glm::clamp(visible.middle, -maxOffset, maxOffset) -
                               visible.middle);
}
// Moves the button away if the panel with the Save button covers it.
void ButtonSettingDrag::AvoidActionPanel() {
  const Box visible = VisibleBox();
  const Object& panel = *Editor().actions;
  const glm::vec2 middle = panel.AnchoredPosition(), room = (panel.Size() - visible.size) / 2.f;
  if (glm::any(glm::greaterThan(glm::abs(visible.middle - middle), room))) return;
  object().SetAnchoredPosition(object().AnchoredPosition() +
                               glm::vec2(0, middle.y - panel.Size().y / 2 - visible.middle.y));
}

// ---- all buttons

void ButtonSettingUI::OnOpen() {
  nickText->SetText(UserInfo::User().nick);
  ShowPicture(*rankImage, GetImage(UserInfo::User().rank, "RankImage", 66));
  static const ButtonLayout authoredLayout = Shown();
  authored = authoredLayout;
  Show(ButtonLayout::LoadCurrent(authored));
  Choose(nullptr);
}
ButtonLayout ButtonSettingUI::Shown() const {
  ButtonLayout layout;
  for (size_t i = 0; i < layout.size(); ++i) layout[i] = Buttons[i]->Data();
  return layout;
}
void ButtonSettingUI::Show(const ButtonLayout& layout) {
  for (size_t i = 0; i < layout.size(); ++i) Buttons[i]->Set(layout[i]);
}

void ButtonSettingUI::Choose(ButtonSettingDrag* button) {
  chosen = button == chosen ? nullptr : button;
  for (size_t i = 0; i < Buttons.size(); ++i) {
    ::Show(Buttons[i]->object().Child(selectionMark), Buttons[i] == chosen);
    ::Show(IconTr->Child(i), Buttons[i] == chosen);
  }
  ::Show(howTo, !chosen);
  ::Show(scaleObj, bool(chosen));
  ::Show(opacityObj, chosen && chosen->type != WeaponInfo);
  ::Show(hideObj, chosen && CanBeHidden(chosen->type));
  uiBtnName->SetText(chosen ? GetText(chosen->nameIdx) : "");
  if (chosen) ShowValues();
}
void ButtonSettingUI::SelectForDrag(ButtonSettingDrag* button) {
  if (button != chosen) Choose(button);
}
void ButtonSettingUI::ShowValues() {
  const ButtonSettingData data = chosen->Data();
  scaleSlider->SetQuietly((data.btnScale - 1) / scaleRange + sliderAtFullSize);
  opacitySlider->SetQuietly((data.btnOpacity - ButtonLayout::minOpacity) / opacityRange);
  uiScaleCount->SetText(std::to_string(std::lround(scaleSlider->value * 200)));
  uiOpacityCount->SetText(std::to_string(std::lround(opacitySlider->value * 100)));
  for (size_t i = 0; i < HideBtns.size(); ++i) ::Show(HideBtns[i], (i == 1) == data.isHide);
}

void ButtonSettingUI::ChangeScale() {
  if (!chosen) return;
  ButtonSettingData data = chosen->Data();
  data.btnScale = (scaleSlider->value - sliderAtFullSize) * scaleRange + 1;
  chosen->Set(data);
  chosen->StayInside();
  chosen->AvoidActionPanel();
  ShowValues();
}
void ButtonSettingUI::ChangeOpacity() {
  if (!chosen) return;
  ButtonSettingData data = chosen->Data();
  data.btnOpacity = opacitySlider->value * opacityRange + ButtonLayout::minOpacity;
  chosen->Set(data);
  ShowValues();
}
void ButtonSettingUI::OnClick_Scale(bool more) {
  scaleSlider->Set(scaleSlider->value + (more ? sliderStep : -sliderStep));
}
void ButtonSettingUI::OnClick_Opacity(bool more) {
  opacitySlider->Set(opacitySlider->value + (more ? sliderStep : -sliderStep));
}
void ButtonSettingUI::OnClick_Hide(int hides) {
  if (!chosen) return;
  ButtonSettingData data = chosen->Data();
  data.isHide = hides == 1;
  chosen->Set(data);
  ShowValues();
}

void ButtonSettingUI::Onclick_Reset() {
  Choose(nullptr);
  Show(ButtonLayout::Load(ButtonLayout::Default, authored).value_or(authored));
}
void ButtonSettingUI::OnClick_Save() {
  Shown().Save(ButtonLayout::Own);
  OpenTextUI(Texts::saved, Texts::layoutSaved);
  OnClick_Close();
}
void ButtonSettingUI::OnClick_Close() { StepBack(*this); }
void ButtonSettingUI::OnClose() {
  if (InGameUI::instance) InGameUI::instance->SetButtonPosition();
  UIBase::OnClose();
}
