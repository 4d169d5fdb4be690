// Messages about the account while the player is in the lobby.
#include "game/common/data/user_info.h"
#include "game/common/platform/quit.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/common/lobby_clothes.h"
#include "game/lobby/common/network_lobby.h"
#include "game/lobby/common/news.h"
#include "game/lobby/common/texts.h"
#include "game/lobby/people/nickname_popup.h"
#include "game/lobby/possessions/equipment.h"
#include "messages/account.h"
#include "messages/sign_in.h"

static void OnSignedInElsewhere(const ForcedDisconnectUserAck&) {
  OpenTextUI(Texts::notice, Texts::gameWillClose, TextUIType::Netwrok, [](bool) { SignOutAndQuit(); });
}
static void OnNicknameCheck(const CheckOverlapNicknameAck& reply) {
  UIManager::GetUI<Popup_Create_Nickname>(true)->NicknameCheckAck(reply.taken);
}
static void OnMessageToAll(const EntireMsgNotice& notice) {
  if (!notice.message.empty()) Announce(notice.message);
}
static void OnWebShopId(const PlatformWebShopIdNotice& notice) { UserInfo::MutableUser().webShopId = notice.webShopId; }
static void OnExpiredItems(const ExpirationOfTermItemCodeNotice& notice) {
  const int chosenSet = UserInfo::User().weaponType;
  for (uint32_t code : notice.codes) UserInfo::MutableUser().xq_webitem.Remove(code);
  Equipment::UpdateWeaponSetCount();
  if (UserInfo::User().weaponType != chosenSet) SetLobbyWeapon();  // the character held a weapon from that set
}

const Handlers accountHandlers = {On<OnSignedInElsewhere>(), On<OnNicknameCheck>()};
const Handlers accountNoticeHandlers(Handlers::Lobby | Handlers::Match, {On<OnWebShopId>(), On<OnExpiredItems>()});
const Handlers announcementHandlers(Handlers::Title | Handlers::Lobby | Handlers::Match, {On<OnMessageToAll>()});
