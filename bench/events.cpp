#include "game/lobby/events/battle_pass_ui.h"
#include "game/lobby/events/event_page_ui.h"
#include "game/lobby/mail/lobby_mail_ui.h"
#include "lobby.h"

// Two hundred mails, a month of rewards, and all levels of the battle pass.
namespace {
template <class F>
void MeasureOpening(benchmark::State& state, F open) {
  FrameMeasurement frame{state};
  for (auto _ : state) {
    state.PauseTiming();
    BeginLobby(10);
    state.ResumeTiming();
    frame(open);
    for (int i = 0; i < 5; ++i) frame([] {});
  }
}
void OpenMail() {
  std::vector<XQ_MAILBOX> mails;
  for (int i = 0; i < 200; ++i)
    mails.push_back({.seq = i, .title = "201", .item_id = 600001 + i % 28, .end_date = "2099-01-01"});
  UIManager::GetUI<LobbyMailUI>(true)->Mail_Info_Ack(mails);
  UIManager::OpenUI<LobbyMailUI>();
}
void OpenMailScreen(benchmark::State& state) { MeasureOpening(state, OpenMail); }
void ScrollMail(benchmark::State& state) {
  BeginLobby(10);
  OpenMail();
  ScrollView& list = *UIManager::GetOpen<LobbyMailUI>()->itemViewTr->GetInAncestors<ScrollView>();
  FrameMeasurement frame{state};
  int i = 0;
  for (auto _ : state) frame([&] { list.SetNormalizedPosition({0, std::abs(float(i++ % 400) / 200 - 1)}); });
}
void OpenEvents(benchmark::State& state) {
  MeasureOpening(state, [] {
    AttendanceInfoAck month{10, false, 28, {}};
    for (int day = 1; day <= 28; ++day) month.rewards.push_back({day, 0, 600000 + day});
    UIManager::GetUI<Lobby_EventPageUI>(true)->Get_Attendance_Info(month);
    UIManager::OpenUI<Lobby_EventPageUI>();
  });
}
void OpenBattlePass(benchmark::State& state) {
  MeasureOpening(state, [] { UIManager::OpenUI<Lobby_BattlePass>(); });
}
}  // namespace
BENCHMARK(OpenMailScreen)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK(ScrollMail)->Unit(benchmark::kMillisecond)->Iterations(1000);
BENCHMARK(OpenEvents)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK(OpenBattlePass)->Unit(benchmark::kMillisecond)->Iterations(5);
