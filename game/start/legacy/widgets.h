#pragma once
#include <optional>

#include "engine/animation/animator.h"
#include "engine/ui/widgets.h"
#include "game/common/ui/ui_base.h"
#include "game/engine.h"

// Widgets that no screen uses any more. Templates may still name them.

// Fades an image out and in, or its colour to another and back.
struct UIImage : Component {
  bool IsAlpha = false, IsColor = false;
  float AlphaSpeed = 1, ColorSpeed = 1;  // per second
  Colour Goal;

  void Started() override;
  void Frame() override;

 private:
  Routine Fade();
  Routine Tint();
  Ref<Image> image;
  Colour start;
  RoutineHandle fading, tinting;
};

// A line of text that scrolls past again and again.
struct MoveText : Component {
  // Distance per 1/60 s; where the text disappears, and where it starts again.
  float speed = 3, limited_x = 320, rightStart_x = 1600;
  void Frame() override;
};

// Pages that are swiped, with a toggle for each.
struct MapOnDrag : Component, PointerTarget {
  Ref<Object> MapContent, ToggleContent;
  int PlaceNumber = 0;

  void OnClickToggle();
  bool Answers(Act act) const override { return act == Act::DragBegin || act == Act::Drag || act == Act::DragEnd; }
  void Pointer(Act act, const EventArguments& touched) override;

 private:
  void ShowPage(int page);
  float start = 0, previous = 0;
  bool wentLeft = false;
};

// Copies the position of another object.
struct follow : Component {
  Ref<Object> follower;
  void Frame() override { object().SetLocalPosition(follower->LocalPosition()); }
};

// Keeps a label's text in capitals.
struct upperText : Component {
  void Frame() override;

 private:
  std::string restore;
};

// Reacts to touches inside its outline only.
struct RaycastMask : Component, TouchShape {
  std::vector<glm::vec2> outline;  // corners, relative to the pivot

  bool Covers(glm::vec2 point) const override;
  void MouseEnter();
  void MouseExit();
};

// Values that a template attaches to a button.
struct ButtonState : Component {
  int num = 0;
  bool state = false;
};

// Gives an animator another state machine.
struct animFixer : Component {
  Ref<Animator> animator;
  Asset<StateMachine> controller;
  void SetAnim() { animator->machine = controller; }
};

// Snaps to evenly spaced positions.
struct ScrollerTackTick : Component {
  Ref<Object> contents;
  OptionalRef<ScrollView> scroll;
  float startPosition = 0, interval = 100;
  bool isX = true;
  int currentPosotionCount = 0, MaxPositionCount = 0;
  std::function<void()> DoEnd;        // when it has snapped
  std::function<void(int)> DoEndInt;  // the same, always called with 0

  void Enabled() override { TargetPosition(0); }
  void TargetPosition(int stop);
  void AddPosition();
  void subtractionPosition();
  void TouchUpEvent();  // call this at the end of a drag

 private:
  float Along() const;
  Routine Snap();
};

// Pages side by side, moved by two buttons.
struct ScrollMove : Component {
  Ref<Object> content;
  int count = 1;

  void Started() override { first = content->LocalPosition().x; }
  void Right() { Go(page + 1); }
  void Left() { Go(page - 1); }

 private:
  void Go(int to);
  Routine Move();
  int page = 0;
  float first = 0;  // the content's position for the first page
  RoutineHandle moving;
};

// Fills a drop-down with texts of the language table.
struct DropdownOptionSetting : Component {
  OptionalRef<DropDown> targetDropdown;  // default: the one on the same object
  std::vector<int> languageNum;
  std::vector<std::string> addText;  // put before each text
  bool offCheck = false;             // disables the drop-down once it is filled

  void Created() override;
  void Enabled() override { StartSetting(); }
  void StartSetting();
  std::string GetValueText(int option) const;
};

// A drop-down whose options are written as {"index":1866,"args":["A"],"extraValue":3}: the id of a text, its arguments,
// the first of which is also put before the text, and a value that belongs to the option.
struct DropdownEx : DropDown {
  void Created() override;
  std::optional<int> GetExtraValue(int option) const;
  std::optional<int> GetSelectedExtraValue() const { return GetExtraValue(value); }
  void Select(int option, bool bNotify) { bNotify ? Set(option) : SetQuietly(option); }
  void Select_byExtraValue(int wanted, bool bNotify);  // no-op if no option has this value

 private:
  void Read();
  std::vector<std::string> written;
  std::vector<std::optional<int>> extra;
};

struct ToggleEx : Toggle {
  std::vector<OptionalRef<Object>> go_On, go_Off;  // shown while it is on, or off

  void Created() override;
  void Init() { SetQuietly(isDefaultOn); }

 protected:
  void ShowState() override;

 private:
  bool isDefaultOn = false;
};

struct ToggleGroupEx : ToggleGroup {
  void InitAllToggles();  // to their state in the template, without notifications
  Ref<Toggle> GetToggle(int index) const;
  Ref<Toggle> GetToggle(std::string_view name) const;
};

// ---- rows and player information of former lists and screens

struct Item_CapShuleBoxItem : Component {
  Ref<Label> ItemName;
  void GetmyInfo(const std::string& name) { ItemName->SetText(name); }
};
struct Item_CapshuleBox : Component {
  Ref<Object> On, Off;
  Ref<Label> txt;
  void GetmyInfo(const std::string& text);
};
struct Item_Ieven_Force : Component {
  Ref<Label> Name;
  void GetmyInfo(uint16_t force);  // id of a character
};
struct Item_ShopStuff : Component {};
struct ItemAttendance : Component {
  Ref<Label> text;
  Ref<Image> image;
  Ref<Object> active, complete;
};
struct Purchase_baseitemInfo : Component {
  int itemCode = 0;
  bool isCheck = false;  // true if there is an item
  Ref<Label> ItemName, ItemPrice, HaveStatus;
  Ref<Object> Check;
  void Created() override;
};
struct Lobby_PlayerInfo : Component {
  Ref<Label> playerName, title;
  Ref<Image> rank, emblem;
};
// A recommended clan member. A press shows their card.
struct ClanRecommendOBJ : Component {
  Ref<Label> recommend_nickname;
  void RecommendMemberInit(const std::string& nickname, uint16_t id);  // id: in the channel
  void OnClick_Object();

 private:
  uint16_t recommend_id = 0;
};
struct Lobby_Inventory : UIBase {};
struct CharacterCameraUI : UIBase {};
