#include "game/common/platform/social_login_manager.h"

#include "engine/app/settings.h"
#include "game/common/ui/ui_manager.h"

COMPONENT(SocialLoginManager, Component, result_text, lines, scrollview, toggle, LogViewOnOff)

static const Setting shown{"sign_in_log", 0, 0, 1, "1 = list the steps of a sign-in on the screen"};

Ref<SocialLoginManager> SocialLoginManager::Instance() {
  static Ref<SocialLoginManager> instance;
  if (!instance)
    instance = Template::Load("Core/SocialLoginManager")->Make<SocialLoginManager>(UIManager::instance->DynamicCanvas);
  return instance;
}
void SocialLoginManager::WriteLog(const std::string& msg) {
  if (!shown.Number()) return;
  const Ref<SocialLoginManager> log = Instance();
  log->result_text.Make(log->lines)->SetText(msg);
  log->object().SetLast();
  log->scrollview->SetNormalizedPosition({0, 0});
}
void SocialLoginManager::LogViewOnOff() { Show(scrollview, toggle->isOn); }
