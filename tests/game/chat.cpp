#include "game/messages/chat.h"

#include <gtest/gtest.h>

#include "engine/input/devices.h"
#include "game/chat/chatting_system.h"
#include "game/lobby/lobby_top_ui.h"
#include "game/messages/rooms.h"
#include "online_game.h"

namespace {

struct Chat : testing::Test {
  void SetUp() override { game.EnterLobby("veteran"); }

  ChattingSystem& Window() { return *UIManager::GetUI<LobbyTopUI>(false)->chattingObj; }
  std::string Lines() {  // as they are shown
    game.Do("wait 2");
    std::string lines;
    for (const Object* row : Window().contentTr->Children())
      if (row->IsShown()) lines += row->Get<ChatRow>()->id->text + ": " + row->Get<ChatRow>()->message->text + "\n";
    return lines;
  }
  std::string Preview() {
    game.Do("wait 2");
    return Window().disabledChatIDText->text + ": " + Window().disabledChatText->text;
  }
  void Write(const std::string& text) {
    Devices::Type(text);
    game.Do("wait 2\nkey enter\nwait 2");
  }
  template <class Message>
  std::string Heard(const std::string& name) {
    std::string all;
    for (const Packet& packet : game.servers.Heard(name))
      if (packet.id == Message::id) all += Unpack<Message>(packet.payload).text + ";";
    return all;
  }

  OnlineGame game;
};

}  // namespace

TEST_F(Chat, EnterOpensItAndEscapeClosesIt) {
  game.servers.Ask("ann", ChatInChannelAllReq{"anybody there?"});
  EXPECT_EQ(Preview(), "ann: anybody there?");
  game.Do("key enter\nwait 2");
  Write("Here, you Bastard");
  Write("and ready");
  EXPECT_EQ(Lines(), "[All]\tann: anybody there?\n[All]\tVeteran: Here, you *******\n[All]\tVeteran: and ready\n");
  EXPECT_EQ(Heard<ChatInChannelAllAck>("ann"), "Here, you *******;and ready;");
  game.Do("key back\nwait 2");
  EXPECT_FALSE(Window().chattingWindow->IsActive());
  EXPECT_EQ(Preview(), "Veteran: and ready");
  EXPECT_EQ(UIManager::nowUI, std::vector{eUItype::Lobby_MainUI});
}
