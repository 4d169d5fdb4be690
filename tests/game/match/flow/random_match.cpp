// Random players in random matches, with network trouble. Clients and servers must agree on everything, nobody may get
// stuck, and each match must end with a reward and lead back to the room.
#include <gtest/gtest.h>

#include <cstdlib>
#include <random>

#include "engine/app/clock.h"
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/channels/channel_select_ui.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/controls/input_manager.h"
#include "game/match/flow/ingame.h"
#include "match_checks.h"
#include "match_state.h"
#include "messages/rooms.h"
#include "multi_client_game.h"
#include "random_fighter.h"
#include "servers/accounts/accounts.h"
#include "servers/base/json_text.h"
#include "servers/match/match.h"
#include "servers/rooms/room.h"

using namespace engine;
using namespace std::literals;
struct Lobby_EnterRoomUI;
struct Lobby_MainUI;
struct ResultUI;

namespace {

// ---- a client

RandomFighter fighter;
MatchChecks checks;

// As on a busy phone: 60 frames per second that are never quite equal, at times as few as 15, and single long ones.
double IrregularFrame() {
  static float usual = Clock::step;
  if (Random::Below(200) == 0) return .1;
  if (Random::Below(100) == 0) usual = 1 / (Random::Below(2) ? 60 : Random::Between(15, 60));
  return usual * Random::Between(.95f, 1.05f);
}

std::string Screen() {
  if (LoadSceneManager::instance->isChanging) return "loading";
  if (UIManager::IsOpen<TextUI>()) return "message";
  if (UIManager::IsOpen<ResultUI>()) return "result";
  if (Ingame::instance) return "match";
  if (UIManager::IsOpen<Lobby_EnterRoomUI>()) return "room";
  if (UIManager::GetUI(ScreenOf<Lobby_MainUI>(), false)) return "lobby";
  return LoadSceneManager::instance->currentScene == eSceneType::Title ? "title" : "loading";
}
// Also true for observers, and for those who have joined late and wait for the next round.
bool Plays() {
  const Ref<Character>& me = Character::MyPlayer;
  return InGameSend::ReadyToSend && me && (!InputBlock::All || me->Status.IsWatch || me->isObserver);
}
std::string Answer(const std::string& line) {
  std::istringstream words(line);
  std::string command;
  unsigned number = 0;
  words >> command >> number;
  if (command == "screen") return Screen();
  if (command == "plays") return Plays() ? "yes" : "no";
  if (command == "score") return ScoreOnClient();
  if (command == "details") return DetailsOnClient();
  if (command == "places") return PlacesOnClient();
  if (command == "room") return RoomOnClient();
  if (command == "account") return AccountOnClient();
  if (command == "checks") return "failed:" + checks.TakeFailures();
  if (command == "actions") return "last actions:" + fighter.LastActions();
  if (command == "fight") fighter.Begin(number, false);
  else if (command == "pursue") fighter.Begin(number, true);
  else if (command == "rest") fighter.Rest();
  else if (command == "leave") fighter.Leave();
  else if (command == "return") fighter.Return();
  else if (command == "disconnect") GameNet::Instance()->TCP.Disconnect();
  else if (command == "remove") Send(ForcedLeaveRoomReq{uint16_t(number)});
  else if (command == "channel") UIManager::GetUI<ChannelSelectUI>(false)->ChannelObjSelect(int(number));
  else return "";
  return "ok";
}

// ---- the test

constexpr const char* names[] = {"veteran", "carol", "dave", "erin"};
constexpr size_t count = std::size(names);
constexpr int framesPerStep = 30;

const char* const chosenSeed = std::getenv("RANDOM_SEED");
std::vector<unsigned> Seeds() {  // by default, one for each kind of room
  return chosenSeed ? std::vector{unsigned(std::stoul(chosenSeed))} : std::vector{1u, 2u, 3u, 4u, 5u};
}

struct RandomMatch : testing::TestWithParam<unsigned> {
  enum class Kind { Normal, WithObserver, Clans, Bots, Snipers };
  static Kind KindOf(unsigned seed) { return seed % 8 <= unsigned(Kind::Snipers) ? Kind(seed % 8) : Kind::Normal; }
  // Half of the time a phone or tablet, in each kind of room. Every third seed has irregular frames.
  static StartOptions ClientFor(unsigned seed) {
    static constexpr glm::ivec2 shapes[] = {{1920, 1080}, {1440, 1080}, {2340, 1080}, {2400, 1080}};
    const bool isPhone = (seed + seed / 8) % 2;
    return {.device = isPhone ? DeviceKind::Phone : DeviceKind::Desktop,
            .size = shapes[isPhone ? seed / 2 % std::size(shapes) : 0],
            .frameLength = seed % 3 == 1 ? IrregularFrame : nullptr};
  }
  static servers::Options OptionsFor(Kind kind) {
    auto options = servers::Options::ForTests(CONTENT_FOLDER);
    options.bots = kind == Kind::Bots;
    if (kind == Kind::Clans) options.clans = {"Dockers", "Harbour Lights"};
    return options;
  }

