#include "messages/chat.h"

#include <gtest/gtest.h>

#include "engine/input/devices.h"
#include "game/common/data/language.h"
#include "game/common/data/user_info.h"
#include "game/lobby/chat/chatting_system.h"
#include "game/lobby/common/lobby_top_ui.h"
#include "game/lobby/people/texts.h"
#include "messages/account.h"
#include "messages/clans.h"
#include "messages/friends.h"
#include "messages/rooms.h"
#include "messages/sign_in.h"
#include "online_game.h"
#include "servers/accounts/accounts.h"

struct Lobby_MainUI;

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
    for (const Packet& packet : game.servers.TakeReceived(name))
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
  Write("Here, you Motherfucker");
  Write("and ready");
  EXPECT_EQ(Lines(), "[All]\tann: anybody there?\n[All]\tVeteran: Here, you ************\n[All]\tVeteran: and ready\n");
  EXPECT_EQ(Heard<ChatInChannelAllAck>("ann"), "Here, you ************;and ready;");
  game.Do("press ChatRow[0]\nexpect Popup_UserProfileUI 5\nkey back\nwait 20\nkey back\nwait 2");
  EXPECT_FALSE(Window().chattingWindow->IsActive());
  EXPECT_EQ(Preview(), "Veteran: and ready");
  EXPECT_EQ(UIManager::nowUI, std::vector{ScreenOf<Lobby_MainUI>()});
}

TEST_F(Chat, ShowsWhatTheChannelSaidWhileThePlayerWasInARoom) {
  game.Do("press rooms\nexpect Lobby_WaitingRoomUI/create 5\nwait 3\npress Lobby_WaitingRoomUI/create");
  game.Do("press Popup_CreateRoomUI/create\nexpect Lobby_EnterRoomUI/startButton 5\nwait 20");
  game.servers.Ask("ann", ChatInChannelAllReq{"anybody there?"});
  EXPECT_EQ(Preview(), ": ");
  game.Do("press exitBtn\nwait 40\npress activeChattingBox\nwait 5\nkey back\nwait 5");
  EXPECT_EQ(Preview(), "ann: anybody there?");
}

TEST_F(Chat, KeepsWhatWasWrittenToARoomFromOthers) {
  game.servers.Ask("bob", ChatInChannelAllReq{"hello"});
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4});
  game.Do("press rooms\nexpect WaitingRoomOBJ[\"duel\"] 5\nwait 3\npress WaitingRoomOBJ[\"duel\"]");
  game.Do("press Lobby_WaitingRoomUI/join\nexpect Lobby_EnterRoomUI/readyButton 5\nwait 40\nkey enter\nwait 2");
  game.servers.Ask("ann", ChatInRoomAllReq{.text = "ready?"});
  EXPECT_EQ(Lines(), "[Matching Room]\tann: ready?\n");
  Devices::Type("ann, you ");
  game.Do("wait 2");
  game.servers.Ask("ann", ForcedLeaveRoomReq{UserInfo::User().id});
  game.Do("wait 5");
  Write("cheat");
  EXPECT_EQ(Heard<ChatInChannelAllAck>("bob"), "");
}

TEST_F(Chat, KeepsWhatWasWrittenToOnePlayerFromTheNext) {
  for (const char* name : {"bob", "ann"}) game.servers.Ask(name, MessengerExWhisperReq{"Veteran", "hello"});
  game.Do("press activeChattingBox\nwait 5\npress talk_whisper\npress WhisperObj[\"ann\"]\nwait 2");
  Devices::Type("bob is so slow");
  game.Do("wait 2\npress WhisperObj[\"ann\"]/end\nwait 2\nkey enter\nwait 2");
  EXPECT_EQ(Heard<MessengerExWhisperAck>("bob"), "");
}

TEST_F(Chat, ReportsWhispersToAnOldName) {
  static constexpr uint16_t nameChange = 1029;
  game.servers.Ask("ann", MessengerExWhisperReq{"Veteran", "hello"});
  game.Do("press activeChattingBox\nwait 5\npress talk_whisper\nwait 2");
  Write("hello ann");
  EXPECT_EQ(game.Message(), "");
  game.servers.Change("ann", [](auto& account) { account.webItems.items = {{nameChange, permanentDays, 1}}; });
  game.servers.Ask("ann", SetItemAttributeReq{nameChange, "hannah"});
  Write("still there?");
  EXPECT_EQ(game.Message(), GetText(Texts::noSuchPlayer));
}

TEST_F(Chat, KeepsWhispersReceivedDuringAMatch) {
  game.Do("press rooms\nexpect practice 5\npress practice\nexpect Lobby_EnterRoomUI/startButton 5");
  game.Do("press startButton\nexpect InGameUI 30\nwait 10");
  game.servers.Ask("ann", MessengerExWhisperReq{"Veteran", "after this one?"});
  game.Do("wait 10");
  game.ReturnFromMatch();
  game.Do("expect Lobby_EnterRoomUI 20\nwait 20");
  EXPECT_EQ(Preview(), "ann: after this one?");
  EXPECT_TRUE(Window().whisperdisabledChatAlarm->IsShown());
  game.Do("press activeChattingBox\nwait 5\npress talk_whisper");
  EXPECT_EQ(Lines(), "[Whisper]\tann: after this one?\n");
  EXPECT_FALSE(Window().whisperTabAlarm->IsShown()) << "the whisper has been read";
  Write("sure");
  EXPECT_EQ(Heard<MessengerExWhisperAck>("ann"), "sure;");
}

