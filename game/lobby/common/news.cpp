#include "game/lobby/common/news.h"

#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/button_sound.h"
#include "game/common/ui/message_boxes.h"

static Routine Tell(int account, Text title, Text text, std::string sound) {
  do {
    if (!Util::IsInLobby()) co_await Until([] { return Util::IsInLobby() && !UIManager::IsOpen<TextUI>(); });
    if (UserInfo::User().my_usn != account) co_return;
    if (!sound.empty()) PlayLobbySound(sound);
    OpenTextUI(title, text);
    co_await Until([] { return !UIManager::IsOpen<TextUI>(); });
  } while (LoadSceneManager::instance->isChanging);  // not closed by the player
}
void TellInLobby(Text title, Text text, const std::string& sound) {
  GameNet::Instance()->Run(Tell(UserInfo::User().my_usn, std::move(title), std::move(text), sound));
}
