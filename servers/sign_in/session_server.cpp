/*
 * Answers a client's first requests, before it reaches a game server. Each connection is a Visitor
 * whose account pointer carries the state between requests: PlatformLogin or Relogin fills it,
 * while Login, ServerList and ServerIp complain if it is null. ServerIp ends the path by noting
 * the chosen server in the account and sending that server's address, encrypted. The visitor's
 * Simulates switches bend the answers to imitate refusals and full servers.
 */
#include "servers/sign_in/session_server.h"

#include "messages/address_cipher.h"
#include "messages/sign_in.h"
#include "servers/server/game_server.h"

namespace servers {

template <>
inline const std::vector<PlatformLoginReq> layouts<PlatformLoginReq> = {{}, {.again = true}, {.withAccount = false}};

namespace {

struct Visitor : Connection {
  using Connection::Connection;
  std::string Name() const override { return account ? "session " + account->name : "session"; }
  void OnConnected() override { Send(ConnectAck{}); }

  // Set to null again when PlatformLogin meets a ban or Relogin doesn't accept, so that a refused
  // visitor can't go on as an earlier account.
  Account* account = nullptr;
};

const PlatformLoginAck askAgain{PlatformLoginAck::Known, 0};

void PlatformLogin(Visitor& visitor, const PlatformLoginReq& request) {
  if (request.platformId.empty()) return visitor.Complain("signs in without an account");
  if (request.platformId.size() > maxAccountNameSize) return visitor.Complain("signs in with too long an account name");
  // Asked before ById, so an attempt that MaySignIn turns down never gets as far as an account.
  if (!visitor.shared.accounts.MaySignIn(request.platformId, visitor.Address(), visitor.shared.network.Now()))
    return visitor.Send(askAgain);
  Account& account = visitor.shared.accounts.ById(request.platformId);
  if (!visitor.shared.accounts.IsOpenTo(account, visitor.IsLocal()))
    return visitor.Complain("uses a prepared account from another machine");
  const bool isRefused = account.banned || visitor.SimulatesRefusal();
  visitor.account = isRefused ? nullptr : &account;
  if (isRefused) return visitor.Send(PlatformLoginAck{PlatformLoginAck::Banned});
  // The account is already set here; a simulated full server puts off the first request, and the
  // repeated one, with `again` set, passes.
  if (visitor.SimulatesFull() && !request.again) return visitor.Send(askAgain);
  // Relogin compares against this time and rejects 0, so a time issued by an earlier LeaveServer
  // stops working after a fresh login.
  account.exitTime = 0;
  if (account.user.nick == noNickname && request.country && IsCountry(request.country))
    account.user.nCode = request.country;  // players can change it later
  visitor.Send(PlatformLoginAck{.usn = visitor.account->usn});
}

void Login(Visitor& visitor, const LoginReq& request) {
  if (!visitor.account || request.usn != visitor.account->usn)
    return visitor.Complain("logs in with another account's number");
  if (request.account.size() != 11 || request.region.size() != 4 || request.token.size() != 43)
    visitor.Complain("session login: account, region and token must have 11, 4 and 43 characters");
  // If both are simulated, full wins over refused.
  const auto result = visitor.SimulatesFull()      ? LoginAck::TryLater
                      : visitor.SimulatesRefusal() ? LoginAck::Refused
                                                   : LoginAck::LetIn;
  visitor.Send(LoginAck{result, loginServer});
}

void ServerList(Visitor& visitor, const ServerListReq& request) {
  if (!visitor.account) return visitor.Complain("requests the server list before logging in");
  if (request.loginServer != loginServer) visitor.Complain("requests the server list of another login server");
  ServerListAck answer{uint32_t(visitor.account->usn), ListOfServers(visitor.shared)};
  if (visitor.SimulatesRefusal()) answer.servers.clear();
  if (visitor.SimulatesFull())
    for (XQ_SERVER& server : answer.servers) server.user_count = server.max_user;
  visitor.Send(answer);
}

void ServerIp(Visitor& visitor, const ServerIpReq& request) {
  Shared& shared = visitor.shared;
  if (!visitor.account || request.server >= shared.gameServers.size())
    return visitor.Complain("requests the address of an unknown server");
  // Noted before the address goes out, because Connect refuses an account that its server doesn't
  // expect.
  visitor.account->SendTo(request.server);
  visitor.Send(
      ServerIpAck{EncryptAddress(shared.gameServers[request.server]->address, shared.options.addressPassword)});
}

void Relogin(Visitor& visitor, const ReloginReq& request) {
  Account* account = visitor.shared.accounts.Find(request.usn);
  // A timestamp of 0 must fail on its own, because exitTime is 0 after a normal login and the two
  // would match.
  const bool isKnown = account && !account->banned && request.timestamp && request.timestamp == account->exitTime;
  if (!isKnown) visitor.Complain("comes back with an account number and a time that no game server issued");
  if (request.loginServer != loginServer) visitor.Complain("comes back to another login server");
  const bool isAccepted = isKnown && !visitor.SimulatesRefusal();
  visitor.account = isAccepted ? account : nullptr;
  visitor.Send(ReloginAck{isAccepted});
}

}  // namespace

SessionServer::SessionServer(Shared& shared)
    : frames(shared, "session", [&shared] { return std::make_shared<Visitor>(shared, "session"); }) {
  frames.Add({On<PlatformLogin>(), On<Login>(), On<ServerList>(), On<ServerIp>(), On<Relogin>()});
}

}  // namespace servers
