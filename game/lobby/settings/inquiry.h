#pragma once
#include "engine/ui/widgets.h"
#include "game/ground/ui/ui_base.h"

// A letter to the support team: of a fault, or for money back.
struct Popup_Inquire : UIBase {
  Ref<Object> Obj_BugReport, Obj_Refund, Obj_List, Obj_Info, Btn_Info;
  Ref<Toggle> Bt_BugReport, Bt_Refund;
  std::array<Ref<InputField>, 5> RefreshText;  // the problem; reason, date, amount and order of a refund
  Ref<Object> aboutAnswers;
  Ref<Label> written;  // all of a problem that is longer than its line, in place of the above

  static inline bool isUnsent = false;  // the last letter: its words are still there when the player tries again

  void OnOpen() override;
  void OnClick_Btn(bool on);
  void OnClick_Info(bool OnOff);
  void OnClick_Send();
  void InputFieldCheck(Ref<Object> field);

 private:
  void ShowWritten();
};
