// Presses random controls in the lobby while other players act and the servers fail. RANDOM_SEED chooses another seed;
// tools/play_randomly tries many.
#include <gtest/gtest.h>

#include <cstdlib>
#include <random>

#include "engine/app/clock.h"
#include "engine/app/console.h"
#include "engine/core/faults.h"
#include "engine/ui/find.h"
#include "engine/ui/input_field.h"
#include "game/common/data/tutorial.h"
#include "game/common/data/user_info.h"
#include "game/common/network/lost_connection.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/common/lobby_top_ui.h"
#include "lobby_invariants.h"
#include "messages/channels.h"
#include "messages/chat.h"
#include "messages/clans.h"
#include "messages/friends.h"
#include "messages/mail.h"
#include "messages/match_start.h"
#include "messages/rooms.h"
#include "online_game.h"
#include "servers/accounts/accounts.h"
#include "servers/base/random.h"
#include "servers/rooms/room.h"

struct Lobby_MainUI;

using namespace engine;
using UserInfo::User;

namespace {

template <class List>
auto& OneOf(List& list, std::mt19937_64& random) {
  return list[random() % std::size(list)];
}

// Other players in the player's channel. All they do concerns the player.
class Neighbours {
 public:
  Neighbours(servers::Servers& servers, std::mt19937_64& random) : servers(servers), random(random) {
    for (const std::string& name : names) {
      servers.Ask(name, EnterChannelReq{channel});
      servers.Change(name, [](servers::Account& account) { account.user.salary = 1'000'000; });
    }
  }

  // Returns what somebody did.
  std::string Act() {
    const std::string name = OneOf(names, random);
    const std::string& player = User().nick;
    const uint16_t id = User().id, room = UserInfo::Room().room_id;
    const bool isTogether = room && servers.WhereIs(name).room == room;
    const uint8_t seat = uint8_t(random() % 8);
    const auto by = [&](bool makesSense, const char* what, const auto& request) {
      return Action{makesSense, what, [&, request] { servers.Ask(name, request); }};
    };
    const Action all[] = {
        by(!room, "opens a room", CreateRoomReq{.name = "duel", .maxUsers = uint8_t(2 + seat), .intrude = true}),
        by(!room, "opens a private room",
           CreateRoomReq{.name = "duel", .maxUsers = 4, .isPrivate = true, .password = "secret"}),
        by(!room, "looks for a quick match", SearchInServerReq{}),
        by(!room, "invites the player", InvitationReq{id, "come"}),
        by(room && !isTogether, "enters the player's room", EnterRoomReq{"secret", room}),
        by(isTogether, "is ready", GameReadyReq{StatusType::Ready}),
        by(isTogether, "takes another seat", UserLocationReq{seat}),
        by(isTogether, "changes the map", ChangeGameMapReq{4}),
        by(isTogether, "starts a match", GameStartReq{}),
        by(isTogether, "removes the player from the room", ForcedLeaveRoomReq{id}),
        by(true, "leaves the room", LeaveRoomReq{}),
        by(true, "proposes friendship", MessengerExProposeFriendReq{player}),
        by(true, "accepts friendship", MessengerExAcceptFriendAck{true, player}),
        by(true, "ends the friendship", MessengerExRemoveFriendReq{player}),
        by(true, "founds a clan", ClanCreateReq{"Clan of " + name, 0, ClanJoinKind::Open}),
        by(User().HasClan(), "asks to join the player's clan", ClanJoinReq{User().clan_name}),
        by(User().HasClan(), "changes the player's grade",
           ClanChangeMemberGradeReq{1, 1, uint16_t(1 + seat % 4), player}),
        by(!User().HasClan(), "invites the player to the clan", PlatformClanInviteReq{player}),
        by(true, "leaves the clan", ClanQuitReq{}),
        by(true, "closes the clan", ClanCloseReq{}),
        by(true, "whispers", MessengerExWhisperReq{player, "hello"}),
        by(true, "chats", ChatInChannelAllReq{"hello"}),
    };
    std::vector<const Action*> sensible;
    for (const Action& action : all)
      if (action.makesSense) sensible.push_back(&action);
    const Action& action = *OneOf(sensible, random);
    action.act();
    return name + " " + action.what;
  }
  void Follow() {  // into the player's channel
    if (User().my_server != 0 || !User().my_channel || channel == User().my_channel) return;
    channel = User().my_channel;
    for (const std::string& name : names) {
      // Some channels are only for beginners.
      servers.Change(name, [](servers::Account& account) { account.user.rank = uint8_t(User().rank); });
      servers.Ask(name, EnterChannelReq{channel});
    }
  }

