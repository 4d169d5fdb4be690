#include "game/start/sign_in/login_ui.h"

#include "engine/app/preferences.h"
#include "engine/app/settings.h"
#include "engine/input/keys.h"
#include "game/common/data/user_info.h"
#include "game/common/platform/account_service.h"
#include "game/common/platform/auto_login.h"
#include "game/common/platform/facebook_script.h"
#include "game/common/platform/gpgs_script.h"
#include "game/common/platform/ios_script.h"
#include "game/common/platform/java_plugin.h"
#include "game/common/platform/phone_window.h"
#include "game/common/platform/quit.h"
#include "game/common/platform/texts.h"
#include "game/common/platform/varn_id_script.h"
#include "game/common/platform/web_view_manager.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/button_sound.h"
#include "game/common/ui/message_boxes.h"
#include "game/start/launch/core.h"
#include "game/start/sign_in/network_title.h"

struct InspectionUI;
struct LoadingUI;
struct TeamsOfServiceUI;

COMPONENT(LoginUI, UIBase, platform_login_start_button, apple_login_button, google_login_button, facebook_login_button,
          varnID_Login_button, VarnIdLoginPopup, VNH_ID, VNH_PASSWARD, version_code, GoogleLoginButton,
          FacebookLoginButton, IOSLoginButton, AskForPassword, Varid_Login, Login_VNH, CansleLoginVNH,
          OnClick_PlatformInfo_Req, Onclick_Quit)

void LoginUI::OnCreate() {
  if (Util::IsMobile()) VNH_ID->object().Parent()->SetLocalPosition({0, 172, 0});  // above the on-screen keyboard
  const Ref<VarnIDScript> identity = VarnIDScript::Instance();
  identity->signedIn.Add(this, [this] { ActivePlatformLoginButton(true); });
  identity->offerAlternatives.Add(this, [this] { GoogleFaceButtoON(); });
  identity->notSignedIn.Add(this, [this](const std::string& why) { ShowError(why); });
}
void LoginUI::OnOpen() {
  version_code->SetText(std::string("V. ") + appVersion);
  JavaPlugin::Instance().CountryType = JavaPlugin::FindCountry();
  LoginButtonInit();
  UIManager::CloseUI<LoadingUI>();
  CheckService();
}
void LoginUI::CheckService() {
  if (Preferences::Text("ServiceCheck") != "TRUE") UIManager::OpenUI(ScreenOf<TeamsOfServiceUI>());
}

// ---- buttons

void LoginUI::LoginButtonInit() {
  ActivePlatformLoginButton(false);
  using enum AutoLogin;
  switch (LastLogin()) {
    case Apple:
      return IOSLoginButton();
    case OldGoogle:
    case Google:
      return GoogleLoginButton();
    case OldFacebook:
    case Facebook:
      return FacebookLoginButton();
    default:
      GoogleFaceButtoON();
  }
}
void LoginUI::GoogleFaceButtoON() {
  if (platform_login_start_button->IsActive()) return;
  CloseLoading();
  Show(apple_login_button, JavaPlugin::IsIPhone());
  Show(google_login_button, !JavaPlugin::IsIPhone());
  Show(facebook_login_button);
  Show(varnID_Login_button);
}
void LoginUI::ButtonAllHide() {
  for (auto& button :
       {apple_login_button, google_login_button, facebook_login_button, varnID_Login_button, VarnIdLoginPopup})
    Hide(button);
  OpenLoadingUI(LoadingType::Login);
}
void LoginUI::ActivePlatformLoginButton(bool show) {
  ButtonAllHide();
  CloseLoading();
  Show(platform_login_start_button, show);
  pulse.Stop();
  if (show) pulse = Run(Pulse());
}
Routine LoginUI::Pulse() {
  constexpr float minAlpha = .1f, seconds = .95f;
  Ref<Label> label = platform_login_start_button->GetInDescendants<Label>();
  for (float alpha = 1, direction = -1;; co_await NextFrame()) {
    Colour colour = label->colour;
    colour.a = alpha = std::clamp(alpha + direction * float(Time::frame) / seconds, minAlpha, 1.f);
    label->SetColour(colour);
    if (alpha == (direction < 0 ? minAlpha : 1)) direction = -direction;
  }
}
void LoginUI::OfferStart() {
  if (!object().IsActive()) ToFront();
  ActivePlatformLoginButton(true);
}

