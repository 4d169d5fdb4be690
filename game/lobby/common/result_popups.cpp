#include "game/lobby/common/result_popups.h"

#include "game/lobby/common/news.h"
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

void ResultSetting_Rank(int before, int after) {
  ShowInLobby(ScreenOf<Popup_RankUPUI>(), std::to_string(after),
              [=] { UIManager::OpenUI<Popup_RankUPUI>(before, after); });
}
void ResultSetting_SupplyKey(int keys) {
  ShowInLobby(ScreenOf<Popup_SupplyKeyAcquisition>(), std::to_string(keys),
              [=] { UIManager::OpenUI<Popup_SupplyKeyAcquisition>(keys); });
}

void Popup_RankUPUI::OnOpen(int before, int after) {
  bRankImage->SetSprite(GetImage(before, "RankImage", 120));
  aRankImage->SetSprite(GetImage(after, "RankImage", 120));
  beforeText->SetText(RankName(before));
  afterText->SetText(RankName(after));
  rankText->SetText(RankName(after));
}

void Popup_SupplyKeyAcquisition::OnOpen(int keys) {
  itemName->SetText(fmt::format("{} x{}", GetText(Texts::supplyKey), keys));
}
