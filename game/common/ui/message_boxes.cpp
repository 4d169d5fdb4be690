#include "game/common/ui/message_boxes.h"

#include "engine/input/devices.h"
#include "engine/text/formatting.h"

struct ChannelSelectUI;
struct ServerSelectUI;

COMPONENT(TextUI, UIBase, title, text, window, ButtonType, buttonsTwo, Onclick_OK, Onclick_Cancel)
COMPONENT(Popup_LoadingUI, UIBase, LoadingImage, textBG, info)
COMPONENT(Popup_ReadyTextUI, UIBase, Title, text, ButtonType, Onclick_OK, Onclick_Cancel)
COMPONENT(NoticeUI, UIBase, window, title, text)
COMPONENT(Popup_NoticeText, UIBase, background, noticeText)

// ---- the message box

bool TextUI::Fill(const Text& newTitle, const Text& newText, bool hasTwoButtons, ButtonCallback answer) {
  if (connectionLost) return false;  // its button is the only way back to the title
  DropDown::CloseOpen();             // its list would cover the message
  if (auto typing = InputField::Focused()) {
    interrupted = typing;
    typing->Focus(false);
  }
  title->SetText(UpperCase(newTitle.value));
  text->tags = newText.tags;
  text->SetText(newText.value);
  FitHeight(*window, *text);
  Show(ButtonType[0], !hasTwoButtons);
  Show(ButtonType[1], hasTwoButtons);
  callback = std::move(answer);
  connectionLost = false;
  ResetTextLanguage(object());
  return true;
}
void TextUI::OnOpen(Text newTitle, Text newText) { Fill(newTitle, newText, false, nullptr); }
void TextUI::OnOpen(Text newTitle, Text newText, ButtonCallback answer) {
  Fill(newTitle, newText, false, std::move(answer));
}
void TextUI::OnOpen(Text newTitle, Text newText, TextUIType type, ButtonCallback answer) {
  const bool network = type == TextUIType::Netwrok;
  if (Fill(newTitle, newText, false, network ? std::move(answer) : nullptr)) connectionLost = network;
}
void TextUI::OnOpen(Text newTitle, Text newText, Text yes, Text no, ButtonCallback answer) {
  if (!Fill(newTitle, newText, true, std::move(answer))) return;
  buttonsTwo[0]->SetText(UpperCase(yes.value));
  buttonsTwo[1]->SetText(UpperCase(no.value));
}
void TextUI::OnClose() {
  connectionLost = false;
  callback = nullptr;
  UIBase::OnClose();
  const Ref<InputField> typing = std::exchange(interrupted, nullptr);
  if (typing && Devices::Kind() == DeviceKind::Desktop) typing->Focus(true);
}
void TextUI::Answer(bool ok) {
  auto answer = std::exchange(callback, nullptr);
  OnClose();
  if (answer) answer(ok);
}
bool TextUI::AnswerBackKey() {
  if (!UIManager::IsOpen<TextUI>()) return false;
  auto box = UIManager::GetUI<TextUI>(false);
  box->Answer(box->ButtonType[0]->IsActive());
  return true;
}

// ---- messages that wait for the player

static RoutineOf<bool> AskPlayer(std::function<void(ButtonCallback)> question) {
  const auto answer = std::make_shared<std::optional<bool>>();
  question([answer](bool yes) { *answer = yes; });
  co_await Until([&] { return *answer || answer.use_count() == 1; });  // answered, or the box has dropped the callback
  co_return answer->value_or(false);
}
RoutineOf<bool> ShowUntilRead(Text title, Text text) {
  return AskPlayer([=](ButtonCallback answer) { OpenTextUI(title, text, std::move(answer)); });
}
RoutineOf<bool> Confirm(Text title, Text text, Text yes, Text no) {
  return AskPlayer([=](ButtonCallback answer) { OpenTextUI(title, text, yes, no, std::move(answer)); });
}
RoutineOf<bool> Popup_ReadyTextUI::Confirm(std::string title, std::string text) {
  return AskPlayer([=](ButtonCallback answer) {
    auto box = UIManager::ShowUI<Popup_ReadyTextUI>(title, text, false);
    box->callback = std::move(answer);
  });
}

// ---- the spinner

