#pragma once
#include <string>
#include <vector>

#include "messages/modes.h"
#include "messages/records.h"

// What nearly every part of the client asks: where the player is and in what kind of match.
struct Util {
  static bool IsIngame();                                                          // a match's map is shown or coming
  static inline EGameModeType CurrentGameMode = EGameModeType::INVALID_MODE_TYPE;  // of the match that is played
  static bool IsTraining();
  static bool IsEventMode();
  static bool IsPC();  // keys and mouse; fingers else
  static bool IsMobile() { return !IsPC(); }

  static bool IsCaptain(uint16_t user);  // of the room
  static eGameServerType GetGameServerType();
  static CHANNEL_TYPE GetGameChannelType();
  static bool IsClanGameServerType() { return GetGameServerType() == eGameServerType::Clan; }
  static bool IsClanChannelType() { return GetGameChannelType() == CHANNEL_TYPE::CT_CLAN_CHANNEL; }
  static bool IsForBeginners() { return GetGameChannelType() == CHANNEL_TYPE::CT_RANK_CHANNEL; }  // auto-fire stays on

  static float AngleCheck(float degrees);  // one turn nearer to -180 ... 180
  static void HideMouse(bool hide);
};
struct UIUtil {
  static std::string GetLanguageText(int id, const std::vector<std::string>& arguments);  // {0}, {1}... filled in
  static std::string GetRandomInviteMessage();
};
