#pragma once
#include "engine/ui/widgets.h"
#include "game/ground/ui/ui_base.h"

// Where the player signs in, and then starts.
struct LoginUI : UIBase {
  Ref<Object> platform_login_start_button;
  Ref<Object> apple_login_button, google_login_button, facebook_login_button, varnID_Login_button;
  Ref<Object> VarnIdLoginPopup;
  Ref<InputField> VNH_ID, VNH_PASSWARD;
  Ref<Label> version_code;

  void OnCreate() override;
  void OnOpen() override;
  void LoginButtonInit();                     // signs in as the last time, or offers the ways to do so
  void GoogleFaceButtoON();                   // offers them, unless the player is signed in
  void ActivePlatformLoginButton(bool show);  // signed in: there is only the start button
  void OfferStart();

  void GoogleLoginButton();
  void FacebookLoginButton();
  void IOSLoginButton();
  void AskForPassword();
  void Varid_Login();  // on the publisher's page
  void Login_VNH();
  void CansleLoginVNH();
  void OnClick_PlatformInfo_Req();
  void Onclick_Quit();
  void Frame() override;  // the back key

 private:
  void ButtonAllHide();
  void CheckService();
  void TellWhyNot(const std::string& why);
  Routine OfferPageAgain();
  Routine Pulse();                     // the start button wants to be seen
  static inline std::string lastName;  // who comes back to the title types his password alone
  Running pulse;
};
