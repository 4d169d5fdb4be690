#include "game/start/sign_in/network_title.h"

#include "engine/app/settings.h"
#include "game/common/data/user_info.h"
#include "game/common/network/lost_connection.h"
#include "game/common/platform/analytics.h"
#include "game/common/platform/varn_id_script.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/lobby/channels/game_server.h"
#include "game/lobby/channels/login_requests.h"
#include "game/lobby/people/nickname_popup.h"
#include "game/start/launch/title_screens.h"
#include "game/start/sign_in/login_ui.h"
#include "game/start/sign_in/texts.h"
#include "messages/address_cipher.h"
#include "messages/channels.h"
#include "messages/lobby.h"

COMPONENT(Network_Title, Component)

static const Setting addressPassword{"address_password", "40719283",
                                     "password that encrypts the addresses of the game servers"};

namespace {
constexpr double retryDelay = 3;  // seconds before a retry

NetContent& Tcp() { return GameNet::Instance()->TCP; }
using UserInfo::MutableUser, UserInfo::User;

Routine WaitForFreeSlot() {
  if (auto spinner = UIManager::GetOpen<Popup_LoadingUI>()) spinner->SetText(Texts::serversBusy);
  co_await Seconds(retryDelay);
}

// Keeps some places free for players who are already on their way to the server.
std::optional<XQ_SERVER> FindFree(const std::vector<XQ_SERVER>& servers) {
  constexpr int freeSlots = 50;
  for (const XQ_SERVER& server : servers)
    if (server.server_type == eGameServerType::Normal && server.user_count <= server.max_user - freeSlots)
      return server;
  return {};
}
// Returns the number of a channel, from 1, or 0 if all are full. Beginners get a channel of their own kind if possible.
uint8_t FindFree(const std::vector<XQ_CHANNEL>& channels) {
  constexpr int freeSlots = 5;
  for (const CHANNEL_TYPE type : {CHANNEL_TYPE::CT_RANK_CHANNEL, CHANNEL_TYPE::CT_GENERAL}) {
    if (type == CHANNEL_TYPE::CT_RANK_CHANNEL && User().rank != 0) continue;
    for (size_t i = 0; i < channels.size(); ++i)
      if (channels[i].channel_type == type && channels[i].current_user_count < channels[i].max_user_count - freeSlots)
        return uint8_t(i + 1);
  }
  return 0;
}
}  // namespace

void Network_Title::Initialize() {
  GameNet::Instance()->Initialize();
  MutableUser().Init();
  UserInfo::Room().Init();
  ConnectLoginServer();
}
void Network_Title::ConnectLoginServer() {
  MutableUser().session_server_connect = false;
  gameServer = {};
  Tcp().ConnectSessionServer();
}
bool Network_Title::IsConnected() const { return Tcp().IsConnected(); }

// ---- signing in

void Network_Title::PlatformLogin() {
  signingIn.Stop();
  signingIn = Run(SignIn());
}
Routine Network_Title::SignIn() {
  if (co_await FindAccount() && co_await FindServer()) co_await EnterLobby();
}
RoutineOf<bool> Network_Title::EnterLobby() {
  const bool hasAccount = co_await FetchAccount() || Fail();
  if (!hasAccount || !co_await ChooseNickname() || !co_await FindChannel()) co_return false;
  LoadSceneManager::instance->LoadScene(eSceneType::Lobby);
  co_return true;
}
// The game server asked for a new connection; all requests of the old one have to be sent again.
void Network_Title::Reconnect() {
  if (gameServer.address.empty()) return Tcp().Reconnect();
  signingIn.Stop();
  signingIn = Run(SignInAgain());
}
Routine Network_Title::SignInAgain() {
  const auto connected = co_await EnterGameServer(gameServer.address, gameServer.server, false);
  if (connected && connected->result == ConnectionAck::LetIn) co_await EnterLobby();
  else Fail();
}
static Routine LogReconnection() {
  co_await Until([] { return !Tcp().IsConnecting(); });
  Log::Detail(Tcp().IsConnected() ? "Reconnect successed" : "Reconnect failed");
}
bool Network_Title::Fail() {
  if (Tcp().IsClosedByServer()) {
    SessionErrorChecker::InputErrorMsg(ConnectionLoss::ClosedByServer);
    return false;
  }
  ConnectLoginServer();
  Run(LogReconnection());
  CloseLoading();
  UIManager::CloseUI<Popup_Create_Nickname>();
  UIManager::GetUI<LoginUI>(true)->OfferStart();
  OpenTextUI(Texts::notice, Texts::noAnswer);
  return false;
}

