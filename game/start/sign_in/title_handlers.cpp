#include "game/common/data/user_info.h"
#include "game/common/network/handlers.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/channels/account_data.h"
#include "game/lobby/people/nickname_popup.h"
#include "game/start/sign_in/network_title.h"

// Messages on the way into the lobby, requested or not.

static void OnConnect(const ConnectAck&) { UserInfo::MutableUser().session_server_connect = true; }
static void OnNicknameCheck(const CheckOverlapNicknameAck& reply) {
  UIManager::GetUI<Popup_Create_Nickname>(true)->NicknameCheckAck(reply.taken);
}
static void OnNicknameSave(const SaveNicknameAck& reply) {
  UIManager::GetUI<Popup_Create_Nickname>(true)->CreateAck(reply.saved, reply.nickname);
}
static void OnReconnect(const PlatformReconnectNotice&) {
  if (const Ref<Network_Title> title = World::FindComponent<Network_Title>()) title->Reconnect();
}
static void OnWebShopId(const PlatformWebShopIdNotice& notice) { UserInfo::MutableUser().webShopId = notice.webShopId; }

const Handlers titleHandlers(Handlers::Title,
                             {On<OnConnect>(), On<OnNicknameCheck>(), On<OnNicknameSave>(), On<OnReconnect>(),
                              On<OnWebShopId>(), On<Take<UserDataInDbNotice>>(), On<Take<CharacterDataInDbNotice>>(),
                              On<Take<WareDataInDbNotice>>(), On<Take<ItemDataInDbNotice>>(),
                              On<Take<ClanInfoNotice>>(), On<Take<ClientItemNotice>>(),
                              On<Take<EmblemCompleteListNotice>>(), On<Take<TitleCompleteListNotice>>()});