  // ---- commands and reports

  [[noreturn]] void Fail(const std::string& what) {
    std::string report = what + "\nTo repeat it, set RANDOM_SEED=" + std::to_string(GetParam()) + ". Steps:";
    for (const std::string& step : steps) report += "\n  " + step;
    for (size_t i = 0; i < count; ++i) report += fmt::format("\n{}: {}", names[i], games.Ask(i, "actions"));
    throw std::runtime_error(report);
  }
  void Step(std::string what) { steps.push_back(std::move(what)); }
  size_t Below(size_t limit) { return random() % limit; }

  bool Try(size_t i, const std::string& command) { return games.Ask(i, command) == "ok"; }
  void Do(size_t i, const std::string& commands) {
    std::istringstream lines(commands);
    for (std::string line; std::getline(lines, line);)
      if (const std::string answer = games.Ask(i, line); answer != "ok")
        Fail(fmt::format("{}: {}: {}\n{}", names[i], line, answer, games.Ask(i, "tree")));
  }
  // Each player does the first command, then each does the second one, and so on.
  void DoAll(const std::function<std::string(size_t)>& commandsOf) {
    std::istringstream lines[count];
    for (size_t i = 0; i < count; ++i) lines[i].str(commandsOf(i));
    for (bool isDone = false; !isDone;) {
      isDone = true;
      for (size_t i = 0; i < count; ++i)
        if (std::string line; std::getline(lines[i], line)) Do(i, line), isDone = false;
    }
  }

  // ---- the room

  void Prepare(size_t i) {
    games.servers->Change(names[i], [&](servers::Account& account) {
      if (kind == Kind::Snipers)  // they may have no other guns
        for (XQ_WARE& set : account.wares.wares) set.iware[XQ_WARE::Main] = account.AddItem("A0210").iasn;
      account.user.nick = names[i];
      if (i == 0) return;  // a prepared account, which owns all weapon sets
      account.password = "";
      account.user.tutorialStage = servers::finishedTutorial;
      account.user.rank = 20;  // not a beginner, as these have their own channels
    });
  }
  std::string SignIn(size_t i) const {
    const std::string signIn = fmt::format(
        "expect varnID_Login_button 100\npress varnID_Login_button\ntype VNH_ID {}\ntype VNH_PASSWARD play\n"
        "press sign_in\nexpect platform_login_start_button 5\npress platform_login_start_button\n"
        "expect Lobby_MainUI 20",
        names[i]);
    return signIn + (kind == Kind::Clans ? "\npress ChannelText\nexpect ChannelSelectUI 10\nchannel 13\npress enter\n"
                                           "expect ChannelText 10\nwait 30"
                                         : "");
  }
  void CreateRoom() {
    Do(0,
       "press rooms\nexpect Lobby_WaitingRoomUI/create 5\nwait 20\npress Lobby_WaitingRoomUI/create\nwait 5\n"
       "type room_name Random");
    Do(0, kind == Kind::Clans ? "press clanCounts[1]" : "press counts[2]");
    if (kind == Kind::WithObserver) Do(0, "press Popup_CreateRoomUI/observers");
    if (Below(2)) Do(0, "press Popup_CreateRoomUI/teamSwap");
    Do(0, "press Popup_CreateRoomUI/create\nexpect startButton 10");
  }

