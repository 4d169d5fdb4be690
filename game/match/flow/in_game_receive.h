#pragma once
#include <algorithm>

#include "game/match/characters/character.h"
#include "messages/match.h"

// Limits a number of kills, deaths or rounds received from a server to what is possible in a match.
inline int LimitCount(int count) { return std::clamp(count, 0, 9999); }

// Applies messages of the match's servers to the characters. Turning points of the match are events for Ingame.
struct InGameReceive {
  static inline Event<uint16_t /*killer*/, uint16_t /*dead*/, const std::string& /*weapon*/, int /*kills*/> KillEvent;
  static inline Event<> GameStopEvent;
  static inline Event<eTEAMFLAG> RoundEndEvent;
  static inline Event<Character&> ExitPlayerEvent;
  static inline Event<uint16_t> IntrusionPlayerEvent;
  static inline Event<uint16_t> DediServerConnectSuccessEvent;
  static inline Event<uint16_t, int /*area*/> MissionObjectInstallEvent;
  static inline Event<uint16_t> MissionObjectDismantlingEvent;
  static inline Event<> MissionObjectExplosionEvent;
  static inline Event<bool> MissionObjectEscapeEvent;
  static inline Event<bool> MissionObjectPlunderResultEvent;
  static inline Event<bool, uint16_t, glm::vec3> MissionObjectPlunderRunEvent;
  static inline Event<int /*blue*/, int /*red*/> RefreshTeamWinInfoEvent;
  static inline Event<> RefreshKillInfoEvent;
  static inline Event<> GameStartEvent;
  static inline Event<> IntrusionWaitEvent;
  static inline Event<float> TimerStartEvent;
  static inline Event<> GameRoundStartEvent;

  // Received from both servers.
  static void UpdateKillInfo(const KillInfoAck& kill);
  static void RandomSpawn(const AllAround::RandomSpawn& spawns);
  static void PlayerLeft(uint16_t id);
  static void StartClock(float seconds);
};
