#include "game/lobby/common/result_popups.h"

#include "game/lobby/common/popups.h"
#include "game/lobby/common/rank_name.h"
#include "game/lobby/common/screens.h"
#include "game/lobby/common/texts.h"

struct Lobby_EnterRoomUI;
struct Lobby_MainUI;

COMPONENT(Popup_RankUPUI, UIBase, bRankImage, aRankImage, beforeText, afterText, rankText)
COMPONENT(Popup_SupplyKeyAcquisition, UIBase, itemName)

bool IsBackFromMatch() {
  const bool isAtHome = UIManager::nowUI == std::vector{ScreenOf<Lobby_MainUI>()} && ScreenPopups().empty();
  return !ReceivingMail::isActive && (isAtHome || ScreenHistory::Current() == ScreenOf<Lobby_EnterRoomUI>());
}

// Opens the second popup after the first has closed, if the player is still where they came back to.
static std::function<void()> pendingPopup;

static void ShowLater(std::function<void()> next) {
  pendingPopup = WhileAlive(UIManager::GetUI(ScreenOf<Lobby_MainUI>(), true).get(), std::move(next));
}
static void ShowNext() {
  auto next = std::exchange(pendingPopup, nullptr);
  if (next && IsBackFromMatch()) next();
}

void ResultSetting_Rank(int before, int after) {
  if (UIManager::IsOpen<Popup_SupplyKeyAcquisition>()) return ShowLater([=] { ResultSetting_Rank(before, after); });
  UIManager::ShowUI<Popup_RankUPUI>(before, after);
}
void ResultSetting_SupplyKey(int keys) {
  if (UIManager::IsOpen<Popup_RankUPUI>()) return ShowLater([=] { ResultSetting_SupplyKey(keys); });
  UIManager::ShowUI<Popup_SupplyKeyAcquisition>(keys);
}

void Popup_RankUPUI::OnOpen(int before, int after) {
  bRankImage->SetSprite(GetImage(before, "RankImage", 120));
  aRankImage->SetSprite(GetImage(after, "RankImage", 120));
  beforeText->SetText(RankName(before));
  afterText->SetText(RankName(after));
  rankText->SetText(RankName(after));
}
void Popup_RankUPUI::OnClose() {
  UIBase::OnClose();
  ShowNext();
}

void Popup_SupplyKeyAcquisition::OnOpen(int keys) {
  itemName->SetText(fmt::format("{} x{}", GetText(Texts::supplyKey), keys));
}
void Popup_SupplyKeyAcquisition::OnClose() {
  UIBase::OnClose();
  ShowNext();
}
