#include "game/start/legacy/widgets.h"

#include <nlohmann/json.hpp>

#include "engine/core/screen.h"
#include "engine/text/formatting.h"
#include "game/common/data/csv_manager.h"
#include "game/common/data/language.h"
#include "game/common/data/text_formats.h"
#include "game/common/network/game_net.h"
#include "game/common/ui/animated_widgets.h"
#include "messages/rooms.h"

COMPONENT(UIImage, Component, IsAlpha, IsColor, AlphaSpeed, ColorSpeed, Goal)
COMPONENT(MoveText, Component, speed, limited_x, rightStart_x)
COMPONENT(MapOnDrag, Component, MapContent, ToggleContent, OnClickToggle)
COMPONENT(follow, Component, follower)
COMPONENT(upperText, Component)
COMPONENT(RaycastMask, Component, outline, MouseEnter, MouseExit)
COMPONENT(ButtonState, Component, num, state)
COMPONENT(animFixer, Component, animator, controller, SetAnim)
COMPONENT(ScrollerTackTick, Component, contents, scroll, startPosition, interval, isX, MaxPositionCount, TargetPosition,
          AddPosition, subtractionPosition, TouchUpEvent)
COMPONENT(ScrollMove, Component, content, count, Right, Left)
COMPONENT(DropdownOptionSetting, Component, targetDropdown, languageNum, addText, offCheck)
COMPONENT(DropdownEx, DropDown)
COMPONENT(ToggleEx, Toggle, go_On, go_Off)
COMPONENT(ToggleGroupEx, ToggleGroup)
COMPONENT(Item_CapShuleBoxItem, Component, ItemName)
COMPONENT(Item_CapshuleBox, Component, On, Off, txt)
COMPONENT(Item_Ieven_Force, Component, Name)
COMPONENT(Item_ShopStuff, Component)
COMPONENT(ItemAttendance, Component, text, image, active, complete)
COMPONENT(Purchase_baseitemInfo, Component, itemCode, ItemName, ItemPrice, HaveStatus, Check)
COMPONENT(Lobby_PlayerInfo, Component, playerName, title, rank, emblem)
COMPONENT(ClanRecommendOBJ, Component, recommend_nickname, OnClick_Object)
COMPONENT(Lobby_Inventory, UIBase)
COMPONENT(CharacterCameraUI, UIBase)
[[maybe_unused]] static const bool pictures =
    (Template::AddCompanion("DropdownEx", "Image"), Template::AddCompanion("ToggleEx", "Image"), true);

// ---- pictures

void UIImage::Started() {
  image = object().Get<Image>();
  start = image->colour;
}
void UIImage::Frame() {
  if (IsAlpha && !fading) fading = Run(Fade());
  if (IsColor && !tinting) tinting = Run(Tint());
}
Routine UIImage::Fade() {
  for (float goal : {0.f, 1.f})
    for (bool isDone = false; !isDone; co_await NextFrame()) {
      Colour c = image->colour;
      isDone = Approach(c.a, goal, float(Time::frame) * AlphaSpeed);
      image->SetColour(c);
    }
}
Routine UIImage::Tint() {
  for (Colour goal : {Goal, start})
    for (bool isDone = false; !isDone; co_await NextFrame()) {
      Colour c = image->colour;
      isDone = true;
      for (int i = 0; i < 3; ++i) isDone &= Approach(c[i], goal[i], float(Time::frame) * ColorSpeed);
      image->SetColour(c);
    }
}

// ---- texts

void MoveText::Frame() {
  glm::vec2 at = object().AnchoredPosition();
  at.x -= speed * float(Time::frame) * 60;
  if (at.x < limited_x) at.x = rightStart_x;
  object().SetAnchoredPosition(at);
}
void upperText::Frame() {
  Ref<Label> label = object().Get<Label>();
  if (label->text == restore) return;
  restore = UpperCase(label->text);
  label->SetText(restore);
}

// ---- touches

void MapOnDrag::Pointer(Act act, const EventArguments& touched) {
  constexpr float minSwipe = 300;
  const float x = touched.at.x * 1080 / float(Screen::Size().y);
  if (act == Act::DragBegin) start = previous = x;
  if (x != previous) wentLeft = x < previous;
  previous = x;
  if (act != Act::DragEnd) return;
  const int next = PlaceNumber + (wentLeft && start - x >= minSwipe ? 1 : !wentLeft && x - start >= minSwipe ? -1 : 0);
  if (next == PlaceNumber || next < 0 || next >= int(MapContent->Children().size())) return;
  ShowPage(next);
  if (Ref<Object> toggle = ToggleContent->Child(size_t(next))) toggle->Get<Toggle>()->Set(true);
}
void MapOnDrag::ShowPage(int page) {
  ShowOnly(MapContent->Children(), page);
  PlaceNumber = page;
}
void MapOnDrag::OnClickToggle() {
  for (int i = 0; i < int(ToggleContent->Children().size()); ++i)
    if (Ref<Toggle> toggle = ToggleContent->Children()[size_t(i)]->Get<Toggle>(); toggle && toggle->isOn)
      return ShowPage(i);
}

bool RaycastMask::Covers(glm::vec2 point) const {
  bool inside = false;  // even-odd rule: a line to the right crosses the outline an odd number of times
  for (size_t i = 0, j = outline.size() - 1; i < outline.size(); j = i++) {
    const glm::vec2 a = outline[i], b = outline[j];
    if ((a.y > point.y) != (b.y > point.y) && point.x < a.x + (b.x - a.x) * (point.y - a.y) / (b.y - a.y))
      inside = !inside;
  }
  return inside;
}
void RaycastMask::MouseEnter() { object().Get<Image>()->SetColour({1, 1, 1}); }
void RaycastMask::MouseExit() { object().Get<Image>()->SetColour({.39f, .39f, .39f}); }

