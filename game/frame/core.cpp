#include "game/frame/core.h"

#include <array>

#include "engine/core/text.h"
#include "game/frame/load_scene_manager.h"
#include "game/frame/numbers.h"
#include "game/frame/util.h"
#include "game/network/game_net.h"
#include "game/network/session_error_checker.h"

COMPONENT(Core, Component)

Ref<Core> Core::instance;

void Core::Created() {
  if (instance) return World::Destroy(this);
  instance = this;
  World::paused.Add(this, [this](bool on) {
    if (!on) Resume();
  });
}

// The system ends connections of a game that was left for long.
void Core::Resume() {
  const NetContent& server = GameNet::Instance()->TCP;
  if (server.IsConnected() || server.IsConnecting()) return;
  if (Util::IsIngame() || LoadSceneManager::instance->currentScene == eSceneType::Lobby) SessionErrorChecker::InputErrorMsg();
}

// One line a platform: its name, version, address, access, notice, time of the maintenance and something unused.
ClientData ClientData::Read(std::string_view file, std::string_view platform) {
  ClientData data;
  while (!file.empty()) {
    const size_t end = std::min(file.find_first_of("\r\n"), file.size());
    std::string_view line = file.substr(0, end);
    file.remove_prefix(std::min(end + 1, file.size()));
    std::array<std::string, 7> fields;
    for (std::string& field : fields) {
      const size_t comma = std::min(line.find(','), line.size());
      field = line.substr(0, comma);
      line.remove_prefix(std::min(comma + 1, line.size()));
    }
    if (fields[0] == platform)
      data = {ReadNumber<int>(fields[1]).value_or(0), SameIgnoringCase(fields[3], "true"), CleanUtf8(fields[4]), CleanUtf8(fields[5])};
  }
  return data;
}
