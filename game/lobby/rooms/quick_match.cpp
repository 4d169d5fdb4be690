#include "game/lobby/rooms/quick_match.h"

#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/network/ask.h"
#include "game/common/scenes/util.h"
#include "game/lobby/rooms/start_rules.h"
#include "messages/rooms.h"

struct Popup_QuickStartUI;

COMPONENT(QuickMatch, Component, quickMatchButton, quickMatchLock, OnClick_QuickJoin)

void QuickMatch::Frame() {
  const bool clans = Util::IsClanGameServerType() || Util::IsClanChannelType();
  Show(quickMatchLock, clans);
  if (quickMatchButton->interactable == clans) quickMatchButton->SetInteractable(!clans);
}
void QuickMatch::OnClick_QuickJoin() {
  if (int why = WhyNotArmed(UserInfo::User(), EGameModeType::MODETYPE_SINGLE))
    return OpenTextUI(Texts::cannotPlay, why);
  Run(Ask<PlatformQuickMatchCheckAck>(PlatformQuickMatchCheckReq{}));
}
void QuickJoin() {
  Send(SearchInServerReq{});
  UserInfo::Room().room_userdata.Clear();
  UserInfo::Room().isquick_match = true;
  UIManager::OpenUI(ScreenOf<Popup_QuickStartUI>());
}
