#include <gtest/gtest.h>

#include "game/messages/match_start.h"
#include "game/messages/rooms.h"
#include "sign_in.h"

using namespace localserver;

namespace {

struct GuestsOfTheServers : testing::Test {
  static Options WithGuests() {
    Options options = Options::ForTests(CONTENT_FOLDER);
    options.guests = true;
    return options;
  }
  uint8_t StatusOf(const std::string& title) {
    for (const Room_Info& room : ann.Ask<RoomListAck>(RoomListReq{}).rooms) {
      if (room.room_name == title) return room.room_status;
    }
    return 99;
  }
  void TearDown() override { EXPECT_EQ(servers.Complaints(), std::vector<std::string>()); }

  Servers servers{WithGuests()};
  RawClient ann = InLobby(servers, "ann");
};

}  // namespace

TEST_F(GuestsOfTheServers, ComeToAClientsRoomAndPlay) {
  ann.Ask<CreateRoomAck>(CreateRoomReq{.mode = 1, .name = "duel", .maxUsers = 8});
  servers.Advance(14);
  EXPECT_EQ(ann.Ask<UserListInRoomAck>(UserListInRoomReq{}).members.size(), 4u);
  EXPECT_TRUE(ann.Ask<GameStartAck>(GameStartReq{}).started);
}

TEST_F(GuestsOfTheServers, StartAMatchWithAClientWhoIsReady) {
  servers.Advance(5);
  uint16_t room = 0;
  for (const Room_Info& info : ann.Ask<RoomListAck>(RoomListReq{}).rooms) {
    if (info.room_name == "Come in") room = info.room_id;
  }
  EXPECT_EQ(ann.Ask<EnterRoomAck>(EnterRoomReq{"", room}).result, 0);
  ann.Ask<GameReadyAck>(GameReadyReq{1});
  servers.Advance(60);
  EXPECT_TRUE(ann.Receive<DataLoadingStart>());
}

TEST_F(GuestsOfTheServers, PlayAmongThemselves) {
  std::set<uint8_t> seen;
  for (int second = 0; second < 200; second++) {
    servers.Advance(1);
    seen.insert(StatusOf("A long duel"));
  }
  EXPECT_TRUE(seen.contains(0) && seen.contains(1) && seen.contains(2));
}
