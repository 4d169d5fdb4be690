#include "game/lobby/settings/inquiry.h"

#include "game/common/data/user_info.h"
#include "game/common/network/handlers.h"
#include "game/common/platform/java_plugin.h"
#include "game/common/ui/message_boxes.h"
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
  constexpr size_t lineLength = 76;
  const std::string& problem = RefreshText[Problem]->text;
  const bool isLong = problem.size() > lineLength;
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

static void OnAnswer(const PlatformInquiryAck& reply) {  // also after a timeout, so that nobody sends the text again
  Popup_Inquire::isUnsent = reply.result != PlatformInquiryAck::Received;
  OpenTextUI(Texts::support, Popup_Inquire::isUnsent ? Texts::letterNotSent : Texts::letterSent);
}
void Popup_Inquire::OnClick_Send() {
  constexpr size_t minDateLength = 8;
  const auto text = [&](Field field) { return std::string(RefreshText[field]->text); };
  const std::string model = JavaPlugin::GetModelName();
  PlatformInquiryReq inquiry{.device = model.empty() ? "Editor" : model, .nCode = UserInfo::User().nCode};
  if (Bt_BugReport->isOn) {
    inquiry.reason = text(Problem);
    if (inquiry.reason.empty() || inquiry.reason == " ") return OpenTextUI(Texts::support, Texts::describeProblem);
  } else {
    inquiry.type = PlatformInquiryReq::Refund;
    inquiry.reason = text(Reason);
    inquiry.date = text(Date);
    inquiry.amount = text(Amount);
    inquiry.order = text(Order);
    if (inquiry.date.size() < minDateLength) return OpenTextUI(Texts::support, Texts::enterDate);
    if (inquiry.amount.empty()) return OpenTextUI(Texts::support, Texts::enterAmount);
    if (inquiry.order.empty()) return OpenTextUI(Texts::support, Texts::enterOrder);
  }
  isUnsent = true;  // until the servers have received it
  AskOnceInLobby<PlatformInquiryAck>(inquiry);
  OnClose();
}

const Handlers inquiryHandlers = {On<OnAnswer>()};
