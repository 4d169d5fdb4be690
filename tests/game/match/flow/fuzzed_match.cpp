#include <gtest/gtest.h>

#include <random>

#include "engine/core/faults.h"
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/flow/network_ingame.h"
#include "messages/catalogue.h"
#include "messages/match_rounds.h"
#include "online_game.h"

namespace {
// Most numbers in the payload are small, as these are ids of players, weapons and areas.
Packet AnyMessage(std::minstd_rand& random, const std::vector<uint16_t>& ids, Server server) {
  Packet packet{ids[random() % ids.size()], std::vector<uint8_t>(random() % 120)};
  for (uint8_t& byte : packet.payload) byte = uint8_t(random() % 4 ? random() % 5 : random());
  if (random() % 4) packet.payload = Rewrite(packet, server);
  return packet;
}
}  // namespace

TEST(FuzzedMatch, CannotBreakTheClient) {
  OnlineGame game;
  game.EnterLobby("veteran");
  const std::vector<uint16_t> ofTheMatch = [] {
    std::vector<uint16_t> ids = KnownMessages(Server::Match);
    std::erase(ids, uint16_t(UserForcedDisconnectNotice::id));  // leads to the title
    return ids;
  }();
  const std::vector<uint16_t> ofTheGame = {XQ_ENDGAMEROUND_REQ,           XQ_ROUNDSTART_NOTICE, XQ_USER_DEAD_NOTICE,
                                           XQ_USER_REVIVE_NOTICE,         XQ_GAMESTART_NOTICE,  XQ_CHANGEORDER_NOTICE,
                                           XQ_INTRUSIONUSERSERIAL_NOTICE, XQ_ENTERROOM_NOTICE,  XQ_USERDBINFO_NOTICE};
  std::minstd_rand random(unsigned(1 + testing::UnitTest::GetInstance()->random_seed()));  // --gtest_random_seed
  const std::pair<int, int> matches[] = {{1, 57}, {1, 5}, {1, 18}, {0, 57}, {9, 57}};      // mode and map
  for (auto& [mode, map] : matches) {
    SCOPED_TRACE(std::to_string(mode) + " on " + std::to_string(map));
    GameRoomData& room = UserInfo::Room();
    constexpr uint16_t force = 1001;
    room.room_userdata.Clear();
    for (uint16_t id = 1; id < 5; ++id)
      room.room_userdata[id] = {
          .pos = uint8_t(id), .id = id, .nickname = id == 1 ? UserInfo::User().nick : "other", .country = force};
    room.room_type = EGameModeType(mode);
    room.map = uint8_t(map);
    LoadSceneManager::instance->LoadScene(map == 5    ? eSceneType::ffa_shanghai
                                          : map == 18 ? eSceneType::Nervegas
                                                      : eSceneType::ffa_RepairCenter);
    game.Until([] { return bool(Character::MyPlayer); });
    for (int i = 0; i < 20000; ++i) {
      if (random() % 8) Network_Ingame::ReceiveInGameServer(AnyMessage(random, ofTheMatch, Server::Match));
      else GameNet::Instance()->TCP.Inject(AnyMessage(random, ofTheGame, Server::Lobby));
      if (i % 100 == 0) game.Do("wait 1");
    }
    game.Do("wait 60");
    ASSERT_TRUE(Character::MyPlayer);
    EXPECT_TRUE(std::isfinite(Character::MyPlayer->object().Position().x));
    LoadSceneManager::instance->LoadScene(eSceneType::Lobby);
    game.Do("expect Lobby_MainUI 20");
  }
}
