#include "game/lobby/channels/game_server.h"

#include <algorithm>
#include <deque>

#include "engine/app/settings.h"
#include "game/common/data/user_info.h"
#include "game/lobby/channels/login_requests.h"
#include "messages/account.h"

using UserInfo::User;

void LeaveSessionServer() {
  GameNet::Instance()->TCP.Disconnect();
  Log::Detail("SesseionServer_Disconnect successed -> try GameServer Connect");
}

RoutineOf<std::optional<ConnectionAck>> EnterGameServer(std::string address, XQ_SERVER server, bool withKey) {
  GameNet::Instance()->TCP.ConnectGameServer(address);
  if (!co_await Answer<ConnectionAcceptAck>()) co_return {};
  ConnectionReq request{.loginServer = User().loginserver_id, .usn = User().my_usn, .withKey = withKey};
  if (withKey) request.publicKey = GameNet::Instance()->GetRSAPublicKey();
  const auto reply = co_await Ask<ConnectionAck>(request);
  if (reply && reply->result == ConnectionAck::LetIn) {
    UserInfo::MutableUser().my_server = server.server_number;
    UserInfo::MutableUser().my_server_type = server.server_type;
    if (!reply->serverKey.empty()) GameNet::Instance()->SetServerPublicKey(reply->serverKey);
  }
  co_return reply;
}

RoutineOf<bool> FetchAccount() {
  constexpr uint16_t required[] = {UserDataInDbNotice::id,     ClanInfoNotice::id,      WareDataInDbNotice::id,
                                   VipServerTicket::id,        CheckPcbangIpNotice::id, ClientItemNotice::id,
                                   WebItemWareDataAck::id,     ItemDataInDbNotice::id,  RecycleCoinNotice::id,
                                   CharacterDataInDbNotice::id};
  constexpr uint16_t forNickname[] = {FacebookInfoNotice::id, EmblemCompleteListNotice::id,
                                      TitleCompleteListNotice::id};
  // These arrive in any order.
  std::deque<Expected> first(std::begin(required), std::end(required)),
      rest(std::begin(forNickname), std::end(forNickname));
  const auto reply = co_await Ask<SendUserDataAck>(SendUserData_Req());
  if (!reply || !reply->accepted) co_return false;
  Send(GetDbDataReq{User().platform_id, User().platform_type});
  auto hasArrived = [](const Expected& notice) { return bool(notice); };
  co_return co_await InTime([&] {
    return std::all_of(first.begin(), first.end(), hasArrived) &&
           (!HasNickname() || std::all_of(rest.begin(), rest.end(), hasArrived));
  });
}

bool HasNickname() {
  const std::string& nick = User().nick;
  return !nick.empty() && nick != Settings::Text("data_account") && nick.find('$') == nick.npos;
}
