#pragma once
#include <set>

#include "game/messages/account.h"
#include "game/messages/channels.h"
#include "game/messages/login.h"
#include "game/network/awaited_answer.h"
#include "game/network/handlers.h"

// The way from the title into the lobby: the session server knows the account and names a game server, which sends all
// that the account has and lets the player into a channel.
struct Network_Title : Component {
  void Initialize();  // a new beginning: connects to the session server
  bool IsConnected() const;
  void PlatformLogin();                // the player is signed in somewhere and wants to play
  void GameServer_CheckBalance_Req();  // the first step once the account has a nickname
  void Frame() override;

 private:
  static const Handlers handlers;

  void ConnectLoginServer();
  void SessionServer_Connect_Ack(const ConnectAck& reply);
  void GameServer_PlatformLogin_Ack(const PlatformLoginAck& reply);
  void SessionServer_Login_Ack(const LoginAck& reply);
  void SessionServer_ServerList_Ack(const ServerListAck& reply);
  void SessionServer_ServerIP_Ack(const ServerIpAck& reply);

  void GameServer_ConnectionAccept_Ack(const ConnectionAcceptAck& reply);
  void GameServer_Connection_Ack(const ConnectionAck& reply);
  void GameServer_SendUserData_Ack(const SendUserDataAck& reply);
  void GameServer_Platform_Random_NickName(const PlatformRandomNicknameAck& reply);
  void GameServer_CheckOverlap_Nickname_Ack(const CheckOverlapNicknameAck& reply);
  void GameServer_SaveNicname_Ack(const SaveNicknameAck& reply);
  void GameServer_CheckBalance_Ack(const CheckBalanceAck& reply);
  void GameServer_Messenger_Login_Ack(const MessengerExLoginAck& reply);
  void GameServer_ChannelList_Ack(const ChannelListAck& reply);
  void GameServer_EnterChannel_Ack(const EnterChannelAck& reply);
  void GameServer_Platform_Recconect_Notice(const PlatformReconnectNotice& notice);
  void GameServer_Platform_Webshop_Notice(const PlatformWebShopIdNotice& notice);

  // The account's data come in notices of any order. Some decide about the nickname, all of them open the lobby.
  template <class Notice>
  void Take(const Notice& notice);
  void Permit_Enter_Lobby_NewUser();
  void Permit_Enter_Lobby();
  std::set<uint16_t> arrived;
  bool askedForNickname = false, permitted = false;

  Routine GreetThenAsk();
  Routine EnterGameServer(std::string address);

  template <class Request>
  void Ask(const Request& request);
  template <class Request>
  void AskAgain(Request request);  // a little later
  template <class Request>
  Routine AskLater(Request request);
  void TellToWait() const;
  void Refused();  // says so and gives the start button back
  AwaitedAnswer answer;
  Running later;  // the next request, when it has to wait

  XQ_SERVER server;  // the chosen one
};
