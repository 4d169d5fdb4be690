#include "game/match/hud/option_ui.h"

#include "engine/input/keys.h"
#include "game/ground/data/game_optione.h"
#include "game/ground/data/tutorial.h"
#include "game/ground/data/user_info.h"
#include "game/ground/platform/analytics.h"
#include "game/ground/scenes/util.h"
#include "game/ground/ui/ui_manager.h"
#include "game/match/bodies/player_camera.h"
#include "game/match/controls/input_manager.h"
#include "game/match/hud/in_game_ui.h"
#include "game/match/weapons/auto_fire.h"
#include "game/match/weapons/sniper.h"

struct ButtonSettingUI;
struct ResultUI;

COMPONENT(OptionUI, Component, module, exitPopup, hideAutoFire, CameraSensitivity, SnipertSensitivity, GyroSensitivity,
          SniperGyroSensitivity, AutoFireTabs, GyroscopeTabs, SniperModeTabs, MeleeModeTabs, SittingModeTabs,
          WalkingModeTabs, ScopeModeTabs, FixedJoystickTabs, SetModuleOnOff, OnClick_AutoFire, OnClick_JoystickMode,
          OnClick_SniperMode, OnClick_MeleeMode, OnClick_SittingMode, OnClick_WalkingMode, OnClick_GyroscopeMode,
          OnClick_ScopeMode, OnClick_OpenPopUp, OnClick_ClosePopUp, OnClick_Options, OnClick_Exit)

// A choice that a damaged file has kept marks nothing.
static void Mark(const OptionUI::Objects& tabs, int index) {
  for (size_t i = 0; i < tabs.size(); ++i) Show(tabs[i], int(i) == index);
}
static int Choose(Choice& kept, const OptionUI::Objects& tabs, int index) {
  kept = index;
  Mark(tabs, index);
  return index >= 0 && index < int(tabs.size()) ? index : 0;
}

void OptionUI::Created() {
  Show(hideAutoFire);
  Hide(exitPopup);
  SetModuleOnOff(false);
  CameraSensitivity->valueChangDo = [this](float value) { SetCameraSensitivity(value); };
  SnipertSensitivity->valueChangDo = [this](float value) { SetSniperSensitivity(value); };
  GyroSensitivity->valueChangDo = [this](float value) { SetGyroSensitivity(value); };
  SniperGyroSensitivity->valueChangDo = [this](float value) { SetSniperGyroSenstivity(value); };
  ShowStored();
  if (!UserInfo::Room().autoFire) Hide(hideAutoFire);
}
void OptionUI::ShowStored() {
  using Kept = Game_Optione;
  CameraSensitivity->Setslider(Kept::CameraSensitivifyValue);
  SnipertSensitivity->Setslider(Kept::SniperScopeSensitivityValue);
  GyroSensitivity->Setslider(Kept::GyroscopeScopeSensitivityValue);
  SniperGyroSensitivity->Setslider(Kept::SniperGyroscopeScopeSensitivityValue);
  OnClick_AutoFire(Kept::AutoFireValue);
  OnClick_JoystickMode(Kept::JoystickModeValue);
  OnClick_SniperMode(Kept::SniperModeValue);
  OnClick_MeleeMode(Kept::MeleeModeValue);
  OnClick_SittingMode(Kept::SittingValue);
  OnClick_WalkingMode(Kept::SlowWalkingValue);
  OnClick_ScopeMode(Kept::SniperScopeModeValue);
  OnClick_GyroscopeMode(Kept::GyroscopeValue);
}

// ---- choices

void OptionUI::OnClick_AutoFire(int index) {
  Choose(Game_Optione::AutoFireValue, AutoFireTabs, index);
  const bool isOn = index == 1;
  if (!std::exchange(isFirst, false) && InGameUI::instance) InGameUI::instance->aimUI->IsAutoFire = isOn;
  if (const Ref<Character>& me = Character::MyPlayer; me && me->_AutoFire)
    me->_AutoFire->isOn = isOn && UserInfo::Room().autoFire;
}
void OptionUI::OnClick_JoystickMode(int index) {
  InputModes::JoystickMode = Choose(Game_Optione::JoystickModeValue, FixedJoystickTabs, index);
}
void OptionUI::OnClick_SniperMode(int index) {
  InputModes::SniperMode = Choose(Game_Optione::SniperModeValue, SniperModeTabs, index);
}
void OptionUI::OnClick_MeleeMode(int index) {
  InputModes::MeleeMode = Choose(Game_Optione::MeleeModeValue, MeleeModeTabs, index);
}
void OptionUI::OnClick_SittingMode(int index) {
  InputModes::SittingMode = Choose(Game_Optione::SittingValue, SittingModeTabs, index);
}
void OptionUI::OnClick_WalkingMode(int index) {
  InputModes::WalkingMode = Choose(Game_Optione::SlowWalkingValue, WalkingModeTabs, index);
}
void OptionUI::OnClick_GyroscopeMode(int index) {
  InputModes::GyroscopeMode = Choose(Game_Optione::GyroscopeValue, GyroscopeTabs, index);
}
void OptionUI::OnClick_ScopeMode(int index) { Choose(Game_Optione::SniperScopeModeValue, ScopeModeTabs, index); }