  const std::vector<std::string> names = {"ann", "bob", "cid"};

 private:
  struct Action {
    bool makesSense;
    const char* what;
    std::function<void()> act;
  };
  servers::Servers& servers;
  std::mt19937_64& random;
  uint8_t channel = 0;
};

class RandomPlayer {
 public:
  explicit RandomPlayer(uint64_t seed)
      : random(seed),
        delay(seed % 5 < 2 ? 3 + int(seed * 7 % 18) : 0),
        game({.device = seed % 4 ? DeviceKind::Desktop : DeviceKind::Phone,
              .delay = delay * Clock::step,
              .date = "2026-12-24 12:00"}),
        account(seed % 3 ? "recruit" : "veteran"),
        seed(seed) {
    // Beginners have their own channels, and can't found clans.
    game.servers.Change("recruit", [&](servers::Account& recruit) { recruit.user.rank = seed % 3 == 1 ? 0 : 20; });
    game.EnterLobby(account);
  }

  void Play(int steps) {
    for (int step = 0; step < steps && !testing::Test::HasFailure(); ++step) {
      Act();
      if (Application::IsQuitting()) return Fail("the game quits");
      if (!InLobby()) ReturnToLobby();
      else if (IsOneIn(3)) Check();
      if (step % 50 == 49) GoHome();
    }
  }

 private:
  static bool InLobby() {
    return UIManager::GetUI(ScreenOf<Lobby_MainUI>(), false) && !LoadSceneManager::instance->isChanging;
  }
  static bool IsWaiting() { return LoadSceneManager::instance->isChanging || UIManager::IsOpen<Popup_LoadingUI>(); }
  bool IsOneIn(int count) { return random() % uint64_t(count) == 0; }

  void Act() {
    Console::Run("log");  // a report prints only the last step's log
    if (IsOneIn(40)) ChangeFault();
    if (IsOneIn(100)) SwitchAway();
    if (IsOneIn(60)) ReceiveLetter();
    if (fault.empty()) neighbours.Follow();
    if (IsOneIn(4)) Note("! " + neighbours.Act());
    else PressSomething();
    Pass(1 + int(random() % (IsOneIn(4) ? 200 : 12)));
  }
  // Afterwards only delayed messages are on their way between client and servers, so that a seed always gives the same
  // game.
  void Pass(int frames) {
    game.Do("wait " + std::to_string(frames));
    Clock::WaitUntilIdle();
  }
  void SwitchAway() {
    const uint64_t frames = random() % (IsOneIn(3) ? 20000 : 600);
    Note(fmt::format("! leaves the game for {} frames", frames));
    game.Do(fmt::format("leave\nwait {}\nreturn", frames));
  }
  void ReceiveLetter() {
    static const char* const gifts[] = {"700 SP",         "Moray (7 Days)", "Mystery Crate x2",
                                        "Event Coin x10", "500 CASH",       "Extra Weapon Sets (1 Day)",
                                        "Name Change",    "Name Color"};
    const std::string gift = OneOf(gifts, random);
    Note("! a letter arrives: " + gift);
    game.servers.Post(account, gift);
    uint8_t letters = 0;
    game.servers.Change(account, [&](const servers::Account& owner) { letters = uint8_t(owner.mail.letters.size()); });
    game.servers.Tell(account, PlatformMailCheckAck{letters});
  }

  // ---- faults of the servers

  void ChangeFault() {
    static const char* const faults[] = {"game:slow",         "game:dead",        "game:silent",     "game:cut",
                                         "game:full",         "game:refuse",      "session:cut",     "session:refuse",
                                         "createroom:silent", "enterroom:silent", "leaveroom:silent"};
    EndFault();
    if (IsOneIn(3)) return;
    fault = OneOf(faults, random);
    Note("! " + fault);
    game.servers.Break(fault);
    if (fault.ends_with("silent")) mayDiffer = true;
  }
  void EndFault() {
    if (fault.empty()) return;
    if (fault.ends_with("slow")) Pass(200);  // otherwise later messages would overtake the delayed ones
    game.EndFault(fault);
    Note("! " + fault + " ends");
    Pass(200);  // until delayed messages have arrived
    NewComplaint();
    fault.clear();
  }

