#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/ui_base.h"

// Chooses a nickname, for a new account or with the rename item. The server checks whether it is free; only a checked
// name can be confirmed.
struct Popup_Create_Nickname : UIBase {
  Ref<InputField> inputfield;
  Ref<Label> failed_text, Title;
  Ref<Object> Check_success, Check_failed, Check_not;
  Ref<Object> checkNext, confirmNext;  // highlight the button to press next
  Ref<Object> Yellowinfo, info, ConfitmButton, CancleButton, ExitButton;

  using Change = std::function<void(const std::string& to)>;
  void OnOpen(std::string proposed);  // for a new account
  void OnOpen(Change by);             // with the rename item
  void OnClick_NicknameCheck();
  void NicknameCheckAck(bool taken);
  void OnClick_Create();
  void CreateAck(bool saved, const std::string& nickname);
  void OnClick_Exit();  // quits the game, because a nickname is required
  void OnCloseButton();
  void Frame() override;

 private:
  void ShowMark(Object* mark);
  void Fail(std::string reason);
  void Fill(std::string proposed);
  Change change;  // null for a new account
  bool create_ready = false;
  std::string check_before_nickname;  // the last one checked; empty = none
};
