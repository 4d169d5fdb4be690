#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/ui_base.h"

// The login screen, from which the player also starts the game.
struct LoginUI : UIBase {
  Ref<Object> platform_login_start_button;
  Ref<Object> apple_login_button, google_login_button, facebook_login_button, varnID_Login_button;
  Ref<Object> VarnIdLoginPopup;
  Ref<InputField> VNH_ID, VNH_PASSWARD;
  Ref<Label> version_code;

  void OnCreate() override;
  void OnOpen() override;
  void LoginButtonInit();                     // signs in like the last time, or shows the sign-in buttons
  void GoogleFaceButtoON();                   // shows the sign-in buttons, unless the player is signed in
  void ActivePlatformLoginButton(bool show);  // hides the sign-in buttons; shows or hides the start button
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
  void Frame() override;  // handles the back key

 private:
  void ButtonAllHide();
  void CheckService();
  void ShowError(const std::string& why);
  Routine OfferPageAgain();
  Routine Pulse();                     // of the start button
  static inline std::string lastName;  // after a return to the title, only the password has to be entered
  RoutineHandle pulse;
};
