#pragma once
#include "engine/ui/widgets.h"
#include "game/ground/ui/ui_base.h"

// Chooses a nickname: the first one of a new account, or another one by the item for it. The server says whether it is
// free; what has been checked may be confirmed.
struct Popup_Create_Nickname : UIBase {
  Ref<InputField> inputfield;
  Ref<Label> failed_text, Title;
  Ref<Object> Check_success, Check_failed, Check_not;
  Ref<Object> checkNext, confirmNext;  // the amber faces of two buttons
  Ref<Object> Yellowinfo, info, ConfitmButton, CancleButton, ExitButton;

  using Change = std::function<void(const std::string& to)>;
  void OnOpen(std::string proposed);  // the first one
  void OnOpen(Change by);             // another one
  void OnClick_NicknameCheck();
  void NicknameCheckAck(bool taken);
  void OnClick_Create();
  void CreateAck(bool saved, const std::string& nickname);
  void OnClick_Exit();  // out of the game, since nobody can be without a name
  void OnCloseButton();
  void Frame() override;

 private:
  void ShowMark(Object* mark);
  void Fail(std::string reason);
  void Fill(std::string proposed);
  Change change;  // none: it is the first one
  bool create_ready = false;
  std::string check_before_nickname;  // asked for last; empty: none yet
};
