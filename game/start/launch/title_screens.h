#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/ui_base.h"

// The picture behind startup and sign-in.
struct TitleUI : UIBase {
  Ref<Label> state;  // status text; shown if nothing else appears for a while, as with a slow connection

  void OnCreate() override;
  void Frame() override;                    // also handles the back key
  bool IsAlone() const { return isAlone; }  // no other screen has opened yet, for up to 0.2 s

 private:
  double aloneTime = 0;
  bool isAlone = true;
};

// The maintenance notice, with its reason and period.
struct InspectionUI : UIBase {
  Ref<Label> NoticeText, InspectionTimeText;
  Ref<Object> window, img1, img2;

  void OnOpen() override;
  void EmergencyinspectionSetting();  // for maintenance without a notice
  void OpenImage(int index);          // 1 or 2
  void Quit();
  void Frame() override;  // the back key also quits

 private:
  void SetTexts(std::string_view notice, std::string_view time);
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