  servers::Room Room() {
    for (const char* name : names)
      if (const uint16_t id = games.servers->WhereIs(name).room) return *games.servers->FindRoom(id);
    Fail("the room doesn't exist any more");
  }
  uint16_t IdOf(size_t i) {
    for (const XQ_GAMEROOM_USERINFO& member : Room().state.members)
      if (member.nickname == names[i]) return member.id;
    return 0;
  }
  size_t Captain() {
    const std::string captain = Room().Captain()->nickname;
    return size_t(std::find(names, names + count, captain) - names);
  }
  void ChooseMatch() {
    constexpr int modes[] = {0, 1, 2, 4}, sniperMode = 3;  // rows of the list
    const size_t captain = Captain(), map = Below(10);
    const int mode = kind == Kind::Snipers ? sniperMode : modes[Below(std::size(modes))];
    if (kind != Kind::Clans)
      Do(captain, fmt::format("wait 30\npress modeBox\nwait 5\npress DropDownRow[{}]\nwait 20", mode));
    Do(captain, "press mapButton\nwait 10");
    if (Try(captain, fmt::format("press MapOption[{}]", map))) Do(captain, "press ok\nwait 20");
    else Try(captain, "press Popup_SelectMapUI/cancel");  // the mode isn't played there
    const auto& room = Room().state;
    Step(fmt::format("{} on map {}", NameOf(room.room_type), room.map));
  }
  void Start() {
    const size_t captain = Captain();
    constexpr size_t observer = count - 1;
    if (kind == Kind::WithObserver && captain != observer) Do(observer, "press slotList[12]");
    games.Pass(70);
    for (size_t i = 0; i < count; ++i)
      if (i != captain) Do(i, "expect readyButton 5\npress readyButton");
    games.Pass(kind == Kind::Bots ? 900 : 70);  // until bots have joined
    Do(captain, "expect startButton 5\npress startButton\nwait 5");
    if (Room().status == Room_Info::Waiting) Fail("the match can't be started:\n" + games.Ask(captain, "tree"));
    if (Below(3) == 0) {
      games.Pass(int(Below(400)));
      CauseTrouble();
    }
  }

  // Leads all players from whichever screen into the room or, if it is playing, its match.
  void ReturnAll() {
    constexpr int maxFrames = 3000;
    for (int frames = 0; frames < maxFrames; frames += framesPerStep)
      if (PassAndReturn(framesPerStep)) return;
    for (size_t i = 0; i < count; ++i)
      if (!isBack[i])
        Fail(fmt::format("{} can't return from {}\n{}", names[i], games.Ask(i, "screen"), games.Ask(i, "tree")));
  }
  // Meanwhile, those who have left come back, each after a pause. Returns true if nobody is missing any more.
  bool PassAndReturn(int frames) {
    for (; frames > 0; frames -= framesPerStep) {
      games.Pass(framesPerStep);
      const servers::Room room = Room();
      ExpectSmallDelay(room);
      for (size_t i = 0; i < count; ++i) isBack[i] = (pauses[i] -= framesPerStep) <= 0 && ComesBack(i, room);
    }
    return std::all_of(isBack, isBack + count, std::identity());
  }
  // Does the next thing on the way back. Returns true if the player has arrived.
  bool ComesBack(size_t i, const servers::Room& room) {
    const std::string screen = games.Ask(i, "screen");
    const bool isPlaying = room.status != Room_Info::Waiting;
    const auto& members = room.state.members;
    const bool isMember =
        std::any_of(members.begin(), members.end(), [i](auto& one) { return one.nickname == names[i]; });
    if (screen == "match") return isPlaying && isMember && games.Ask(i, "plays") == "yes";
    if (screen == "loading" || CloseNews(i)) return false;
    if (screen == "message") Try(i, "press TextUI/Button");
    if (screen == "result") Try(i, "press ResultUI/exit");
    if (screen == "title") Do(i, SignIn(i));
    if (screen == "room") {
      if (!isPlaying) return Try(i, "expect startButton 0") || Try(i, "expect readyButton 0");
      if (Try(i, "press startButton")) Step(names[i] + " joins again"s);
    }
    if (screen != "lobby") return false;
    if (isPlaying && !room.state.intrude) return true;  // has to wait for the end
    Try(i, "press rooms");
    if (Try(i, "press WaitingRoomOBJ[\"Random\"]")) Try(i, "press join");
    return false;
  }
  // News such as a new rank cover the lobby until they are closed.
  bool CloseNews(size_t i) {
    for (const char* news :
         {"Popup_RankUPUI", "Popup_SupplyKeyAcquisition", "Popup_Emblem_TItle_RewardUI", "Popup_ForcedExitMessageUI"})
      if (Try(i, std::string("press ") + news + "/Button")) return true;
    return false;
  }

  // ---- the match

