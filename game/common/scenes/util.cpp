#include "game/common/scenes/util.h"

#include "engine/input/devices.h"
#include "engine/input/mouse.h"
#include "game/common/data/language.h"
#include "game/common/data/text_formats.h"
#include "game/common/data/user_info.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/ui/ui_manager.h"
#include "messages/channels.h"

bool Util::IsIngame() {
  const Ref<LoadSceneManager>& scenes = LoadSceneManager::instance;
  return scenes && scenes->currentScene > eSceneType::Ingame && scenes->currentScene < eSceneType::Ingame_end;
}
bool Util::IsInLobby() {
  const Ref<LoadSceneManager>& scenes = LoadSceneManager::instance;
  return scenes && scenes->currentScene == eSceneType::Lobby && !UIManager::IsOpen<LoadingUI>();
}
bool Util::IsTraining() { return IsSolo(CurrentGameMode); }
bool Util::IsEventMode() { return CurrentGameMode == EGameModeType::MODETYPE_EVENT; }
bool Util::IsPC() { return Devices::Kind() == DeviceKind::Desktop; }

bool Util::IsCaptain(uint16_t user) {
  const XQ_GAMEROOM_USERINFO* member = UserInfo::Room().Find(user);
  return member && member->captain;
}
eGameServerType Util::GetGameServerType() { return UserInfo::User().my_server_type; }
CHANNEL_TYPE Util::GetGameChannelType() { return UserInfo::User().my_channel_type; }
int Util::DisplayedChannel(int number, CHANNEL_TYPE type) {
  if (type == CHANNEL_TYPE::CT_RANK_CHANNEL && number > lastGeneralChannel) return number - lastGeneralChannel;
  if (type == CHANNEL_TYPE::CT_CLAN_CHANNEL && number > lastBeginnersChannel && !IsClanGameServerType())
    return number - lastBeginnersChannel;
  return number;
}
int Util::DisplayedChannel() { return DisplayedChannel(UserInfo::User().my_channel, GetGameChannelType()); }

float Util::AngleCheck(float degrees) {
  if (degrees < -180) degrees += 360;
  return degrees > 180 ? degrees - 360 : degrees;
}
void Util::HideMouse(bool hide) { Mouse::Lock(hide); }

std::string UIUtil::GetLanguageText(int id, const std::vector<std::string>& arguments) {
  return FormatText(GetText(id), arguments);
}
std::string UIUtil::GetRandomInviteMessage() {
  constexpr int messages[] = {1983, 1986, 1987, 1988, 1989};
  return GetText(messages[Random::Below(std::size(messages))]);
}