TEST_F(Chat, KeepsWhispersReceivedWhileChangingTheServer) {
  game.Do("press ServerText\nexpect ServerSelectUI 5\npress ServerOBJ[1]");
  game.servers.Break("game:slow");
  game.Do("press enter\nwait 400");  // the old server's last reply is on its way
  game.servers.Ask("ann", MessengerExWhisperReq{"Veteran", "where are you?"});
  game.Do("expect rooms 60\nwait 200");
  EXPECT_EQ(Preview(), "ann: where are you?");
}

TEST_F(Chat, FollowsRenamedPlayers) {
  for (const char* name : {"bob", "ann"}) game.servers.Ask(name, MessengerExWhisperReq{"Veteran", "hello"});
  game.Do("press activeChattingBox\nwait 5\npress talk_whisper\npress WhisperObj[\"ann\"]\nwait 2");
  game.servers.Change("ann", [](servers::Account& ann) { ann.user.nick = "hannah"; });
  game.servers.Tell("veteran", MessengerExCodeNameChangeNotice{.before = "ann", .now = "hannah"});
  game.Do("wait 2");
  Write("still you?");
  EXPECT_EQ(Heard<MessengerExWhisperAck>("ann"), "still you?;");
  const char* both = "[Whisper]\tann: hello\n[Whisper]\tVeteran: still you?\n";
  EXPECT_EQ(Lines(), both);
  game.servers.Tell(
      "veteran", MessengerExCodeNameChangeNotice{.before = "hannah", .now = "bob"});  // the other bob has changed names
  game.Do("wait 2");
  EXPECT_EQ(Lines(), both);
}

// Each server sends the clan again when a player arrives, possibly with a numeric id.
TEST_F(Chat, KeepsClanMessagesAcrossServers) {
  game.servers.Tell("veteran", MessengerExAllChatAck{1, "ann", "at nine?"});
  game.Do("wait 2");
  game.servers.Tell("veteran", ClanInfoNotice{"17", "Dockers", GradeInClan::GRADE_ADMIN});
  game.Do("wait 2\npress activeChattingBox\nwait 5\npress talk_clan");
  EXPECT_EQ(Lines(), "[Clan]\tann: at nine?\n");
}

// A connection that stalls delivers everything at once afterwards.
TEST_F(Chat, KeepsMessagesThatArriveTogetherWithTheNewsOfAClan) {
  game.Do("wait 5");
  game.servers.Tell("veteran", ClanPopupNotice{ClanPopupNotice::Joined, "Foxes"});
  game.servers.Tell("veteran", MessengerExAllChatAck{1, "ann", "welcome!"});
  game.Do("wait 2");
  game.CloseMessage();
  game.Do("press activeChattingBox\nwait 5\npress talk_clan");
  EXPECT_EQ(Lines(), "[Clan]\tann: welcome!\n");
}

// No message takes up much space, whatever it contains.
TEST_F(Chat, SurvivesAFloodOfMessages) {
  const std::string rude[] = {"<color=#ff0000>red",
                              std::string(10000, 'W'),
                              "\u202eleft",
                              "a\u0301\u0301\u0301\u0301\u0301",
                              "one\ntwo\tthree",
                              "\xff\xfe",
                              "",
                              "สวัสดี 안녕 😀"};
  game.Do("press activeChattingBox\nwait 5");
  for (int i = 0; i < 1000; ++i) {
    const std::string& text = rude[size_t(i) % std::size(rude)];
    game.servers.Tell("veteran", ChatInChannelAllAck{0, text, text + std::to_string(i)});
    if (i % 20 == 0) game.Do("wait 1");
  }
  game.Do("wait 10");
  EXPECT_EQ(Window().contentTr->Children().size(), ChatLines::maxLines);
  const Ref<ChatRow> last = Window().contentTr->Children().back()->Get<ChatRow>();
  EXPECT_EQ(last->message->text, "สวัสดี 안녕 😀999");
  for (const Object* row : Window().contentTr->Children()) EXPECT_LT(row->Size().y, 400);
}

TEST_F(Chat, IsClearedForTheNextPlayerOnTheDevice) {
  game.servers.Ask("ann", MessengerExWhisperReq{"Veteran", "my password is 1234"});
  EXPECT_EQ(Preview(), "ann: my password is 1234");
  game.ReturnToTitle();
  game.EnterLobby("recruit");
  EXPECT_EQ(Preview(), ": ");
  game.Do("press activeChattingBox\nwait 5\npress talk_whisper");
  EXPECT_EQ(Lines(), "");
  EXPECT_TRUE(Window().nobody->IsShown());
}