  bool IsOver() {
    for (size_t i = 0; i < count; ++i)
      if (games.Ask(i, "screen") == "result") return true;
    return Room().status == Room_Info::Waiting;
  }
  void Play() {
    style = Below(3) ? "fight" : "pursue";  // shoot at each other, or only pursue the mission
    Step("all " + style);
    for (size_t i = 0; i < count; ++i) Fight(i);
    for (int part = 0; part < 3; ++part) {
      PassAndReturn(int(30 + Below(150)));
      if (Below(6) == 0) CauseTrouble();
      for (size_t i = 0; i < count; ++i)
        if (Below(10) == 0) LetSomethingHappenTo(i);
    }
    ReturnAll();
    for (size_t i = 0; i < count; ++i) Do(i, "rest");
    games.Pass(200);  // until the last grenade has exploded and all weapons are drawn
  }
  void Fight(size_t i) { Do(i, fmt::format("{} {}", style, random())); }  // as soon as the player is in the match
  void CauseTrouble() {
    static const char* const faults[] = {"match:lossy", "match:slow", "match:silent",
                                         "match:dead",  "game:slow",  "game:dead"};
    const std::string fault = faults[Below(std::size(faults))];
    const int frames = int(20 + Below(200));
    Step(fmt::format("{} for {} frames", fault, frames));
    games.servers->Break(fault);
    games.Pass(frames);
    games.servers->Break(fault.substr(0, fault.find(':')) + ":none");
    std::fill(delayedFor, delayedFor + count, -120);  // until everybody has caught up
  }
  void LetSomethingHappenTo(size_t i) {
    const std::pair<const char*, std::function<void()>> events[] = {
        {"leaves",
         [&] {
           Do(i, "rest\nwait 5\nrest\nkey back\nwait 5");  // a finger that is lifted may have opened a panel
           if (games.Ask(i, "screen") == "match") Do(i, "press leaveQuestion/exit");
         }},
        {"quits",
         [&] {
           ExpectNoErrors();  // they would be forgotten
           Do(i, "quit");
         }},
        {"switches to another program",
         [&] {
           Do(i, "leave");
           games.Pass(int(Below(600)));
           Do(i, "return");
         }},
        {"chats",
         [&] {
           Do(i, "rest\nkey enter\nwait 5");
           Try(i, "type InGameChatting/input hello");  // the living only have ready-made messages
           Do(i, "key enter");
         }},
        {"loses the connection", [&] { Do(i, "disconnect"); }},
        {"is removed", [&] { Do(Captain(), fmt::format("remove {}", IdOf(i))); }},
    };
    auto& [what, happen] = events[Below(std::size(events))];
    if (games.Ask(i, "screen") != "match" || (i == Captain() && what == "is removed"s) || IsAlone(i)) return;
    Step(names[i] + " "s + what);
    happen();
    pauses[i] = int(Below(200));
    Fight(i);
  }
  bool IsAlone(size_t i) {  // the room would close if the player left
    for (size_t other = 0; other < count; ++other)
      if (other != i && IdOf(other)) return false;
    return true;
  }

  // ---- comparing

