#include "engine/input/keys.h"
#include "game/common/data/tutorial.h"
#include "game/common/platform/phone_window.h"
#include "game/common/platform/quit.h"
#include "game/common/platform/web_view_manager.h"
#include "game/common/ui/button_sound.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/chat/chatting_system.h"
#include "game/lobby/common/lobby_top_ui.h"
#include "game/lobby/common/popups.h"
#include "game/lobby/common/screens.h"
#include "game/lobby/common/side_menu.h"

struct Lobby_MainUI;
struct StopWnd;

// The back key closes what the player opened last; on the home screen it asks whether to quit.
struct BackKey : Component {
  void Frame() override;
};
COMPONENT(BackKey, Component)

void BackKey::Frame() {
  if (!Keys::Pressed(Key::Back) || Tutorial::IsTutorial()) return;
  const bool isDrawing = UIManager::IsOpen<StopWnd>() && !UIManager::IsOpen<TextUI>();
  if (Popup_LoadingUI::IsOnTop() || isDrawing || PhoneWindow::IsOpen()) return;
  PlayButtonSound();
  if (DropDown::CloseOpen() || TextUI::AnswerBackKey()) return;
  if (UIBase* popup = TopPopup()) return popup->OnClose();
  if (WebViewManager::AnswerBackKey()) return;  // popups over a page were opened later
  LobbyTopUI& bar = *object().Get<LobbyTopUI>();
  if (bar.sideMenu->IsOpen()) return bar.sideMenu->Open(false);
  if (bar.chattingObj->chattingWindow->IsActive()) return bar.chattingObj->OnClick_ChattingWindow(false);
  const Ref<UIBase> shown = UIManager::GetUI(ScreenHistory::Current(), false);
  if (shown && shown->object().IsActive() && shown->CloseInner()) return;
  if (UIManager::nowUI != std::vector{ScreenOf<Lobby_MainUI>()}) return bar.OnClick_Back();
  AskToQuit();
}
