#include "game/start/launch/core.h"

#include "engine/core/text.h"
#include "game/common/data/text_formats.h"
#include "game/common/network/game_net.h"
#include "game/common/network/lost_connection.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/scenes/util.h"
#include "messages/numbers.h"
#include "messages/utf8.h"

COMPONENT(Core, Component)

Ref<Core> Core::instance;

void Core::Created() {
  if (instance) return World::Destroy(this);
  instance = this;
  Application::paused.Add(this, [this](bool on) {
    if (!on) Resume();
  });
}

// The system closes the connections of a game that was in the background for long.
void Core::Resume() {
  const NetContent& server = GameNet::Instance()->TCP;
  if (server.IsOffline() || server.IsConnected() || server.IsConnecting()) return;
  if (Util::IsIngame() || LoadSceneManager::instance->currentScene == eSceneType::Lobby)
    SessionErrorChecker::InputErrorMsg(ConnectionLoss::ClosedInBackground);
}

// One line per platform: name, version, address, access, notice, maintenance period and an unused field. Incomplete
// lines are ignored.
ClientData ClientData::Read(std::string_view file, std::string_view platform) {
  if (constexpr std::string_view mark = "\xEF\xBB\xBF"; file.starts_with(mark)) file.remove_prefix(mark.size());
  ClientData data;
  while (!file.empty()) {
    const auto fields = FirstFields<6>(NextPart(file, "\r\n"));
    if (!fields || (*fields)[0] != platform) continue;
    const auto& [name, version, address, access, notice, time] = *fields;
    data = {ReadNumber<int>(version).value_or(0), SameIgnoringCase(Trim(access), "true"), ValidUtf8(notice),
            ValidUtf8(time)};
  }
  return data;
}
