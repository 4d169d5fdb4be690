#include "game/lobby/step_back.h"

#include "game/lobby/lobby_top_ui.h"
#include "game/ui/ui_manager.h"

void StepBack(UIBase& screen) {
  if (auto bar = UIManager::GetOpen<LobbyTopUI>()) bar->OnClick_Back();
  else screen.OnClose();
}