  void ExpectAgreement() {
    std::string differences;
    for (int tries = 0; tries < 8; ++tries, games.Pass(45))  // messages may be under way
      if (IsOver() || (differences = Differences()).empty()) return ExpectNoErrors();
    Fail(differences);
  }
  // Returns the players that a client shows more than `tolerance` metres away from their places.
  std::string Misplaced(size_t i, Places& places, double tolerance) {
    Places seen;
    if (!servers::FromJson(games.Ask(i, "places"), seen)) Fail("no places");
    std::string all;
    for (auto& [id, at] : seen)
      if (const Place& real = places[id]; std::hypot(at.x - real.x, at.y - real.y, at.z - real.z) > tolerance)
        all += fmt::format("{} sees player {} at {}, the servers at {}\n", names[i], id, servers::ToJson(at),
                           servers::ToJson(real));
    return all;
  }
  // Others are shown with a short delay while they run. Only a pause in the connection or between rounds, or a moment
  // in another program, makes the distance larger for a while.
  void ExpectSmallDelay(const servers::Room& room) {
    constexpr double maxDistance = 3;  // metres
    constexpr int longestPause = 180;  // frames
    Places places;
    games.servers->WatchMatch(room.id, [&](const servers::Match& match) { places = PlacesOnServers(match); });
    for (size_t i = 0; i < count; ++i) {
      const bool isConnected = IdOf(i) != 0, isPlaying = room.status == Room_Info::Playing;
      const bool plays = isConnected && isPlaying && games.Ask(i, "screen") == "match";
      const std::string misplaced = plays ? Misplaced(i, places, maxDistance) : "";
      delayedFor[i] = misplaced.empty() ? 0 : delayedFor[i] + framesPerStep;
      if (delayedFor[i] > longestPause) Fail("for three seconds, " + misplaced);
    }
  }
  std::string Differences() {
    std::string score, differences;
    Places places;
    games.servers->WatchMatch(Room().id, [&](const servers::Match& match) {
      score = ScoreOnServers(match);
      places = PlacesOnServers(match);
      for (const servers::Fighter& one : match.State().fighters) mostKills = std::max(mostKills, one.kills);
    });
    const auto compare = [&](size_t i, const std::string& own, const std::string& who, const std::string& other) {
      if (own != other) differences += fmt::format("{} sees\n  {}\n{}\n  {}\n", names[i], own, who, other);
    };
    std::string details, detailsOf;
    for (size_t i = 0; i < count; ++i) {
      if (games.Ask(i, "screen") != "match") continue;
      compare(i, games.Ask(i, "score"), "the servers", score);
      const std::string own = games.Ask(i, "details");
      if (details.empty()) details = own, detailsOf = names[i];
      compare(i, own, detailsOf, details);
      differences += Misplaced(i, places, 1);
    }
    return differences;
  }
  void ExpectNoErrors() {
    std::string errors;
    for (size_t i = 0; i < count; ++i) {
      if (const std::string own = games.Ask(i, "checks"); own != "failed:")
        errors += fmt::format("{}: {}\n", names[i], own);
      if (const std::string fault = games.Ask(i, "faults"); !fault.empty())
        errors += fmt::format("{}: {}\n", names[i], fault);
    }
    for (const std::string& complaint : games.servers->Complaints())
      errors += "the servers complain: " + complaint + "\n";
    if (!errors.empty()) Fail(errors);
  }

  // ---- the end

  std::string AccountOf(size_t i) {
    std::string text;
    games.servers->Change(names[i], [&](const servers::Account& account) { text = AccountOnServers(account); });
    return text;
  }
  void Finish() {
    if (!IsOver() && Below(4) == 0) {
      LetSomethingHappenTo(Below(count));
      PassAndReturn(int(Below(600)));  // the player may be just coming back when the match ends
    }
    if (!IsOver()) {
      Step("the match ends");
      games.servers->EndMatch(Room().id);
    }
    ReturnAll();
    games.Pass(60);
    const std::string room = RoomOnServers(Room());
    for (size_t i = 0; i < count; ++i)
      for (auto& [what, real] : {std::pair("room", room), {"account", AccountOf(i)}})
        if (const std::string own = games.Ask(i, what); own != real)
          Fail(fmt::format("{} has\n  {}\nthe servers\n  {}", names[i], own, real));
    ExpectNoErrors();
  }

  std::mt19937 random{GetParam()};
  const Kind kind = KindOf(GetParam());
  std::vector<std::string> steps;
  std::string style = "fight";
  bool isBack[count] = {};
  int pauses[count] = {};      // frames until players who have left want to come back
  int delayedFor[count] = {};  // frames for which a client has shown players in the wrong place
  int mostKills = 0;
  MultiClientGame games{count,
                        {Answer, [] { checks.Update(fighter.Signals()), fighter.Update(); }, ClientFor(GetParam())},
                        OptionsFor(kind)};
};

}  // namespace

TEST_P(RandomMatch, ClientsAndServersAgree) {
  for (size_t i = 0; i < count; ++i) Prepare(i);
  DoAll([this](size_t i) { return SignIn(i); });
  CreateRoom();
  for (int match = 0; match < 2; ++match) {
    ReturnAll();
    ChooseMatch();
    Start();
    ReturnAll();
    for (int part = 0; part < 2 && !IsOver(); ++part) {
      Play();
      ExpectAgreement();
    }
    Finish();
  }
  if (!chosenSeed) EXPECT_GT(mostKills, 0) << "there must have been a fight";
}

INSTANTIATE_TEST_SUITE_P(, RandomMatch, testing::ValuesIn(Seeds()),
                         [](const auto& seed) { return "Seed" + std::to_string(seed.param); });
