#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/ui_base.h"

// Items for the account: some are used up, some are opened, and some ask what to change.
namespace ItemUse {
void Use(uint32_t code);                            // uses the item, or first opens the popup that it needs
void Change(uint16_t code, const std::string& to);  // the nickname or its colour
}  // namespace ItemUse

// Asks how many of an item to use.
struct Popup_ItemUse : UIBase {
  Ref<Image> Imagesprite;
  Ref<Label> Name, CountText;

  void OnOpen(uint32_t code);
  void countButtonTouch(bool isAdd);
  void useButtonTouch();
  bool IsAbout(uint32_t code) const { return itemCode == code; }
  void SubtractionCout();  // after one of them was used

 private:
  void SetCount(int to);
  uint32_t itemCode = 0;
  int useCount = 0;
};

struct Popup_ColorCodeName : UIBase {
  std::vector<Ref<Image>> ColorBox;  // one for each row of the table
  Ref<Label> UserName;
  Ref<Object> SelectColor;

  void OnOpen() override;
  void TouchColorButton(int num);
  void TouchOK();

 private:
  int selectNum = 0;
};
