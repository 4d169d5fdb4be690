#include "game/lobby/common/bar.h"

#include "game/common/network/ask.h"
#include "game/lobby/common/lobby_top_ui.h"
#include "game/lobby/common/screens.h"

struct Lobby_MainUI;

static LobbyTopUI& Bar() { return *UIManager::GetUI<LobbyTopUI>(true); }

void StepBack(UIBase& screen) {
  if (UIManager::IsOpen<LobbyTopUI>()) Bar().OnClick_Back();
  else screen.OnClose();
}
RoutineHandle RunInLobby(Routine routine) { return Bar().Run(std::move(routine)); }
bool IsAwaited(const ScreenName& type) { return Bar().IsAwaited(type); }
bool MayOpenList(uint16_t reply) {
  return Expected::IsAwaited(reply) || ScreenHistory::Current() == ScreenOf<Lobby_MainUI>();
}
