#include "game/messages/account.h"

#include "game/messages/catalogue.h"

std::vector<MessageType> AccountMessages() {
  return TypesOf<UserDataInDbNotice, CharacterDataInDbNotice, WareDataInDbNotice, ItemDataInDbNotice, ClanInfoNotice,
                 CheckPcbangIpNotice, WebItemWareDataAck, RecycleCoinNotice, ClientItemNotice, VipServerTicket,
                 FacebookInfoNotice, EmblemCompleteListNotice, TitleCompleteListNotice, ExpirationOfTermItemCodeNotice,
                 EntireMsgNotice, PlatformWithdrawAck, PlatformBackgroundCheckAck, PlatformUpdateCountryCodeAck,
                 PlatformUpdateCountryCodeNotice, PlatformPageUrlInfoAck, PlatformWebShopIdNotice,
                 PlatformBundleCheckAck, ClanPopupNotice, SaveMainEmblemNotice, SaveCharacterDataInDbReq,
                 SaveWareDataInDbReq, SaveBasicCharacterInDbReq, ChangeWareTypeReq, UserProfileReq, PlatformWithdrawReq,
                 PlatformUpdateCountryCodeReq>();
}
