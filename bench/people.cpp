#include "game/lobby/chat/chatting_system.h"
#include "game/lobby/common/lobby_top_ui.h"
#include "game/lobby/friends/lobby_friends_ui.h"
#include "lobby.h"

// Two hundred friends, and a busy chat.
namespace {
LobbyFriendsUI& Friends() {
  BeginLobby(10);
  for (int i = 0; i < 200; ++i) {
    const std::string name = "Friend" + std::to_string(i);
    UserInfo::MutableUser().xq_friend[name] = {.nickname = name,
                                               .state = int16_t(i % 3),
                                               .server_id = 0,
                                               .channel_id = 1,
                                               .room_id = uint16_t(i % 9),
                                               .rank = i % 70,
                                               .emblem_id = i % 20,
                                               .title_id = i % 20,
                                               .friend_clanid = "High Tide"};
  }
  return *UIManager::GetUI<LobbyFriendsUI>(true);
}
void OpenFriends(benchmark::State& state) {
  FrameMeasurement frame{state};
  for (auto _ : state) {
    state.PauseTiming();
    Friends();
    state.ResumeTiming();
    frame([] { UIManager::OpenUI<LobbyFriendsUI>(); });
    for (int i = 0; i < 5; ++i) frame([] {});
  }
}
void ScrollFriends(benchmark::State& state) {
  LobbyFriendsUI& screen = Friends();
  UIManager::OpenUI<LobbyFriendsUI>();
  FrameMeasurement frame{state};
  int i = 0;
  for (auto _ : state)
    frame([&] {
      screen.XQUContent->UseScrollerView->SetNormalizedPosition({0, std::abs(float(i++ % 400) / 200 - 1)});
    });
}

std::string Line(int i) { return "This is line " + std::to_string(i) + " of a long talk about nothing at all"; }
ChattingSystem& Chat(bool open) {
  BeginLobby(10);
  ChattingSystem& chat = *UIManager::GetUI<LobbyTopUI>(true)->chattingObj;
  for (int i = 0; i < 200; ++i) ChattingManager::Instance().AddReceived(ChatTab::All, "Somchai", Line(i));
  if (open) chat.OnClick_ChattingWindow(true);
  return chat;
}
void OpenChat(benchmark::State& state) {  // with 200 lines
  FrameMeasurement frame{state};
  for (auto _ : state) {
    state.PauseTiming();
    ChattingSystem& chat = Chat(false);
    for (int i = 0; i < 10; ++i) World::Frame(1. / 60);
    state.ResumeTiming();
    frame([&] { chat.OnClick_ChattingWindow(true); });
    for (int i = 0; i < 5; ++i) frame([] {});
  }
}
// 0 = open, 1 = closed, both with a line every fourth frame; 2 = nobody writes.
void ReceiveMessages(benchmark::State& state) {
  Chat(state.range(0) == 0);
  FrameMeasurement frame{state};
  int i = 0;
  for (auto _ : state)
    frame([&] {
      if (state.range(0) < 2 && i++ % 4 == 0) ChattingManager::Instance().AddReceived(ChatTab::All, "Somchai", Line(i));
    });
}
}  // namespace
BENCHMARK(OpenFriends)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK(ScrollFriends)->Unit(benchmark::kMillisecond)->Iterations(2000);
BENCHMARK(OpenChat)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK(ReceiveMessages)->Arg(0)->Arg(1)->Arg(2)->Unit(benchmark::kMillisecond)->Iterations(1000);
