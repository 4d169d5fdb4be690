#include "game/lobby/common/popups.h"

#include <algorithm>

#include "game/common/ui/message_boxes.h"
#include "game/lobby/common/lobby_top_ui.h"

static std::vector<Ref<UIBase>> OpenPopups() {
  auto popups = UIManager::GetUIGroupList(eUIGroup::PopUp);
  std::erase_if(popups, [](auto& popup) {
    return !popup->object().IsActive() || dynamic_cast<LobbyTopUI*>(popup.get()) ||
           dynamic_cast<Popup_NoticeText*>(popup.get()) || dynamic_cast<Popup_LoadingUI*>(popup.get());
  });
  return popups;
}
UIBase* TopPopup() {
  const auto popups = OpenPopups();
  const auto top = std::max_element(popups.begin(), popups.end(), [](auto& a, auto& b) {
    return a->object().SiblingIndex() < b->object().SiblingIndex();
  });
  return top == popups.end() ? nullptr : top->get();
}
std::vector<Ref<UIBase>> ScreenPopups() {
  auto popups = OpenPopups();
  std::erase_if(popups, [](auto& popup) { return popup->staysOpen; });
  return popups;
}
