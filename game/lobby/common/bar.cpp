#include "game/lobby/common/bar.h"

#include <fmt/ranges.h>

#include "game/common/network/ask.h"
#include "game/lobby/common/lobby_top_ui.h"

static LobbyTopUI& Bar() { return *UIManager::GetUI<LobbyTopUI>(true); }

void StepBack(UIBase& screen) {
  if (UIManager::IsOpen<LobbyTopUI>()) Bar().OnClick_Back();
  else screen.OnClose();
}
RoutineHandle RunInLobby(Routine routine) {
  if (UIManager::IsOpen<LobbyTopUI>()) return Bar().Run(std::move(routine));
  Bar().pending.push_back(std::move(routine));
  return {};
}
void RunOnceInLobby(const std::string& request, Routine routine) {
  static std::map<std::string, RoutineHandle> pending;
  std::erase_if(pending, [](const auto& one) { return !one.second; });
  if (const auto earlier = pending.find(request); earlier != pending.end())
    Bar().Run(InTime([reply = earlier->second] { return !reply; }));
  else pending[request] = RunInLobby(std::move(routine));
}
static Routine SendAndWait(Packet request, uint16_t replyId) {
  const Expected reply(replyId);
  SendPacket(request);
  co_await WaitPastTimeout([&] { return bool(reply); });
}
void AskOnceInLobby(const Packet& request, uint16_t reply) {
  RunOnceInLobby(fmt::format("{} {}", request.id, fmt::join(request.payload, " ")), SendAndWait(request, reply));
}
void ChooseScreen(const ScreenName& screen, const Packet& request) {
  Bar().Choose(screen);
  SendPacket(request);
}
bool IsAwaited(const ScreenName& type) { return Bar().IsAwaited(type); }
