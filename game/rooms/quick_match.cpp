#include "game/rooms/quick_match.h"

#include "game/data/texts.h"
#include "game/data/user_info.h"
#include "game/messages/rooms.h"
#include "game/network/ask.h"
#include "game/rooms/start_rules.h"
#include "game/scenes/util.h"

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
  UIManager::OpenUI(eUItype::Popup_QuickStartUI);
}
