#pragma once
#include <optional>

#include "engine/ui/widgets.h"
#include "game/engine.h"
#include "game/ground/ui/ui_base.h"

// Widgets that no screen has any more. Templates may still name them.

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

// What a template notes on a button.
struct ButtonState : Component {
  int num = 0;
  bool state = false;
};

// Comes to rest at evenly spaced stops.
struct ScrollerTackTick : Component {
  Ref<Object> contents;
  Maybe<ScrollView> scroll;
  float startPosition = 0, interval = 100;
  bool isX = true;
  int currentPosotionCount = 0, MaxPositionCount = 0;
  std::function<void()> DoEnd;

  void Enabled() override { TargetPosition(0); }
  void TargetPosition(int stop);
  void AddPosition();
  void subtractionPosition();
  void TouchUpEvent();  // the end of a drag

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
  float first = 0;  // where the content stands for the first page
  Running moving;
};

// Captions of a drop-down from the language table.
struct DropdownOptionSetting : Component {
  Maybe<DropDown> targetDropdown;  // else the one on the same element
  std::vector<int> languageNum;
  std::vector<std::string> addText;  // before each
  bool offCheck = false;             // cannot be used once its captions are there

  void Created() override;
  void Enabled() override { StartSetting(); }
  void StartSetting();
  std::string GetValueText(int option) const;
};

// A drop-down whose options are written as {"index":1866,"args":["A"],"extraValue":3}: a text of the table with its
// arguments, the first of which also stands before it, and a value that goes with it.
struct DropdownEx : DropDown {
  void Created() override;
  std::optional<int> GetExtraValue(int option) const;
  std::optional<int> GetSelectedExtraValue() const { return GetExtraValue(value); }
  void Select(int option, bool bNotify) { bNotify ? Set(option) : SetQuietly(option); }
  void Select_byExtraValue(int wanted, bool bNotify);  // changes nothing when no option has it

 private:
  void Read();
  std::vector<std::string> written;
  std::vector<std::optional<int>> extra;
};

struct ToggleEx : Toggle {
  std::vector<Maybe<Object>> go_On, go_Off;  // shown while it is on, or off

  void Created() override;
  void Init() { SetQuietly(isDefaultOn); }

 protected:
  void ShowState() override;

 private:
  bool isDefaultOn = false;
};

struct ToggleGroupEx : ToggleGroup {
  void InitAllToggles();  // as their template has them; nobody is told
  Ref<Toggle> GetToggle(int index) const;
  Ref<Toggle> GetToggle(std::string_view name) const;
};

// ---- rows, and what shows a player, as lists and screens had them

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
  void GetmyInfo(uint16_t force);  // the number of a character
};
struct Item_ShopStuff : Component {};
struct ItemAttendance : Component {
  Ref<Label> text;
  Ref<Image> image;
  Ref<Object> active, complete;
};
struct Purchase_baseitemInfo : Component {
  int itemCode = 0;
  bool isCheck = false;  // it has one
  Ref<Label> ItemName, ItemPrice, HaveStatus;
  Ref<Object> Check;
  void Created() override;
};
struct Lobby_PlayerInfo : Component {
  Ref<Label> playerName, title;
  Ref<Image> rank, emblem;
};
struct Lobby_Inventory : UIBase {};