// ---- signing in

void LoginUI::GoogleLoginButton() {
  ButtonAllHide();
  Remember(AutoLogin::Google);
  GPGSscript::Instance().AutoLogin();
}
void LoginUI::FacebookLoginButton() {
  ButtonAllHide();
  Remember(AutoLogin::Facebook);
  FacebookScript::Instance()->FacebookInitialize();
  FacebookScript::Instance()->FacebookAutoLogin();
}
void LoginUI::IOSLoginButton() {
  ButtonAllHide();
  Remember(AutoLogin::Apple);
  IOSScript::Instance().OnClick_Apple_Login();
}
void LoginUI::Varid_Login() {
  Remember(AutoLogin::Identity);
  ButtonAllHide();
  VarnIDScript::Instance()->VarID_IDLogin([] {
    if (auto login = UIManager::GetUI<LoginUI>(false)) login->GoogleFaceButtoON();
  });
}
void LoginUI::AskForPassword() {
  Show(VarnIdLoginPopup);
  if (VNH_ID->text.empty()) VNH_ID->SetText(lastName);
  (VNH_ID->text.empty() ? VNH_ID : VNH_PASSWARD)->Focus(true);
}
void LoginUI::CansleLoginVNH() { Hide(VarnIdLoginPopup); }
void LoginUI::Login_VNH() {
  for (auto& field : {VNH_ID, VNH_PASSWARD})
    if (field->text.empty()) return field->Focus(true);
  ButtonAllHide();
  Remember(AutoLogin::Identity);
  lastName = VNH_ID->text;
  VarnIDScript::Instance()->VarID_IDLogin(lastName, VNH_PASSWARD->text);
  VNH_PASSWARD->SetText("");
}

void LoginUI::ShowError(const std::string& why) {
  const PlatformType platform = UserInfo::User().platform_type;
  if (platform != PlatformType::VARNID && !why.empty()) AccountServices::SignOut();  // allows choosing another account
  if (platform == PlatformType::Facebook) return OpenTextUI(Texts::notice, Texts::socialSignInFailed);
  if (platform != PlatformType::VARNID) return OpenTextUI(Texts::notice, Texts::phoneSignInFailed);
  if (VarnIDScript::Instance()->IsOnPage()) return void(Run(OfferPageAgain()));
  AskForPassword();
  const bool name = why.find("Username") != why.npos, password = why.find("Password") != why.npos;
  OpenTextUI(Texts::signInFailed, name ? Texts::unknownAccount : password ? Texts::wrongPassword : Texts::noAnswer);
}
Routine LoginUI::OfferPageAgain() {
  const bool again = co_await Confirm(Texts::signInFailed, Texts::websiteFailed, Texts::signIn, Texts::cancel);
  if (again && object().IsActive()) Varid_Login();
}

void LoginUI::OnClick_PlatformInfo_Req() {
  VarnIDScript::Instance()->StopCallGoolgeFaceBookButton();
  ActivePlatformLoginButton(false);
  if (UserInfo::User().platform_id.empty()) return GoogleFaceButtoON();  // not signed in
  OpenLoadingUI(LoadingType::Login);
  World::FindComponent<Network_Title>()->PlatformLogin();
}

// ---- quitting

void LoginUI::Frame() {
  const bool handledElsewhere = PhoneWindow::IsOpen() || UIManager::IsOpen<InspectionUI>();
  if (!Keys::Pressed(Key::Back) || handledElsewhere) return;
  PlayButtonSound();
  if (TextUI::AnswerBackKey() || WebViewManager::AnswerBackKey()) return;
  if (VarnIdLoginPopup->IsActive()) return CansleLoginVNH();
  // While the game waits, perhaps for a full server, the back key offers to quit.
  const bool waiting = UIManager::IsOpen<Popup_LoadingUI>();
  for (auto& popup : UIManager::GetUIGroupList(eUIGroup::PopUp))
    if (!waiting && popup && popup->object().IsActive()) return popup->OnClose();
  AskToQuit();
}
void LoginUI::Onclick_Quit() { SignOutAndQuit(); }
