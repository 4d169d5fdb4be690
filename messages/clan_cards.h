#pragma once
#include "messages/fields.h"
#include "messages/identifiers.h"

// A clan member's profile card, in six parts that a server may send without a request. None of them names the member.

struct ClanUserIdCardGameNotice {
  static constexpr auto id = XQ_CLAN_USER_IDCARD_GAME_NOTICE;
  int8_t rank = 0;
  std::string text;
  uint16_t army = 0;
  int32_t emblem = 0;
  int32_t title = 0;
  int32_t wins = 0;
  int32_t losses = 0;
  int32_t kills = 0;
  int32_t deaths = 0;
  int32_t hits = 0;
  int32_t hitsOnHeadAndChest = 0;
  uint8_t aliveRate = 0;
  float assistsPerRound = 0;
  uint32_t headshotKills = 0;
  uint32_t teamKills = 0;
  uint32_t missions = 0;
  int32_t assists = 0;
  using Rates = std::array<uint8_t, 2>;  // win and hit rate; the client calculates its own, as it does the kill ratio
  using OtherModes = std::array<uint32_t, 8>;
  FIELDS(rank, text, army, emblem, title, wins, losses, kills, deaths, hits, hitsOnHeadAndChest, Skipped<Rates>(),
         aliveRate, Skipped<float>(), assistsPerRound, Skipped<uint32_t>(), headshotKills, teamKills, missions, assists,
         Skipped<OtherModes>())
};

struct ClanUserIdCardArmsNotice {
  static constexpr auto id = XQ_CLAN_USER_IDCARD_ARMS_NOTICE;
  std::vector<std::string> worn;  // item codes
  FIELDS(Counted<uint16_t>(worn))
};

struct ClanUserIdCardWeaponNotice {
  static constexpr auto id = XQ_CLAN_USER_IDCARD_WEAPON_NOTICE;
  struct Weapon {
    std::string code;
    using Enchantment = std::array<uint8_t, 3>;
    FIELDS(code, Skipped<Enchantment>())
  };
  struct Set {
    std::vector<Weapon> weapons;
    FIELDS(Counted<uint16_t>(weapons))
  };
  std::vector<Set> sets;
  FIELDS(Counted<uint16_t>(Skipped<uint8_t>(), sets))
};

struct ClanUserIdCardEtcInfoNotice {
  static constexpr auto id = XQ_CLAN_USER_IDCARD_ETCINFO_NOTICE;
  std::string clanId;
  std::string clanName;
  FIELDS(clanId, clanName, Skipped<std::string>(), Skipped<std::string>())
};

struct ClanUserIdCardMatchTeamNotice {
  static constexpr auto id = XQ_CLAN_USER_IDCARD_MATCHTEAM_NOTICE;
  FIELDS(Skipped<int32_t>(), Skipped<int32_t>(), Skipped<std::string>())
};

struct ClanUserIdCardClanGameInfoNotice {
  static constexpr auto id = XQ_CLAN_USER_IDCARD_CLANGAMEINFO_NOTICE;
  struct Record {
    uint32_t wins = 0;
    uint32_t losses = 0;
    uint32_t headshots = 0;
    int8_t winRate = 0;
    int8_t hitRate = 0;
    float killsPerDeath = 0;
    float assistsPerDeath = 0;
    using Unread = std::array<uint8_t, 22>;
    FIELDS(Skipped<Unread>(), wins, losses, headshots, winRate, hitRate, killsPerDeath, assistsPerDeath)
  };
  Record allTime;
  Record season;
  FIELDS(allTime, season)
};
