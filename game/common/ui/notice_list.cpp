#include "game/common/ui/notice_list.h"

COMPONENT(Item_Notices, Component, noticetext)
COMPONENT(Popup_Notice, UIBase, noticeContents, noticesItem, arrayscroll, on_clickClose)

void Popup_Notice::OnOpen(const std::vector<std::string>& notices, const std::vector<bool>& wide) {
  constexpr float wideRow = 1300;
  arrayscroll->removeItems();
  std::vector<Ref<Object>> rows;
  for (size_t i = 0; i < notices.size(); ++i) {
    Ref<Item_Notices> row = noticesItem.Make(noticeContents);
    row->noticetext->SetText(" " + notices[i]);
    if (i < wide.size() && wide[i]) row->object().SetSize({wideRow, row->object().Size().y});
    rows.push_back(&row->object());
  }
  arrayscroll->GetListorArray(std::move(rows), noticeContents);
}
void Popup_Notice::on_clickClose() {
  arrayscroll->removeItems();
  OnClose();
}