RoutineOf<bool> Network_Title::FindAccount() {
  if (!User().session_server_connect && !co_await Answer<ConnectAck>()) co_return Fail();
  auto account = co_await Ask<PlatformLoginAck>(PlatformLogin_Req());
  while (account && account->result == PlatformLoginAck::Known && account->usn == 0) {
    co_await Seconds(retryDelay);
    account = co_await Ask<PlatformLoginAck>(PlatformLogin_Again_Req());
  }
  if (!account) co_return Fail();
  if (account->result == PlatformLoginAck::Banned) {
    CloseLoading();
    UIManager::OpenUI<Popup_BanNoticeUI>(VarnIDScript::NameOfAccount());
    co_return false;
  }
  MutableUser().my_usn = account->usn;

  auto login = co_await Ask<LoginAck>(Login_Req());
  while (login && login->result == LoginAck::TryLater) {
    co_await WaitForFreeSlot();
    login = co_await Ask<LoginAck>(Login_Req());
  }
  if (!login || login->result != LoginAck::LetIn) co_return Fail();
  MutableUser().loginserver_id = login->loginServer;
  MutableUser().login_client_loading = true;
  Analytics::LogEvent("g_login", {{"g_user_id", std::to_string(User().my_usn)},
                                  {"g_server_id", std::to_string(User().loginserver_id)}});
  co_return true;
}

RoutineOf<bool> Network_Title::FindServer() {
  for (;;) {
    const auto list = co_await Ask<ServerListAck>(ServerListReq{User().loginserver_id});
    if (!list) co_return Fail();
    if (list->servers.empty()) {
      CloseLoading();
      UIManager::ShowUI<InspectionUI>()->EmergencyinspectionSetting();
      co_return false;
    }
    const auto server = FindFree(list->servers);
    if (!server) {
      co_await WaitForFreeSlot();
      continue;
    }
    MutableUser().my_usn = int(list->usn);
    const auto ip = co_await Ask<ServerIpAck>(ServerIpReq{User().loginserver_id, server->server_number});
    if (!ip) co_return Fail();
    LeaveSessionServer();
    co_await Seconds(1);
    gameServer = {DecryptAddress(ip->address, addressPassword.Text()), *server};
    const auto connected = co_await EnterGameServer(gameServer.address, gameServer.server, false);
    if (!connected) co_return Fail();
    if (connected->result == ConnectionAck::LetIn) co_return true;
  }
}

RoutineOf<bool> Network_Title::ChooseNickname() {
  MutableUser().CopyEquippedItems();
  if (HasNickname()) {
    Send(SaveMainEmblemNotice{User().current_emblem_define_id, User().current_title_define_id});
    co_return true;
  }
  UIManager::CloseUI<LoginUI>();
  CloseLoading();
  const auto proposed = co_await Ask<PlatformRandomNicknameAck>(PlatformRandomNicknameReq{});
  if (!proposed) co_return Fail();
  UIManager::OpenUI<Popup_Create_Nickname>(proposed->nickname);
  co_await Until(HasNickname);
  OpenLoadingUI(LoadingType::Login);
  co_return true;
}

RoutineOf<bool> Network_Title::FindChannel() {
  const auto balance = co_await Ask<CheckBalanceAck>(CheckBalanceReq{});
  if (!balance) co_return Fail();
  MutableUser().cash = balance->cash;
  const auto messenger = co_await Ask<MessengerExLoginAck>(MessengerExLoginReq{});
  if (!messenger || messenger->result != MessengerExLoginAck::LetIn) co_return Fail();
  for (;; co_await WaitForFreeSlot()) {
    const auto list = co_await Ask<ChannelListAck>(ChannelListReq{true});
    if (!list) co_return Fail();
    const uint8_t free = FindFree(list->channels);
    if (!free) continue;
    MutableUser().my_channel = free;
    const auto reply = co_await Ask<EnterChannelAck>(EnterChannelReq{free});
    if (!reply) co_return Fail();
    MutableUser().my_channel_type = reply->channelType;
    if (reply->entered) co_return true;
    Log::Detail("채널 접속 실패");  // channel not entered
  }
}

void Network_Title::Frame() {
  static const HandlerTable handlers = Handlers::Of(Handlers::Title);
  ReciveTCPMessage(*this, handlers);
}
