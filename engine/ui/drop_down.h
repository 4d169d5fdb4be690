#pragma once
#include "control.h"
#include "label.h"

namespace engine {

struct DropDownRow : Button {
  Ref<Label> caption;
  Maybe<Object> chosen;  // marks the one that is chosen
};

// One of several texts. Its list opens in front of everything and closes with the next press.
struct DropDown : Control {
  ReadOnly<DropDown, std::vector<std::string>> options;
  ReadOnly<DropDown, int> value = 0;
  Maybe<Label> caption;
  Maybe<Object> list;   // what opens
  Maybe<Object> panel;  // in it, as high as its rows need and the screen allows
  Maybe<Object> rows;
  Prototype<DropDownRow> row;
  float clearOnTop = 0;  // of the screen, where a bar of another canvas may lie over the list
  Action change;

  void Set(int to);  // tells whoever listens when it is another one
  void SetQuietly(int to);
  void SetOptions(std::vector<std::string> to);  // the value stays, as far as it can
  void Open();
  void Close();
  bool IsOpen() const;
  static bool CloseOpen();  // the one whose list is open; false: there is none

  void Created() override;
  void Disabled() override;
  Action* EventNamed(std::string_view name) override { return name == "change" ? &change : nullptr; }

 protected:
  void Clicked(const Touched&) override;

 private:
  void ShowValue();
  void PlaceList(float rowHeight);
};

}  // namespace engine
