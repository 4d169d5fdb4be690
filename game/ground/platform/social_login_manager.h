#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

// Lists on the screen how far a sign-in has come, for whoever tries the phone's services out: --set sign_in_log=1.
struct SocialLoginManager : Component {
  Prototype<Label> result_text;
  Ref<Object> lines;
  Ref<ScrollView> scrollview;
  Ref<Toggle> toggle;

  static void WriteLog(const std::string& msg);  // no secrets
  void LogViewOnOff();

 private:
  static Ref<SocialLoginManager> Instance();
};