  // ---- pressing

  struct Choice {
    std::string path, kind;
    bool isText = false;
  };
  static std::string KindOf(const Object& element) {
    std::string kind = element.name;
    for (const Object* above = &element; above; above = above->Parent())
      if (above->Get<UIBase>()) return above->name + "/" + kind;
    return kind;
  }
  static std::vector<Choice> Choices() {
    std::vector<Choice> all;
    for (const ShownElement& shown : ListShown()) {
      if (shown.type == "Label" || shown.path == "quit") continue;
      const Ref<Object> element = FindShown(shown.path).element;
      if (element && WhyNotPressed(*element).empty())
        all.push_back({shown.path, KindOf(*element), bool(element->Get<InputField>())});
    }
    return all;
  }
  // Prefers what was rarely pressed before.
  const Choice& Choose(const std::vector<Choice>& all) {
    std::map<std::string, int> count;
    for (const Choice& one : all) ++count[one.kind];
    std::vector<double> weights;
    for (const Choice& one : all) weights.push_back(1 / std::pow(1 + pressed[one.kind], 2) / count[one.kind]);
    const Choice& chosen = all[std::discrete_distribution<size_t>(weights.begin(), weights.end())(random)];
    ++pressed[chosen.kind];
    return chosen;
  }
  std::string TextFor(const Choice& field) {
    static const char* const texts[] = {"ann",    "bob",   "Recruit", "Veteran", "Clan of ann",
                                        "secret", "hello", "x",       "12",      "a text that is too long for most"};
    if (field.kind.ends_with("VNH_ID")) return account;
    if (field.kind.ends_with("VNH_PASSWARD")) return "play";
    return IsOneIn(4) ? "Name" + std::to_string(random() % 1000) : OneOf(texts, random);
  }
  void PressSomething() {
    const std::vector<Choice> all = Choices();
    if (IsAskedToQuit()) return StayInGame();
    if (all.empty() || IsOneIn(18)) return Do("key back");
    const Choice& chosen = Choose(all);
    Do(chosen.isText ? "type " + chosen.path + " " + TextFor(chosen) : "press " + chosen.path);
  }
  void Do(const std::string& command) {
    Note(command);
    if (const std::string answer = Console::Run(command); answer != "ok") done.back() += " -> " + answer;
  }
  bool IsAskedToQuit() { return game.Message() == TLanguageManager::GetText(Texts::wantToQuit); }
  void StayInGame() {
    Note("stays in the game");
    UIManager::GetUI<TextUI>(false)->Onclick_Cancel();
  }

  // ---- ways back

  // The back key leads home from everywhere.
  void GoHome() {
    if (Tutorial::IsTutorial()) return;  // only its own button leads out of it
    EndFault();
    Note("goes home");
    constexpr double longestWay = 120;
    for (const double end = Time::now + longestWay; Time::now < end;) {
      if (!InLobby() || SessionErrorChecker::IsReported()) return;
      if (IsAskedToQuit()) {
        StayInGame();
        Pass(10);
        if (UIManager::GetOpen<LobbyTopUI>()->IsIdle()) return;  // otherwise something has just arrived
      }
      Console::Run("key back");
      Pass(40);
    }
    Fail("the back key doesn't lead home");
  }
  // From the title or a match.
  void ReturnToLobby() {
    Note("has left the lobby");
    EndFault();
    for (int tries = 0; tries < 100 && !InLobby(); ++tries) {
      if (IsWaiting()) Pass(60);
      else if (LoadSceneManager::instance->currentScene == eSceneType::Title) SignInAgain();
      else LeaveMatch();
      Pass(60);
    }
    if (!InLobby()) Fail("the player can't return to the lobby");
  }
  void SignInAgain() {
    if (Console::Run("press platform_login_start_button") == "ok") return;
    if (UIManager::IsOpen(ScreenName{"Popup_Create_Nickname"}) && IsOneIn(4)) return ChooseNickname();
    if (Console::Run("expect varnID_Login_button 0") != "ok") return PressSomething();
    Note("signs in");
    mayDiffer = false;
    game.SignIn(account);
  }
  void ChooseNickname() {  // after deleting the account
    Do("type inputfield Name" + std::to_string(random() % 1000));
    Do("press check");
    Pass(30);
    Do("press ConfitmButton");
  }
  void LeaveMatch() {
    if (!game.Message().empty()) return game.CloseMessage();
    const auto [room, server] = game.servers.WhereIs(account);
    const auto match = game.servers.FindRoom(room, server);
    if (match && match->status == Room_Info::Playing) {
      if (IsSolo(match->state.room_type) || IsOneIn(3)) LeaveByMenu();
      else game.servers.EndMatch(room, server);
    }
    if (Console::Run("press ResultUI/exit") != "ok") Pass(300);
  }
  void LeaveByMenu() {
    const bool hasButton = Console::Run("press options") == "ok";  // on phones
    Pass(10);
    Console::Run(hasButton ? "press leave" : "key back");
    Pass(10);
    Do("press exit");
  }

