#include "game/network/network_title.h"

#include <algorithm>

#include "engine/app/settings.h"
#include "engine/text/tags.h"
#include "game/frame/load_scene_manager.h"
#include "game/frame/user_info.h"
#include "game/messages/address_cipher.h"
#include "game/network/account_data.h"
#include "game/network/login_requests.h"
#include "game/network/login_ui.h"
#include "game/network/nickname_popup.h"
#include "game/ui/message_boxes.h"
#include "game/ui/title_screens.h"

COMPONENT(Network_Title, Component)

static const Setting addressPassword{"address_password", "40719283", "hides the addresses of the game servers on their way"};

namespace {
constexpr double breather = 3;  // seconds, before asking again

NetContent& Tcp() { return GameNet::Instance()->TCP; }
using UserInfo::User;
}  // namespace

const Handlers Network_Title::handlers = {
    On<&Network_Title::SessionServer_Connect_Ack>(),
    On<&Network_Title::GameServer_PlatformLogin_Ack>(),
    On<&Network_Title::SessionServer_Login_Ack>(),
    On<&Network_Title::SessionServer_ServerList_Ack>(),
    On<&Network_Title::SessionServer_ServerIP_Ack>(),
    On<&Network_Title::GameServer_ConnectionAccept_Ack>(),
    On<&Network_Title::GameServer_Connection_Ack>(),
    On<&Network_Title::GameServer_SendUserData_Ack>(),
    On<&Network_Title::Take<UserDataInDbNotice>>(),
    On<&Network_Title::Take<CharacterDataInDbNotice>>(),
    On<&Network_Title::Take<WareDataInDbNotice>>(),
    On<&Network_Title::Take<ItemDataInDbNotice>>(),
    On<&Network_Title::Take<ClanInfoNotice>>(),
    On<&Network_Title::Take<CheckPcbangIpNotice>>(),
    On<&Network_Title::Take<WebItemWareDataAck>>(),
    On<&Network_Title::Take<RecycleCoinNotice>>(),
    On<&Network_Title::Take<ClientItemNotice>>(),
    On<&Network_Title::Take<VipServerTicket>>(),
    On<&Network_Title::Take<FacebookInfoNotice>>(),
    On<&Network_Title::Take<EmblemCompleteListNotice>>(),
    On<&Network_Title::Take<TitleCompleteListNotice>>(),
    On<&Network_Title::GameServer_Platform_Random_NickName>(),
    On<&Network_Title::GameServer_CheckOverlap_Nickname_Ack>(),
    On<&Network_Title::GameServer_SaveNicname_Ack>(),
    On<&Network_Title::GameServer_CheckBalance_Ack>(),
    On<&Network_Title::GameServer_Messenger_Login_Ack>(),
    On<&Network_Title::GameServer_ChannelList_Ack>(),
    On<&Network_Title::GameServer_EnterChannel_Ack>(),
    On<&Network_Title::GameServer_Platform_Recconect_Notice>(),
    On<&Network_Title::GameServer_Platform_Webshop_Notice>(),
};

// ---- asking

void Network_Title::Frame() {
  ReciveTCPMessage(*this, handlers);
  if (answer.IsMissing()) Refused();
}
template <class Request>
void Network_Title::Ask(const Request& request) {
  later.Stop();
  answer.Ask(request);
}
template <class Request>
void Network_Title::AskAgain(Request request) {
  later.Stop();
  answer.NoMore();
  later = Run(AskLater(std::move(request)));
}
template <class Request>
Routine Network_Title::AskLater(Request request) {
  co_await Seconds(breather);
  Ask(request);
}
void Network_Title::TellToWait() const {
  if (auto spinner = UIManager::GetOpen<Popup_LoadingUI>()) spinner->SetText(2350);
}
void Network_Title::Refused() {
  ConnectLoginServer();
  CloseLoading();
  UIManager::CloseUI(eUItype::Popup_Create_Nickname);
  UIManager::GetUI<LoginUI>(true)->OfferStart();
  OpenTextUI(18, 2047);
}

// ---- session server

