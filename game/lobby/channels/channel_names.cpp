#include "game/lobby/channels/channel_names.h"

#include <fmt/format.h>

#include "game/common/data/language.h"
#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/network/handlers.h"
#include "game/common/scenes/util.h"
#include "game/lobby/channels/texts.h"
#include "messages/channels.h"
#include "messages/sign_in.h"

std::string ServerName(int number, eGameServerType type) {
  if (type == eGameServerType::Clan) return GetText(Texts::clan) + " " + GetText(Texts::server);
  return fmt::format("{} {}", GetText(Texts::server), number + 1);  // displayed from 1
}
static std::vector<XQ_SERVER> servers;  // as of the sign-in
static void OnServers(const ServerListAck& list) { servers = list.servers; }
const Handlers serverNameHandlers(Handlers::Title, {On<OnServers>()});
std::string ServerName(int number) {
  const XQ_SERVER* known = FindBy(servers, &XQ_SERVER::server_number, uint16_t(number));
  return ServerName(number, known ? known->server_type : eGameServerType::Normal);
}
std::string ChannelName(int number, CHANNEL_TYPE type) {
  const int kind = type == CHANNEL_TYPE::CT_CLAN_CHANNEL   ? Texts::clan
                   : type == CHANNEL_TYPE::CT_RANK_CHANNEL ? Texts::beginner
                                                           : 0;
  return fmt::format("{}{} {}", kind ? GetText(kind, true) + " " : "", GetText(Texts::channel),
                     Util::DisplayedChannel(number, type));
}

std::string MyServerName() {
  if (Util::IsClanGameServerType()) return GetText(Texts::clan, true);
  return fmt::format("{}.{}", GetText(Texts::server), UserInfo::User().my_server + 1);
}
std::string MyChannelName() {
  const CHANNEL_TYPE type = Util::GetGameChannelType();
  const int kind = type == CHANNEL_TYPE::CT_CLAN_CHANNEL   ? Texts::clan
                   : type == CHANNEL_TYPE::CT_RANK_CHANNEL ? Texts::beginner
                                                           : Texts::channel;
  return fmt::format("{}.{}", GetText(kind, kind != Texts::channel), Util::DisplayedChannel());
}
