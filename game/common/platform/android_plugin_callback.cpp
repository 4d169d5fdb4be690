#include "game/common/platform/android_plugin_callback.h"

#include "game/common/platform/java_plugin.h"

COMPONENT(AndroidPluginCallback, Component)

void AndroidPluginCallback::U2P_RequestPermission(std::function<void(bool)> callback) {
  if (JavaPlugin::GetCheckPermission()) return callback(true);
  callback_permission = std::move(callback);
  JavaPlugin::CheckPermission();
}
// The system's dialog takes the focus, and returns it with the answer.
void AndroidPluginCallback::Created() {
  Application::focused.Add(this, [this](bool on) {
    if (!on || !callback_permission) return;
    std::exchange(callback_permission, nullptr)(JavaPlugin::GetCheckPermission());
  });
}
