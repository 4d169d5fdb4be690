#pragma once
#include "messages/fields.h"

enum class ALLAROUND_PACKET_ID : uint8_t {
  USER_DATA_FOR_NEWUSER = 1,
  TEAMWIN_DATA_FOR_NEWUSER = 2,
  ESCAPE_DATA_RESULT = 10,
  PLUNDER_DATA_RESULT = 11,
  PLUNDER_DATA_RUN = 12,
  RandomSpawn = 13,
  Death = 15,
  PickUp = 16,
  Ladder = 17,
};

// Small match updates that share one message.
namespace AllAround {

struct UserData {
  uint16_t user = 0;
  int32_t hp = 0;
  glm::vec3 position{0};
  int32_t kills = 0;
  int32_t deaths = 0;
  int32_t slot = 0;  // of the weapon in hand
  FIELDS(user, hp, position, kills, deaths, slot)
};

// The room's captain sends the current state of the match to a player who joins late.
struct UserDataForNewUser {
  static constexpr auto kind = ALLAROUND_PACKET_ID::USER_DATA_FOR_NEWUSER;
  uint16_t newUser = 0;
  float remainingTime = 0;
  std::vector<UserData> users;
  FIELDS(newUser, remainingTime, Counted<int32_t>(users))
};

struct TeamWinDataForNewUser {
  static constexpr auto kind = ALLAROUND_PACKET_ID::TEAMWIN_DATA_FOR_NEWUSER;
  uint16_t newUser = 0;
  int32_t blue = 0;
  int32_t red = 0;
  FIELDS(newUser, blue, red)
};

struct EscapeDataResult {
  static constexpr auto kind = ALLAROUND_PACKET_ID::ESCAPE_DATA_RESULT;
  bool result = false;
  FIELDS(result)
};

struct PlunderDataResult {
  static constexpr auto kind = ALLAROUND_PACKET_ID::PLUNDER_DATA_RESULT;
  bool result = false;
  FIELDS(result)
};

struct PlunderDataRun {
  static constexpr auto kind = ALLAROUND_PACKET_ID::PLUNDER_DATA_RUN;
  bool run = false;       // true if taken, false if dropped
  uint16_t user = 0;      // the carrier
  glm::vec3 position{0};  // where it was dropped
  FIELDS(run, user, position)
};

struct Respawn {
  uint16_t user = 0;
  int32_t set = 0;  // weapon set
  uint8_t spawn = 0;
  FIELDS(user, set, spawn)
};

struct RandomSpawn {
  static constexpr auto kind = ALLAROUND_PACKET_ID::RandomSpawn;
  std::vector<Respawn> users;
  FIELDS(Counted<uint8_t>(users))
};

struct Death {
  static constexpr auto kind = ALLAROUND_PACKET_ID::Death;
  uint16_t user = 0;
  bool headshot = false;
  uint16_t shooter = 0;
  FIELDS(user, headshot, shooter)
};

struct PickUp {
  static constexpr auto kind = ALLAROUND_PACKET_ID::PickUp;
  uint16_t user = 0;
  uint16_t dead = 0;  // the weapon's previous owner
  std::string weapon;
  FIELDS(user, dead, weapon)
};

struct Ladder {
  static constexpr auto kind = ALLAROUND_PACKET_ID::Ladder;
  uint16_t user = 0;
  bool on = false;
  FIELDS(user, on)
};

using Fact = std::variant<std::monostate, UserDataForNewUser, TeamWinDataForNewUser, EscapeDataResult,
                          PlunderDataResult, PlunderDataRun, RandomSpawn, Death, PickUp, Ladder>;

}  // namespace AllAround
