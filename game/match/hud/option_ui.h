#pragma once
#include "engine/ui/widgets.h"
#include "game/ground/ui/option_widgets.h"

struct Choice;

// What the player can choose during a match, and the way out of it. Each choice is kept at once.
struct OptionUI : Component {
  using Objects = std::vector<Ref<Object>>;
  Ref<Object> module, exitPopup, hideAutoFire;
  Ref<OptionSliderBar> CameraSensitivity, SnipertSensitivity, GyroSensitivity, SniperGyroSensitivity;
  // What marks each possible choice as chosen.
  Objects AutoFireTabs, GyroscopeTabs, SniperModeTabs, MeleeModeTabs, SittingModeTabs, WalkingModeTabs, ScopeModeTabs,
      FixedJoystickTabs;

  static inline Event<> leaves;  // the player has enough of the match

  static float LookSpeed(float slider) { return slider * 42 + 1; }

  void SetModuleOnOff(bool isOpen);
  void SetBlockRotate(bool isOpen);  // the view stays where it is
  void OnClick_AutoFire(int index);
  void OnClick_JoystickMode(int index);
  void OnClick_SniperMode(int index);
  void OnClick_MeleeMode(int index);
  void OnClick_SittingMode(int index);
  void OnClick_WalkingMode(int index);
  void OnClick_GyroscopeMode(int index);
  void OnClick_ScopeMode(int index);
  void SetCameraSensitivity(float value);
  void SetSniperSensitivity(float value);
  void SetGyroSensitivity(float value);
  void SetSniperGyroSenstivity(float value);

  void OnClick_OpenPopUp();  // leave the match?
  void OnClick_ClosePopUp();
  void OnClick_Options();  // instead
  void OnClick_Exit();

  void Created() override;
  void Frame() override;

 private:
  void BackKey();
  void ShowStored();
  bool isFirst = true;  // until the kept choice of auto-fire has been applied
};
