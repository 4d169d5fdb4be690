#pragma once
#include "control.h"
#include "label.h"

namespace engine {

struct DropDownRow : Button {
  Ref<Label> caption;
  OptionalRef<Object> chosen;  // marks the selected row
};

// Selects one of several texts. The list opens in front of everything and closes with the next press.
struct DropDown : Control {
  ReadOnly<DropDown, std::vector<std::string>> options;
  ReadOnly<DropDown, int> value = 0;
  OptionalRef<Label> caption;
  OptionalRef<Object> list;   // hidden while closed
  OptionalRef<Object> panel;  // part of the list; as high as the rows need and the screen allows
  OptionalRef<Object> rows;
  Prototype<DropDownRow> row;
  float clearOnTop = 0;  // height at the top of the screen that another canvas may cover
  Action change;

  void Set(int to);  // fires `change` if the value differs
  void SetQuietly(int to);
  void SetOptions(std::vector<std::string> to);  // keeps the value if it is still valid
  void Open();
  void Close();
  bool IsOpen() const;
  static bool CloseOpen();  // closes the open list, if any; false if there is none

  void Created() override;
  void Disabled() override;
  Action* EventNamed(std::string_view name) override { return name == "change" ? &change : nullptr; }

 protected:
  void Clicked(const EventArguments&) override;

 private:
  void ShowValue();
  void PlaceList(float rowHeight);
};

}  // namespace engine
