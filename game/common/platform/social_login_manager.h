#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

// Lists the progress of a sign-in on the screen, for testing the phone's services: --set sign_in_log=1.
struct SocialLoginManager : Component {
  Prototype<Label> result_text;
  Ref<Object> lines;
  Ref<ScrollView> scrollview;
  Ref<Toggle> toggle;

  static void WriteLog(const std::string& msg);  // must not contain secrets
  void LogViewOnOff();

 private:
  static Ref<SocialLoginManager> Instance();
};
