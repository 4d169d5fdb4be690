#include "duel.h"

#include "game/common/data/user_info.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/controls/input_manager.h"
#include "messages/match_start.h"
#include "messages/rooms.h"
#include "servers/rooms/room.h"
#include "tests/arms.h"

Duel::Duel() {
  for (const char* name : {"veteran", "ann", "bob"}) Arm(game.servers, name, "A0210");  // a Longshore
  game.EnterLobby("veteran");
}

void Duel::Begin(const std::string& how) {
  StartMatch(how);
  ASSERT_TRUE(game.Until(HasBegun, 30));
  FindAnn();
}
void Duel::CreateRoom(const std::string& how) {
  game.Do("press rooms\nexpect Lobby_WaitingRoomUI/create 5\nwait 3\npress Lobby_WaitingRoomUI/create\n" + how +
          "press Popup_CreateRoomUI/create\nexpect Lobby_EnterRoomUI/startButton 5");
}
void Duel::StartMatch(const std::string& how) {
  CreateRoom(how);
  game.servers.Ask("ann", EnterRoomReq{"", 1});
  game.servers.Ask("ann", GameReadyReq{StatusType::Ready});
  game.Do("wait 70\npress startButton\nwait 1");
  game.servers.SendInMatch("ann", EnterReq{});
}
bool Duel::HasBegun() { return InGameSend::ReadyToSend && !InputBlock::All; }
void Duel::FindAnn() {
  for (auto& [id, member] : UserInfo::Room().room_userdata)
    if (member.nickname == "ann") ann = id;
  ASSERT_TRUE(Ann());
}

uint16_t Duel::BeginWithBob(EGameModeType mode) {
  game.servers.Ask("ann", CreateRoomReq{.mode = mode, .name = "war", .maxUsers = 8, .intrude = true});
  game.servers.Ask("bob", EnterRoomReq{"", 1});
  game.servers.Ask("bob", GameReadyReq{StatusType::Ready});
  game.servers.Ask("ann", GameStartReq{});
  for (const char* name : {"ann", "bob"}) game.servers.SendInMatch(name, EnterReq{});
  game.Do("wait 30");
  const auto members = game.servers.FindRoom(1)->state.members;
  ann = members[0].id;
  return members[1].id;
}
void Duel::BeginToJoin() {
  game.Do(
      "press rooms\nexpect WaitingRoomOBJ 5\nwait 20\npress WaitingRoomOBJ\npress join\nexpect startButton 5\nwait 70\npress startButton");
}
void Duel::JoinLate() {
  BeginToJoin();
  ASSERT_TRUE(game.Until([] { return InGameSend::ReadyToSend; }, 30));
}

glm::vec3 Duel::MyPositionForAnn() {
  glm::vec3 at{0};
  for (const Packet& packet : game.servers.TakeReceivedInMatch("ann"))
    if (packet.id == uint16_t(MoveAck::id) && Unpack<MoveAck>(packet.payload).user == Me().Id)
      at = Unpack<MoveAck>(packet.payload).position;
  return at;
}

void Duel::Hit(uint16_t victim, int damage, const std::string& weapon) {
  game.servers.SendInMatch("ann", FireReq{ann, weapon, {{.victim = victim, .damage = damage}}});
  game.Do("wait 5");
}
void Duel::Kill() {
  const glm::vec3 at = Me().object().Position() + Me().object().Forward();
  game.servers.SendInMatch("ann", MoveReq{ann, at});
  InGameSend::Fire({{.victim = ann, .damage = 100, .point = at, .hitBox = "Body"}}, "Longshore");
  game.Do("wait 5");
}
void Duel::LoseConnectionFor(int frames) {
  for (const char* server : {"match", "game"}) game.servers.Break(std::string(server) + ":dead");
  game.Do("wait " + std::to_string(frames));
  for (const char* server : {"match", "game"}) game.EndFault(server);
}
void Duel::ExpectSameRecordAsOnServers() {
  const LobbyUserData& user = UserInfo::User();
  game.servers.Change("veteran", [&](const servers::Account& account) {
    EXPECT_EQ(user.salary, account.user.salary);
    EXPECT_EQ(user.MainCharacter()->exp, account.MainCharacter()->exp);
    for (const XQ_ITEM& item : account.items.items)
      if (const XQ_ITEM* own = user.xq_item.Find(item.iasn)) EXPECT_EQ(own->duration, item.duration) << item.itemcode;
  });
}