void Network_Title::Initialize() {
  GameNet::Instance()->Initialize();
  User().Init();
  UserInfo::Room().Init();
  ConnectLoginServer();
}
void Network_Title::ConnectLoginServer() {
  later.Stop();
  answer.NoMore();
  arrived.clear();
  askedForNickname = permitted = false;
  User().session_server_connect = false;
  Tcp().ConnectSessionServer();
}
bool Network_Title::IsConnected() const { return Tcp().IsConnected(); }

void Network_Title::SessionServer_Connect_Ack(const ConnectAck&) { User().session_server_connect = true; }

void Network_Title::PlatformLogin() {
  answer.Await();
  later.Stop();
  later = Run(GreetThenAsk());
}
Routine Network_Title::GreetThenAsk() {
  co_await Until([] { return User().session_server_connect; });
  Ask(PlatformLogin_Req());
}

void Network_Title::GameServer_PlatformLogin_Ack(const PlatformLoginAck& reply) {
  constexpr int banned = -2;
  if (reply.result == banned) {
    answer.NoMore();
    CloseLoading();
    auto notice = UIManager::OpenAndGet<Popup_BanNoticeUI>();
    notice->NickNameText->SetText(Harmless(User().platform_id));
    notice->ReasonText->SetText("Violation of Terms of service");
  } else if (reply.result == 0 && reply.usn == 0) {
    AskAgain(PlatformLogin_Again_Req());
  } else {
    User().my_usn = reply.usn;
    Ask(Login_Req());
  }
}

void Network_Title::SessionServer_Login_Ack(const LoginAck& reply) {
  constexpr int busy = 5;
  if (reply.result == busy) return AskAgain(Login_Req());
  if (reply.result != 0) return Refused();
  User().loginserver_id = reply.loginServer;
  User().login_client_loading = true;
  Ask(ServerListReq{reply.loginServer});
}

void Network_Title::SessionServer_ServerList_Ack(const ServerListAck& reply) {
  if (reply.servers.empty()) {
    answer.NoMore();
    CloseLoading();
    UIManager::OpenAndGet<InspectionUI>()->EmergencyinspectionSetting();
    return;
  }
  constexpr int freePlaces = 50, general = 0;
  auto found = std::find_if(reply.servers.begin(), reply.servers.end(),
                            [](const XQ_SERVER& one) { return one.server_type == general && one.user_count <= one.max_user - freePlaces; });
  if (found == reply.servers.end()) {
    TellToWait();
    return AskAgain(ServerListReq{User().loginserver_id});
  }
  server = *found;
  User().my_usn = int(reply.usn);
  Ask(ServerIpReq{User().loginserver_id, server.server_number});
}

void Network_Title::SessionServer_ServerIP_Ack(const ServerIpAck& reply) {
  later.Stop();
  later = Run(EnterGameServer(DecipherAddress(reply.address, addressPassword.Text())));
}

// ---- game server

Routine Network_Title::EnterGameServer(std::string address) {
  Tcp().Disconnect();
  co_await Seconds(1);
  Tcp().ConnectGameServer(address);
}
void Network_Title::GameServer_ConnectionAccept_Ack(const ConnectionAcceptAck&) {
  Ask(ConnectionReq{.loginServer = User().loginserver_id, .usn = User().my_usn, .withKey = false});
}
void Network_Title::GameServer_Connection_Ack(const ConnectionAck& reply) {
  if (reply.result != 0) return Ask(ServerListReq{User().loginserver_id});
  User().my_server = server.server_number;
  User().my_server_type = server.server_type;
  Ask(SendUserData_Req());
}
void Network_Title::GameServer_SendUserData_Ack(const SendUserDataAck& reply) {
  if (!reply.accepted) return Refused();
  Ask(GetDbDataReq{User().platform_id, int(User().platform_type)});
}

template <class Notice>
void Network_Title::Take(const Notice& notice) {
  if constexpr (requires { Keep(notice); }) Keep(notice);
  arrived.insert(Notice::id);
  Permit_Enter_Lobby_NewUser();
  Permit_Enter_Lobby();
}

// Until somebody has chosen a nickname, the account has one that nobody else could choose.
static bool IsPlaceholder(const std::string& nick) { return nick == Settings::Text("data_account") || nick.find('$') != nick.npos; }

