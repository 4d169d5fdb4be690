#pragma once
#include "game/common/ui/list_views.h"
#include "game/common/ui/ui_base.h"

struct Item_Notices : Component {
  Ref<Label> noticetext;
};

// A list of notices of different heights.
struct Popup_Notice : UIBase {
  Ref<Object> noticeContents;
  Prototype<Item_Notices> noticesItem;
  Ref<ArrayIrregularObjectInScrolle> arrayscroll;

  void OnOpen(const std::vector<std::string>& notices, const std::vector<bool>& wide);
  void on_clickClose();
};
