#include "game/lobby/people/nickname_popup.h"

#include "engine/input/keys.h"
#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/network/ask.h"
#include "game/common/platform/analytics.h"
#include "game/common/platform/quit.h"
#include "game/common/platform/varn_id_script.h"
#include "game/common/ui/button_sound.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/people/nickname_rules.h"
#include "game/lobby/people/texts.h"
#include "messages/sign_in.h"

struct InventoryUI;

COMPONENT(Popup_Create_Nickname, UIBase, inputfield, failed_text, Title, Check_success, Check_failed, Check_not,
          checkNext, confirmNext, Yellowinfo, info, ConfitmButton, CancleButton, ExitButton, OnClick_NicknameCheck,
          OnClick_Create, OnClick_Exit, OnCloseButton)

void Popup_Create_Nickname::OnOpen(std::string proposed) {
  change = nullptr;
  Fill(std::move(proposed));
}
void Popup_Create_Nickname::OnOpen(Change by) {
  change = std::move(by);
  Fill("");
}
void Popup_Create_Nickname::Fill(std::string proposed) {
  const bool isItem = bool(change);
  Title->SetText(GetText(isItem ? Texts::changeNickname : Texts::nickname, true));
  Show(Yellowinfo, isItem);
  Show(CancleButton, isItem);
  Show(ExitButton, !isItem);
  ConfitmButton->SetAnchoredPosition({isItem ? 150 : 0, 0});
  ConfitmButton->SetSize({isItem ? 284 : 944, 104});
  info->SetAnchoredPosition({0, isItem ? -127 : -69});
  inputfield->SetText(proposed);
  check_before_nickname.clear();
  create_ready = false;
  ShowMark(nullptr);
}

// ---- checking

void Popup_Create_Nickname::OnClick_NicknameCheck() {
  check_before_nickname = inputfield->text;
  Run(Ask<CheckOverlapNicknameAck>(CheckOverlapNicknameReq{inputfield->text}));
}
void Popup_Create_Nickname::NicknameCheckAck(bool taken) {
  const std::string wrong = CheckNickname(inputfield->text);
  if (!wrong.empty()) return Fail(GetText(Texts::nicknameBad) + " \n[" + wrong + "]");
  if (taken) return Fail(GetText(Texts::nicknameTaken));
  create_ready = true;
  ShowMark(Check_success);
}
void Popup_Create_Nickname::Fail(std::string reason) {
  create_ready = false;
  failed_text->SetText(reason);
  ShowMark(Check_failed);
}
void Popup_Create_Nickname::ShowMark(Object* mark) {
  for (Object* one : {Check_success.get(), Check_failed.get(), Check_not.get()}) Show(one, one == mark);
  Show(checkNext, mark != Check_success.get());
  Show(confirmNext, mark == Check_success.get());
}

// ---- choosing

void Popup_Create_Nickname::OnClick_Create() {
  const std::string& nickname = inputfield->text;
  if (check_before_nickname.empty() || nickname != check_before_nickname) return ShowMark(Check_not);
  if (!create_ready) return;
  if (change) return change(nickname);
  Analytics::LogEvent("g_create_nickname", {{"g_login_type", VarnIDScript::VNH_Analysics_return_Curent_LoginType()}});
  Run(Ask<SaveNicknameAck>(SaveNicknameReq{nickname}));
}
void Popup_Create_Nickname::CreateAck(bool saved, const std::string& nickname) {
  if (saved) UserInfo::MutableUser().nick = nickname;
  else OpenTextUI(Texts::nickname, Texts::nicknameNotSaved);
}

// ---- leaving

// For a new account, no other screen handles the back key, even while waiting for a free channel.
void Popup_Create_Nickname::Frame() {
  if (change || !Keys::Pressed(Key::Back)) return;
  PlayButtonSound();
  if (!TextUI::AnswerBackKey()) AskToQuit();
}
void Popup_Create_Nickname::OnClick_Exit() { AskToQuit(); }
void Popup_Create_Nickname::OnCloseButton() {
  if (UIManager::IsOpen<InventoryUI>()) Send(PlatformNicknameSendReq{UserInfo::User().nick});
  OnClose();
}
