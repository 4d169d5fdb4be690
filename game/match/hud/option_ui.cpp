/*
 * Opens and closes the options and the question whether to leave the match, and raises
 * leaveRequested once the player confirms. Frame() turns keys into the same calls that the buttons
 * make, but an open TextUI comes before everything else. SetModuleOnOff() also updates BlockRotate
 * of the player's camera, which depends on whether any panel still needs the mouse.
 */
#include "game/match/hud/option_ui.h"

#include "engine/input/keys.h"
#include "game/common/data/tutorial.h"
#include "game/common/data/user_info.h"
#include "game/common/platform/analytics.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/message_boxes.h"
#include "game/common/ui/option_binding.h"
#include "game/match/characters/player_camera.h"
#include "game/match/controls/input_manager.h"
#include "game/match/hud/in_game_ui.h"
#include "game/match/weapons/sniper.h"

struct ButtonSettingUI;
struct ResultUI;

COMPONENT(OptionUI, Component, module, exitPopup, hideAutoFire, SetModuleOnOff, OnClick_OpenPopUp, OnClick_ClosePopUp,
          OnClick_Options, OnClick_Exit)

void OptionUI::Created() {
  OptionBinding::Connect(object());
  OptionBinding::Show(object());
  Show(hideAutoFire, UserInfo::Room().autoFire);
  Hide(exitPopup);
  SetModuleOnOff(false);
}

// ---- opening, leaving

void OptionUI::SetModuleOnOff(bool isOpen) {
  Show(module, isOpen);
  SetBlockRotate(isOpen);
  if (isOpen) Analytics::LogEvent("g_open_setting", {{"g_open_otion", "true"}});
}
void OptionUI::SetBlockRotate(bool isOpen) {
  const bool needsMouse = isOpen || IsOpen() ||  // another panel may have closed
                          (InGameUI::instance && InGameUI::instance->NeedsMouse());
  if (const Ref<Character>& me = Character::MyPlayer; me && me->_PlayerCamera)
    me->_PlayerCamera->BlockRotate = needsMouse;
}

void OptionUI::Frame() {
  if (UIManager::IsOpen<TextUI>()) {  // covers the menu, which must not react to keys behind it
    if (Keys::Pressed(Key::Back)) TextUI::AnswerBackKey();
    return;
  }
  if (exitPopup->IsActive()) {  // one key may be both Escape and Cancel
    if (InputManager::GetKeyDown(KeyEvent::Confirm)) return OnClick_Exit();
    if (InputManager::GetKeyDown(KeyEvent::Cancel)) OnClick_ClosePopUp();
  } else if (InputManager::GetKeyDown(KeyEvent::Escape)) {
    // Escape first closes the options, then any other panels; only when there was nothing to close
    // does it ask about leaving.
    if (module->IsActive()) SetModuleOnOff(false);
    else if (!InGameUI::instance->ClosePanels()) OnClick_OpenPopUp();
  }
  if (Util::IsMobile() && Keys::Pressed(Key::Back) && !Tutorial::IsTutorial()) BackKey();
}
void OptionUI::BackKey() {
  // Each press handles just the first of these cases that applies, so the order decides what
  // closes first. While the results are shown, the key does nothing.
  if (UIManager::IsOpen<ResultUI>()) return;
  if (UIManager::IsOpen<ButtonSettingUI>()) return UIManager::CloseUI<ButtonSettingUI>();
  if (module->IsActive()) return SetModuleOnOff(false);
  if (InGameUI::instance->ClosePanels()) return;
  Hide(InGameUI::instance->scoreUI);
  if (exitPopup->IsActive()) OnClick_ClosePopUp();
  else Show(exitPopup);
}
void OptionUI::OnClick_OpenPopUp() {
  if (UIManager::IsOpen<ResultUI>()) return;
  // Called for the sake of BlockRotate; the options themselves give way to the popup at once.
  SetModuleOnOff(true);
  Hide(module);
  Show(exitPopup);
}
void OptionUI::OnClick_ClosePopUp() {
  const Ref<Character>& me = Character::MyPlayer;
  // The cast gives null for any other weapon, so only a Sniper has its zoom ended.
  if (me && me->Inven)
    if (auto* scoped = dynamic_cast<Sniper*>(me->Inven->CurrentWeapon.get())) scoped->Zoom(false);
  // Must be hidden before SetModuleOnOff(), which looks at IsOpen(): a popup still active would
  // keep the view blocked.
  Hide(exitPopup);
  SetModuleOnOff(false);
}
void OptionUI::OnClick_Options() {
  Hide(exitPopup);
  SetModuleOnOff(true);
}
void OptionUI::OnClick_Exit() { leaveRequested(); }
