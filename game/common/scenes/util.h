#pragma once
#include <string>
#include <vector>

#include "messages/modes.h"
#include "messages/records.h"

// Common queries: where the player is, and in what kind of match.
struct Util {
  static bool IsIngame();                                                          // a match map is shown or loading
  static bool IsInLobby();                                                         // the lobby is shown, not loading
  static inline EGameModeType CurrentGameMode = EGameModeType::INVALID_MODE_TYPE;  // of the current match
  static bool IsTraining();
  static bool IsEventMode();
  static bool IsPC();  // keyboard and mouse instead of touch
  static bool IsMobile() { return !IsPC(); }

  static bool IsCaptain(uint16_t user);  // captain of the room
  static eGameServerType GetGameServerType();
  static CHANNEL_TYPE GetGameChannelType();
  static bool IsClanGameServerType() { return GetGameServerType() == eGameServerType::Clan; }
  static bool IsClanChannelType() { return GetGameChannelType() == CHANNEL_TYPE::CT_CLAN_CHANNEL; }
  static bool IsForBeginners() { return GetGameChannelType() == CHANNEL_TYPE::CT_RANK_CHANNEL; }  // auto-fire stays on
  // A channel's number as in its name: those for beginners and for clans are numbered separately.
  static int DisplayedChannel(int number, CHANNEL_TYPE type);
  static int DisplayedChannel();  // the player's own

  static float AngleCheck(float degrees);  // wraps an angle to -180...180, by one turn at most
  static void HideMouse(bool hide);
};
struct UIUtil {
  static std::string GetLanguageText(int id, const std::vector<std::string>& arguments);  // replaces {0}, {1}...
  static std::string GetRandomInviteMessage();
};
