#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/ui_base.h"

// A message to the support team: a bug report or a refund request.
struct Popup_Inquire : UIBase {
  Ref<Object> Obj_BugReport, Obj_Refund, Obj_List, Obj_Info, Btn_Info;
  Ref<Toggle> Bt_BugReport, Bt_Refund;
  std::array<Ref<InputField>, 5> RefreshText;  // the problem; reason, date, amount and order of a refund
  Ref<Object> aboutAnswers;
  Ref<Label> written;  // shows a problem that is too long for its input field

  static inline bool isUnsent = false;  // the servers haven't confirmed the last message, so its text is kept

  void OnOpen() override;
  void OnClick_Btn(bool on);
  void OnClick_Info(bool OnOff);
  void OnClick_Send();
  void InputFieldCheck(Ref<Object> field);

 private:
  void ShowWritten();
};