// ---- snapping

float ScrollerTackTick::Along() const { return isX ? contents->LocalPosition().x : contents->LocalPosition().y; }
void ScrollerTackTick::TargetPosition(int stop) {
  glm::vec3 at = contents->LocalPosition();
  (isX ? at.x : at.y) = startPosition + interval * float(stop);
  contents->SetLocalPosition(at);
  currentPosotionCount = stop;
}
void ScrollerTackTick::AddPosition() {
  if (currentPosotionCount < MaxPositionCount) TargetPosition(currentPosotionCount + 1);
}
void ScrollerTackTick::subtractionPosition() {
  if (currentPosotionCount > 0) TargetPosition(currentPosotionCount - 1);
}
void ScrollerTackTick::TouchUpEvent() { Run(Snap()); }
Routine ScrollerTackTick::Snap() {
  if (scroll) scroll->elastic = scroll->inertia = false;  // otherwise it would keep moving
  co_await Frames(2);
  const float step = std::max(1.f, std::abs(interval));
  TargetPosition(int(std::abs(Along() - startPosition) / step + .5f));
  co_await NextFrame();
  if (scroll) scroll->elastic = scroll->inertia = true;
  if (DoEnd) DoEnd();
  if (DoEndInt) DoEndInt(0);
}

// ---- pages

void ScrollMove::Go(int to) {
  if (to < 0 || to >= count) return;
  page = to;
  moving.Stop();
  moving = Run(Move());
}
Routine ScrollMove::Move() {
  const float target = first - float(page) * content->Size().x / float(count);
  for (glm::vec3 at = content->LocalPosition(); std::abs(at.x - target) > .1f; co_await NextFrame()) {
    at = glm::mix(at, glm::vec3(target, 0, at.z), std::min(1.f, float(Time::frame) * 5));
    content->SetLocalPosition(at);
  }
}

// ---- drop-downs with texts of the language table

void DropdownOptionSetting::Created() {
  if (!targetDropdown) targetDropdown = object().Get<DropDown>().get();
  TLanguageManager::changed.Add(this, [this] { StartSetting(); });
}
std::string DropdownOptionSetting::GetValueText(int option) const {
  const size_t i = size_t(option);
  if (i >= languageNum.size() || (!addText.empty() && i >= addText.size())) return "";
  return (addText.empty() ? "" : addText[i] + " ") + GetText(languageNum[i]);
}
void DropdownOptionSetting::StartSetting() {
  std::vector<std::string> captions(std::max(targetDropdown->options.size(), languageNum.size()));
  for (size_t i = 0; i < captions.size(); ++i) captions[i] = GetValueText(int(i));
  targetDropdown->SetOptions(std::move(captions));
  if (std::exchange(offCheck, false)) targetDropdown->Enable(false);
}

void DropdownEx::Created() {
  written = options;
  Read();
  DropDown::Created();
  TLanguageManager::changed.Add(this, [this] { Read(); });
}
void DropdownEx::Read() {
  std::vector<std::string> captions;
  extra.clear();
  for (const std::string& text : written) {
    const auto option = nlohmann::json::parse(text, nullptr, false);
    if (!option.is_object()) break;  // keeps the options before it
    std::vector<std::string> args;
    for (const auto& arg : option.value("args", nlohmann::json::array()))
      args.push_back(arg.is_string() ? arg.get<std::string>() : arg.dump());
    const std::string said = FormatText(GetText(option.value("index", 0)), args);
    captions.push_back(args.empty() ? said : args[0] + " " + said);
    extra.push_back(option.contains("extraValue") ? std::optional(option.value("extraValue", 0)) : std::nullopt);
  }
  SetOptions(std::move(captions));
}
std::optional<int> DropdownEx::GetExtraValue(int option) const {
  return size_t(option) < extra.size() ? extra[size_t(option)] : std::nullopt;
}
void DropdownEx::Select_byExtraValue(int wanted, bool bNotify) {
  const auto found = std::find(extra.begin(), extra.end(), wanted);
  if (found != extra.end()) Select(int(found - extra.begin()), bNotify);
}

// ---- toggles

void ToggleEx::Created() {
  isDefaultOn = isOn;
  Toggle::Created();
}
void ToggleEx::ShowState() {
  Toggle::ShowState();
  for (auto& o : go_On) Show(o, isOn);
  for (auto& o : go_Off) Show(o, !isOn);
}

void ToggleGroupEx::InitAllToggles() {
  for (auto& t : Toggles())
    if (auto* ex = dynamic_cast<ToggleEx*>(t.get())) ex->Init();
}
Ref<Toggle> ToggleGroupEx::GetToggle(int index) const {
  const auto all = Toggles();
  return size_t(index) < all.size() ? all[size_t(index)] : nullptr;
}
Ref<Toggle> ToggleGroupEx::GetToggle(std::string_view name) const {
  for (auto& t : Toggles())
    if (t->object().name == name) return t;
  return nullptr;
}

// ---- rows

void Item_CapshuleBox::GetmyInfo(const std::string& text) {
  Hide(On);
  Show(Off);
  txt->SetText(text);
}
void Item_Ieven_Force::GetmyInfo(uint16_t force) {
  Name->SetText(TableText(CSVList::Force, "DEFINEID", std::to_string(force), "FORCENAME"));
}
void ClanRecommendOBJ::RecommendMemberInit(const std::string& nickname, uint16_t id) {
  recommend_nickname->SetText(nickname);
  recommend_id = id;
}
void ClanRecommendOBJ::OnClick_Object() { Send(CharacterInfoCReq{recommend_id}); }
void Purchase_baseitemInfo::Created() {
  isCheck = itemCode != 0;
  if (isCheck) Show(Check);
}
