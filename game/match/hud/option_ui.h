#pragma once
#include "game/engine.h"

// What the player can choose during a match, and the way out of it.
struct OptionUI : Component {
  Ref<Object> module, exitPopup, hideAutoFire;

  static inline Event<> leaves;  // the player has enough of the match

  void SetModuleOnOff(bool isOpen);
  void SetBlockRotate(bool isOpen);  // the view stays where it is
  void OnClick_OpenPopUp();          // leave the match?
  void OnClick_ClosePopUp();
  void OnClick_Options();  // instead
  void OnClick_Exit();

  void Created() override;
  void Frame() override;

 private:
  void BackKey();
};
