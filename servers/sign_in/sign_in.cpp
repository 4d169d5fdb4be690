// Signing in to a game server, until the account's data has been sent; choosing a nickname; switching servers.
#include <algorithm>

#include "messages/key_exchange.h"
#include "messages/sign_in.h"
#include "servers/base/random.h"
#include "servers/people/friends.h"
#include "servers/server/game_server.h"
#include "servers/sign_in/account_data.h"

namespace servers {

template <>
inline const std::vector<ConnectionReq> layouts<ConnectionReq> = {{}, {.withKey = false}};

namespace {

// The first reason that applies wins. The null test has to come before the ban and the server,
// which read the account.
std::string WhyRefused(const Player& player, const ConnectionReq& request, const Account* account) {
  if (player.account) return "is already connected";
  if (!account) return "connects with an unknown account number";
  if (account->banned) return "is banned";
  if (!account->IsExpected(player.server.number)) return "wasn't sent to this server";
  if (request.loginServer != loginServer) return "comes from another login server";
  return "";
}

void Connect(Player& player, const ConnectionReq& request) {
  Account* account = player.shared.accounts.Find(request.usn);
  const std::string why = WhyRefused(player, request, account);
  // A refusal that is only simulated sends the same answer without a complaint.
  if (!why.empty()) player.Complain(why);
  if (!why.empty() || player.SimulatesRefusal() || player.SimulatesFull())
    return player.Send(ConnectionAck{ConnectionAck::Refused});

  for (auto& server : player.shared.gameServers) {
    // Runs over a copy, so that the loop survives if closing a connection changes the server's
    // list. The new player isn't hit, because WhyRefused made sure that its own account is still
    // null.
    for (Player* other : std::vector(server->players)) {
      if (other->account != account) continue;
      other->Send(ForcedDisconnectUserAck{});  // one connection per account
      other->Close();
    }
  }
  ConnectionAck answer{.gameServer = player.server.number};
  if (request.withKey) {
    const auto key = Encrypt(std::vector<uint8_t>(16, 'k'), request.publicKey);  // clients store it, but never use it
    if (!key) player.Complain("sent an invalid public key");
    // After an invalid key the player is still admitted, with an empty serverKey.
    answer.serverKey = key.value_or(std::vector<uint8_t>());
  }
  --account->expectedDevices;
  player.server.Admit(player, *account);
  // Decided once, on arrival: it stays true after the first SaveNickname, so a newcomer can still
  // change the choice until the lobby.
  player.isNewcomer = account->user.nick == noNickname;
  player.Send(answer);
}

void CheckUserData(Player& player, const SendUserDataReq& request) {
  if (request.account.size() != 11 || request.region.size() != 4 ||
      std::count(request.localAddress.begin(), request.localAddress.end(), '.') != 3)
    player.Complain("user data: account and region must have 11 and 4 characters, and the address four numbers");
  player.Send(SendUserDataAck{!player.SimulatesRefusal()});
}

void SendAccount(Player& player, const GetDbDataReq& request) {
  // A wrong id is reported, but the data sent is that of the connected account.
  if (request.platformId != player.account->id) player.Complain("requests the data of another account");
  SendAccountData(player);
}

// --- the first nickname

// Random, so that players who ask at the same time get different names.
void SuggestNickname(Player& player, const PlatformRandomNicknameReq&) {
  // With 20 accounts and a draw of 7 the search starts at 527; if Player527 is taken, it goes on
  // with 528.
  size_t number = 500 + player.shared.accounts.All().size() + RandomBelow(1000);
  while (IsTaken(player, "Player" + std::to_string(number))) ++number;
  player.Send(PlatformRandomNicknameAck{"Player" + std::to_string(number)});
}

void CheckNickname(Player& player, const CheckOverlapNicknameReq& request) {
  player.Send(CheckOverlapNicknameAck{player.SimulatesRefusal() || IsTaken(player, request.nickname)});
}

// Only the first nickname is free. If the reply gets lost, newcomers may choose another one.
void SaveNickname(Player& player, const SaveNicknameReq& request) {
  // A reference, not a copy, so the last line compares with the nickname as it is after Rename.
  const std::string& now = player.account->user.nick;
  const bool mayChoose = player.isNewcomer && !player.isInLobby && !player.SimulatesRefusal();
  const bool isNew = mayChoose && IsValidNickname(player, request.nickname);
  if (isNew) Rename(player.shared, *player.account, request.nickname);
  // Asking for the nickname one already has counts as success, even if it may no longer be
  // changed, so a repeated request isn't refused.
  player.Send(SaveNicknameAck{isNew || now == request.nickname, request.nickname});
}

// --- switching servers

void ListServers(Player& player, const PlatformServerListReq&) {
  player.Send(PlatformServerListAck{ListOfServers(player.shared)});
}

void NameServer(Player& player, const PlatformServerIpReq& request) {
  if (request.server >= player.shared.gameServers.size())
    return player.Complain("requests the address of an unknown server");
  player.account->SendTo(request.server);
  player.Send(UserGameServerIpAck{player.shared.gameServers[request.server]->address});
}

void LeaveServer(Player& player, const ExitGameServerReq&) {
  // Whispers wait for the next server, because the client closes the connection.
  player.isInLobby = player.isNewcomer = false;
  // The client brings this number back to Relogin, where 0 means that there was no exit. The added
  // 1000 keeps it above 0 at the start of the clock: a time of 5 gives 1005.
  player.account->exitTime = 1000 + uint32_t(player.shared.network.Now());
  player.Send(ExitGameServerAck{player.account->exitTime});
}

}  // namespace

// The handlers are local to this namespace, so one that is missing from this list can't be
// reached.
const Handlers signInHandlers = {On<Connect>(),         On<CheckUserData>(), On<SendAccount>(),
                                 On<SuggestNickname>(), On<CheckNickname>(), On<SaveNickname>(),
                                 On<ListServers>(),     On<NameServer>(),    On<LeaveServer>()};

}  // namespace servers