void Network_Title::Permit_Enter_Lobby_NewUser() {
  static const std::set<uint16_t> deciding = {
      UserDataInDbNotice::id, ClanInfoNotice::id,     WareDataInDbNotice::id, VipServerTicket::id,   CheckPcbangIpNotice::id,
      ClientItemNotice::id,   WebItemWareDataAck::id, ItemDataInDbNotice::id, RecycleCoinNotice::id, CharacterDataInDbNotice::id};
  if (askedForNickname || !std::includes(arrived.begin(), arrived.end(), deciding.begin(), deciding.end())) return;
  if (!User().nick.empty() && !IsPlaceholder(User().nick)) return;
  askedForNickname = true;
  WearEquipment();
  UIManager::CloseUI(eUItype::LoginUI);
  CloseLoading();
  Ask(PlatformRandomNicknameReq{});
}
void Network_Title::Permit_Enter_Lobby() {
  if (permitted || arrived.size() < accountNotices || IsPlaceholder(User().nick)) return;
  permitted = true;
  WearEquipment();
  Send(SaveMainEmblemNotice{User().current_emblem_define_id, User().current_title_define_id});
  GameServer_CheckBalance_Req();
}

// ---- the first nickname

void Network_Title::GameServer_Platform_Random_NickName(const PlatformRandomNicknameAck& reply) {
  answer.NoMore();  // the player's turn
  UIManager::OpenUI<Popup_Create_Nickname>(false, reply.nickname);
}
void Network_Title::GameServer_CheckOverlap_Nickname_Ack(const CheckOverlapNicknameAck& reply) {
  CloseLoading();
  UIManager::GetUI<Popup_Create_Nickname>(true)->NicknameCheckAck(reply.taken);
}
void Network_Title::GameServer_SaveNicname_Ack(const SaveNicknameAck& reply) {
  UIManager::GetUI<Popup_Create_Nickname>(true)->CreateAck(reply.saved, reply.nickname);
  if (!reply.saved) return;
  OpenLoadingUI(LoadingType::Login);
  GameServer_CheckBalance_Req();
}

// ---- into a channel

void Network_Title::GameServer_CheckBalance_Req() { Ask(CheckBalanceReq{}); }
void Network_Title::GameServer_CheckBalance_Ack(const CheckBalanceAck& reply) {
  User().cash = reply.cash;
  Ask(MessengerExLoginReq{});
}
void Network_Title::GameServer_Messenger_Login_Ack(const MessengerExLoginAck& reply) {
  if (reply.result != 0) return Refused();
  Ask(ChannelListReq{true});
}

void Network_Title::GameServer_ChannelList_Ack(const ChannelListAck& reply) {
  const auto& channels = reply.channels;
  auto find = [&](CHANNEL_TYPE type) {
    constexpr int freePlaces = 5;
    return std::find_if(channels.begin(), channels.end(), [&](const XQ_CHANNEL& channel) {
      return channel.channel_type == int(type) && channel.current_user_count < channel.max_user_count - freePlaces;
    });
  };
  auto found = User().rank == 0 ? find(CHANNEL_TYPE::CT_RANK_CHANNEL) : channels.end();
  if (found == channels.end()) found = find(CHANNEL_TYPE::CT_GENERAL);
  if (found == channels.end()) {
    TellToWait();
    return AskAgain(ChannelListReq{true});
  }
  User().my_channel = uint8_t(found - channels.begin() + 1);
  Ask(EnterChannelReq{User().my_channel});
}
void Network_Title::GameServer_EnterChannel_Ack(const EnterChannelAck& reply) {
  if (!reply.entered) {
    TellToWait();
    return AskAgain(ChannelListReq{true});
  }
  answer.NoMore();
  User().my_channel_type = reply.channelType;
  LoadSceneManager::instance->LoadScene(eSceneType::Lobby);
}

// ---- notices

void Network_Title::GameServer_Platform_Recconect_Notice(const PlatformReconnectNotice&) { Tcp().Reconnect(); }
void Network_Title::GameServer_Platform_Webshop_Notice(const PlatformWebShopIdNotice& notice) { User().webShopId = notice.webShopId; }