// ---- how fast the view turns. The slider's own value is kept: a scope asks for others.

void OptionUI::SetCameraSensitivity(float value) {
  Game_Optione::CameraSensitivifyValue = CameraSensitivity->slider->value;
  PlayerCamera::ScreenSpeed = LookSpeed(value);
}
void OptionUI::SetSniperSensitivity(float value) {
  Game_Optione::SniperScopeSensitivityValue = SnipertSensitivity->slider->value;
  PlayerCamera::ScreenSpeedZoom = value * 2.1f + .1f;
}
void OptionUI::SetGyroSensitivity(float value) {
  Game_Optione::GyroscopeScopeSensitivityValue = GyroSensitivity->slider->value;
  PlayerCamera::GyroSpeed = value * 2.5f + .5f;
}
void OptionUI::SetSniperGyroSenstivity(float value) {
  Game_Optione::SniperGyroscopeScopeSensitivityValue = SniperGyroSensitivity->slider->value;
  PlayerCamera::GyroScreenSpeedZoom = value * 2.5f + .5f;
}

// ---- opening, leaving

void OptionUI::SetModuleOnOff(bool isOpen) {
  SetBlockRotate(isOpen);
  Show(module, isOpen);
  if (isOpen) Analytics::LogEvent("g_open_setting", "g_open_otion", "true");
}
void OptionUI::SetBlockRotate(bool isOpen) {
  if (const Ref<Character>& me = Character::MyPlayer; me && me->_PlayerCamera) me->_PlayerCamera->BlockRotate = isOpen;
}

void OptionUI::Frame() {
  if (exitPopup->IsActive()) {  // one key may be both Escape and Cancel
    if (InputManager::GetKeyDown(KeyEvent::Confirm)) return OnClick_Exit();
    if (InputManager::GetKeyDown(KeyEvent::Cancel)) OnClick_ClosePopUp();
  } else if (InputManager::GetKeyDown(KeyEvent::Escape)) {
    if (module->IsActive()) SetModuleOnOff(false);
    else if (!InGameUI::instance->CloseWords()) OnClick_OpenPopUp();
  }
  if (Util::IsMobile() && Keys::Pressed(Key::Back) && !Tutorial::IsTutorial()) BackKey();
}
void OptionUI::BackKey() {
  if (UIManager::IsOpen<ResultUI>()) return;
  if (UIManager::IsOpen<ButtonSettingUI>()) return UIManager::CloseUI<ButtonSettingUI>();
  if (module->IsActive()) return SetModuleOnOff(false);
  if (InGameUI::instance->CloseWords()) return;
  Hide(InGameUI::instance->scoreUI);
  if (exitPopup->IsActive()) OnClick_ClosePopUp();
  else Show(exitPopup);
}
void OptionUI::OnClick_OpenPopUp() {
  if (UIManager::IsOpen<ResultUI>()) return;
  SetModuleOnOff(true);
  Hide(module);
  Show(exitPopup);
}
void OptionUI::OnClick_ClosePopUp() {
  const Ref<Character>& me = Character::MyPlayer;
  if (me && me->Inven)
    if (auto* scoped = dynamic_cast<Sniper*>(me->Inven->CurrentWeapon.get())) scoped->Zoom(false);
  Hide(exitPopup);
  SetModuleOnOff(false);
}
void OptionUI::OnClick_Options() {
  Hide(exitPopup);
  SetModuleOnOff(true);
}
void OptionUI::OnClick_Exit() {
  Analytics::LogEvent("g_stage_out", "g_stage_reason", "User Out");
  leaves();
}
