#include "game/start/launch/title_screens.h"

#include <algorithm>

#include "engine/app/browser.h"
#include "engine/app/preferences.h"
#include "engine/app/settings.h"
#include "engine/core/screen.h"
#include "engine/input/keys.h"
#include "game/common/data/language.h"
#include "game/common/data/texts.h"
#include "game/common/platform/account_service.h"
#include "game/common/platform/quit.h"
#include "game/common/ui/button_sound.h"
#include "game/common/ui/message_boxes.h"
#include "game/start/launch/core.h"
#include "game/start/launch/texts.h"

struct DownloadUI;
struct LoadingUI;

static const Setting documents{"documents", "https://saltyard.example/", "website with the terms of use"};

COMPONENT(TitleUI, UIBase, state)
COMPONENT(InspectionUI, UIBase, NoticeText, InspectionTimeText, window, img1, img2, Quit)
COMPONENT(TeamsOfServiceUI, UIBase, OnClickBtn_TERM_OF_SERVICE_OPEN, OnClickBtn_PRIVACY_POLICY_OPEN, OnClickBtn_CONSENT,
          OnClickBtn_REFUSAL)
COMPONENT(Popup_BanNoticeUI, UIBase, TitleText, NickNameText, ReasonText, PeriodText, GameEnd_Btn)

void TitleUI::OnCreate() {
  if (MainBG) MainBG->SetSize(glm::vec2(1920, 1080) * 1.2f);  // deliberately larger than the screen
  state->SetText(GetText(Texts::loading));
}
void TitleUI::Frame() {
  const auto& all = UIManager::uiList;
  const auto open = std::count_if(all.begin(), all.end(), [](auto& ui) { return ui && ui->object().IsActive(); });
  // The other screens handle the back key themselves. After a return to the title, the loading screen stays open until
  // the sign-in appears.
  const int withoutBackKey = UIManager::IsOpen<TextUI>() + UIManager::IsOpen<LoadingUI>() +
                             UIManager::IsOpen<Popup_ReadyTextUI>() + UIManager::IsOpen<DownloadUI>();
  if (open == 1 + withoutBackKey && Keys::Pressed(Key::Back)) {
    PlayButtonSound();
    if (!TextUI::AnswerBackKey()) AskToQuit();
  }
  constexpr double maxStep = 1 / 30.;  // in longer frames the game itself is busy and nobody waits for servers
  aloneTime = open > 1 ? 0 : aloneTime + std::min(Time::frame, maxStep);
  isAlone = open == 1 && aloneTime <= .2;  // normally the sign-in opens sooner; the yard must not delay it
  Show(state, aloneTime > 1);
}

void InspectionUI::OnOpen() {
  const ClientData data = Core::Android();
  ResetTextLanguage(object());
  if (data.NoticeText.empty() && data.InspectionTime.empty()) return EmergencyinspectionSetting();
  SetTexts(data.NoticeText, data.InspectionTime);
}
void InspectionUI::EmergencyinspectionSetting() {
  const std::string text = GetText(Texts::closedForMaintenance);
  const size_t end = text.find('\n');
  SetTexts(text.substr(0, end), end == text.npos ? "" : text.substr(end + 1));
}
void InspectionUI::OpenImage(int index) {
  Show(img1, index == 1);
  Show(img2, index == 2);
}
void InspectionUI::SetTexts(std::string_view notice, std::string_view time) {
  NoticeText->SetText(notice);
  InspectionTimeText->SetText(time);
  FitHeight(*window, *NoticeText);
}
void InspectionUI::Quit() { SignOutAndQuit(); }
void InspectionUI::Frame() {
  if (Keys::Pressed(Key::Back)) Quit();
}

void TeamsOfServiceUI::OnOpen() { ResetTextLanguage(object()); }
static void OpenDocument(const char* name) { Browser::Open(documents.Text() + "TermsAndService/" + name); }
void TeamsOfServiceUI::OnClickBtn_TERM_OF_SERVICE_OPEN() { OpenDocument("Terms+of+service.html"); }
void TeamsOfServiceUI::OnClickBtn_PRIVACY_POLICY_OPEN() { OpenDocument("Privacy+policy.html"); }
void TeamsOfServiceUI::OnClickBtn_CONSENT() {
  Preferences::SetText("ServiceCheck", "TRUE");
  Preferences::Save();
  OnClose();
}
void TeamsOfServiceUI::OnClickBtn_REFUSAL() { SignOutAndQuit(); }

void Popup_BanNoticeUI::OnOpen(const std::string& account) {
  NickNameText->SetText(account);
  ReasonText->SetText(GetText(Texts::termsViolated));
  AccountServices::SignOut();  // otherwise the next start would end here, too
}
void Popup_BanNoticeUI::GameEnd_Btn() { SignOutAndQuit(); }
