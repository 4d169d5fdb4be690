#pragma once
#include "engine/ui/widgets.h"
#include "game/ground/ui/ui_base.h"

// The picture behind the start-up and the sign-in.
struct TitleUI : UIBase {
  Ref<Label> state;  // what is going on, while there is nothing else to see, as with a slow connection

  void OnCreate() override;
  void Frame() override;                    // the back key, too
  bool IsAlone() const { return isAlone; }  // and not for long yet

 private:
  double alone = 0;
  bool isAlone = true;
};

// The servers are closed: what for and how long.
struct InspectionUI : UIBase {
  Ref<Label> NoticeText, InspectionTimeText;
  Ref<Object> window;

  void OnOpen() override;
  void EmergencyinspectionSetting();  // the servers closed without a notice
  void Quit();
  void Frame() override;  // the back key does the same

 private:
  void Say(std::string_view notice, std::string_view time);
};

struct TeamsOfServiceUI : UIBase {
  void OnOpen() override;
  void OnClickBtn_TERM_OF_SERVICE_OPEN();
  void OnClickBtn_PRIVACY_POLICY_OPEN();
  void OnClickBtn_CONSENT();
  void OnClickBtn_REFUSAL();
};

struct Popup_BanNoticeUI : UIBase {
  Ref<Label> TitleText, NickNameText, ReasonText, PeriodText;
  void OnOpen(const std::string& account);
  void GameEnd_Btn();
};
