#include "game/lobby/settings/inquiry.h"

#include "game/ground/data/user_info.h"
#include "game/ground/network/ask.h"
#include "game/ground/platform/java_plugin.h"
#include "game/lobby/common/bar.h"
#include "game/lobby/settings/texts.h"
#include "messages/account.h"

COMPONENT(Popup_Inquire, UIBase, Obj_BugReport, Obj_Refund, Obj_List, Obj_Info, Btn_Info, Bt_BugReport, Bt_Refund,
          RefreshText, aboutAnswers, written, OnClick_Btn, OnClick_Info, OnClick_Send, InputFieldCheck)

enum Field { Problem, Reason, Date, Amount, Order };

void Popup_Inquire::OnOpen() {
  if (!std::exchange(isUnsent, false))
    for (auto& field : RefreshText) field->SetQuietly("");
  OnClick_Info(false);
  Bt_BugReport->Set(true);
  ShowWritten();
}
void Popup_Inquire::ShowWritten() {
  constexpr size_t ofALine = 76;
  const std::string& problem = RefreshText[Problem]->text;
  const bool isLong = problem.size() > ofALine;
  written->SetText(isLong ? problem : "");
  Show(aboutAnswers, !isLong);
}
void Popup_Inquire::OnClick_Btn(bool) {
  Show(Obj_BugReport, Bt_BugReport->isOn);
  Show(Obj_Refund, Bt_Refund->isOn);
  OnClick_Info(false);
}
void Popup_Inquire::OnClick_Info(bool OnOff) {
  Show(Obj_Info, OnOff);
  Show(Obj_List, !OnOff);
  Show(Btn_Info, !OnOff);
}

// Removes characters that the support team's system can't handle.
static std::string CleanInput(std::string text) {
  std::erase_if(text, [](char c) {
    const bool isBlank = c == ' ' || (c >= '\t' && c <= '\r');
    return !isBlank && (c < '!' || c > 'z' || c == '"' || c == '`');
  });
  return text;
}
void Popup_Inquire::InputFieldCheck(Ref<Object> field) {
  InputField& input = *field->Get<InputField>();
  if (const std::string clean = CleanInput(input.text); clean != std::string(input.text)) input.SetQuietly(clean);
  ShowWritten();
}

static Routine SendLetter(PlatformInquiryReq letter) {
  const auto reply = co_await Ask<PlatformInquiryAck>(letter);
  Popup_Inquire::isUnsent = !reply || reply->result != PlatformInquiryAck::Received;
  if (reply) OpenTextUI(Texts::support, Popup_Inquire::isUnsent ? Texts::letterNotSent : Texts::letterSent);
}
void Popup_Inquire::OnClick_Send() {
  constexpr size_t lettersOfDate = 8;
  const auto text = [&](Field field) { return std::string(RefreshText[field]->text); };
  const std::string model = JavaPlugin::GetModelName();
  PlatformInquiryReq letter{.device = model.empty() ? "Editor" : model, .nCode = UserInfo::User().nCode};
  if (Bt_BugReport->isOn) {
    letter.reason = text(Problem);
    if (letter.reason.empty() || letter.reason == " ") return OpenTextUI(Texts::support, Texts::describeProblem);
  } else {
    letter.type = PlatformInquiryReq::Refund;
    letter.reason = text(Reason);
    letter.date = text(Date);
    letter.amount = text(Amount);
    letter.order = text(Order);
    if (letter.date.size() < lettersOfDate) return OpenTextUI(Texts::support, Texts::enterDate);
    if (letter.amount.empty()) return OpenTextUI(Texts::support, Texts::enterAmount);
    if (letter.order.empty()) return OpenTextUI(Texts::support, Texts::enterOrder);
  }
  RunInLobby(SendLetter(letter));
  OnClose();
}