  // ---- what must be true

  void Check() {
    constexpr double longestWait = 70;  // two timeouts in a row, each 30 s after the channel list was open
    if (const std::string complaint = NewComplaint(); !complaint.empty() && !mayDiffer) return Fail(complaint);
    Pass(delay);  // until pending replies have arrived
    std::string problems;
    for (const double end = Time::now + longestWait; Time::now < end; Pass(1)) {
      if (!InLobby() || SessionErrorChecker::IsReported()) return;
      problems = IsWaiting() ? "still waiting" : Problems();
      if (problems.empty()) break;
    }
    if (problems.empty()) problems = OutdatedTexts();
    if (!problems.empty()) Fail(problems);
  }
  std::string NewComplaint() {
    const std::vector<std::string> all = game.servers.Complaints();
    for (size_t i = std::exchange(complaintCount, all.size()); i < all.size(); ++i)
      if (fault.empty() && all[i].find(account) != std::string::npos) return "the servers complain: " + all[i];
    return "";
  }
  std::string Problems() {
    if (!Faults::All().empty()) return "fault: " + Faults::All().front();
    if (!fault.empty()) return "";
    if (mayDiffer) return ScreenProblems() + RoomDifference(game.servers, account);
    neighbours.Follow();
    return ScreenProblems() + Differences(game.servers, account, neighbours.names);
  }

  static std::string OpenScreens() {
    std::string all;
    for (const auto& screen : UIManager::uiList)
      if (screen && screen->object().IsActive()) all += " " + screen->object().name;
    return all;
  }
  void Note(std::string what) { done.push_back(std::move(what)); }
  void Fail(const std::string& why) {
    constexpr size_t shown = 30;
    std::string steps;
    for (size_t i = done.size() > shown ? done.size() - shown : 0; i < done.size(); ++i) steps += "\n  " + done[i];
    ADD_FAILURE() << "RANDOM_SEED=" << seed << " as " << account << ": " << why << "\nafter" << steps << "\nopen"
                  << OpenScreens() << "\nmessage: " << game.Message() << "\nlog of the last step:\n"
                  << Console::Run("log");
  }

  std::mt19937_64 random;
  const int delay;  // frames until messages from the servers arrive; with some seeds, as long as on a real network
  OnlineGame game;
  const std::string account;
  const uint64_t seed;
  Neighbours neighbours{game.servers, random};
  std::string fault;
  size_t complaintCount = 0;
  bool mayDiffer = false;  // messages were lost since the player signed in
  std::map<std::string, int> pressed;
  std::vector<std::string> done;
};

}  // namespace

class RandomLobby : public testing::TestWithParam<uint64_t> {};
TEST_P(RandomLobby, AgreesWithTheServers) {
  Random::Seed(GetParam());
  RandomEngine().seed(uint32_t(GetParam()));
  RandomPlayer(GetParam()).Play(300);
}

static std::vector<uint64_t> Seeds() {
  if (const char* seed = std::getenv("RANDOM_SEED")) return {std::strtoull(seed, nullptr, 10)};
  return {1, 2, 3};
}
INSTANTIATE_TEST_SUITE_P(Seeds, RandomLobby, testing::ValuesIn(Seeds()));