void Popup_LoadingUI::OnOpen(LoadingType newType) {
  opened = true;
  type = newType;
  Appear();
  if (type == LoadingType::Loading && object().IsActive()) timeOut = Run(TimeOut());
}
void Popup_LoadingUI::OnClose() {
  opened = false;
  timeOut.Stop();
  if (!spinnerCount) Disappear();
}
void Popup_LoadingUI::Appear() {
  ToFront();
  Hide(textBG);
  const float height = type == LoadingType::Login ? -300 : -150;
  LoadingImage->SetLocalPosition({0, height, 0});
  textBG->SetLocalPosition({0, height - 110, 0});
  info->SetText("");
  if (UIManager::IsOpen<ServerSelectUI>() || UIManager::IsOpen<ChannelSelectUI>()) delaytime = 30;
  timeOut.Stop();
  rotation.Stop();
  rotation = Run(Rotate());
  ResetTextLanguage(object());
  if (UIManager::IsOpen<TextUI>()) Disappear();  // never on top of a message
}
void Popup_LoadingUI::Disappear() {
  opened = false;
  timeOut.Stop();
  rotation.Stop();
  info->SetText("");
  UIBase::OnClose();
}
bool Popup_LoadingUI::IsOnTop() { return UIManager::IsOpen<Popup_LoadingUI>() && !UIManager::IsOpen<TextUI>(); }
void Popup_LoadingUI::SetText(int id) {
  Show(textBG);
  info->SetText(GetText(id));
}
Routine Popup_LoadingUI::TimeOut() {
  co_await Seconds(delaytime);
  OpenTextUI(Texts::notice, Texts::noAnswer);
  OnClose();
}
Routine Popup_LoadingUI::Rotate() {
  for (float angle = 0;; angle = angle > 360 ? 0 : angle + 150 * float(Time::frame)) {
    LoadingImage->SetLocalAngles({0, 180, angle});
    co_await NextFrame();
  }
}

Spinner::Spinner() : popup(UIManager::GetUI<Popup_LoadingUI>(true)) {
  ++popup->spinnerCount;
  if (!popup->object().IsActive()) popup->Appear();
}
Spinner::~Spinner() {
  if (popup && !--popup->spinnerCount && !popup->opened) popup->Disappear();
}
double Spinner::Timeout() const { return popup->delaytime; }

void OpenLoadingUI(LoadingType type) { UIManager::ShowUI<Popup_LoadingUI>(type); }
void CloseLoading() { UIManager::CloseUI<Popup_LoadingUI>(); }
void RaiseSpinner() {
  if (auto spinner = UIManager::GetOpen<Popup_LoadingUI>()) spinner->ToFront();
}

// ---- other boxes

void Popup_ReadyTextUI::OnOpen(std::string newTitle, std::string newText, bool oneButton) {
  Title->SetText(newTitle);
  text->SetText(newText);
  Show(ButtonType[0], oneButton);
  Show(ButtonType[1], !oneButton);
}
void Popup_ReadyTextUI::OnClose() {
  callback = nullptr;
  UIBase::OnClose();
}
void Popup_ReadyTextUI::Answer(bool ok) {
  auto answer = std::exchange(callback, nullptr);
  OnClose();
  if (answer) answer(ok);
}
void Popup_ReadyTextUI::Onclick_OK() { Answer(true); }
void Popup_ReadyTextUI::Onclick_Cancel() { Answer(false); }

void NoticeUI::OnOpen(Text newTitle, Text newText) {
  title->SetText(UpperCase(newTitle.value));
  text->SetText(newText.value);
  Run(Appear());
}
Routine NoticeUI::Appear() {
  Hide(window);
  co_await Seconds(.5);  // not shown if it is closed again by then
  window->SetActive(true);
}
void OpenNoticeUI(Text title, Text text) { UIManager::ShowUI<NoticeUI>(std::move(title), std::move(text)); }

void Popup_NoticeText::OnOpen(const std::string& text, Object& in, float above, float seconds, glm::vec2 size) {
  object().SetParent(&in, Object::Keep::World);  // a screen's scale depends on the device
  object().SetLocalPosition({0, above, 0});
  background->SetSize(size);
  noticeText->SetText(text);
  remaining = seconds;
}
void Popup_NoticeText::Frame() {
  object().SetLast();  // above popups that have opened since
  if ((remaining -= float(Time::frame)) <= 0) OnClose();
}
