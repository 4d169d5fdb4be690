#pragma once
#include "game/engine.h"

// The options during a match, and the way out of it.
struct OptionUI : Component {
  Ref<Object> module, exitPopup, hideAutoFire;

  static inline Event<> leaveRequested;  // the player has chosen to leave the match

  bool IsOpen() const { return module->IsActive() || exitPopup->IsActive(); }
  void SetModuleOnOff(bool isOpen);
  void SetBlockRotate(bool isOpen);  // stops the player from turning the view; stays on while any panel is open
  void OnClick_OpenPopUp();          // asks whether to leave the match
  void OnClick_ClosePopUp();
  void OnClick_Options();  // opens the options instead
  void OnClick_Exit();

  void Created() override;
  void Frame() override;

 private:
  void BackKey();
};
