#pragma once
#include "engine/core/type.h"

ENUM(eGameServerType, uint8_t, Normal = 0, Clan = 2, Unknown = 255)
ENUM(CHANNEL_TYPE, int, CT_GENERAL, CT_TOURNAMENT, CT_CHANNELSCRAMBLE, CT_CLAN_CHANNEL = 4, CT_RANK_CHANNEL = 8,
     Unknown = 255)
ENUM(EGameModeType, int, INVALID_MODE_TYPE = -1, MODETYPE_SINGLE, MODETYPE_TEAM, MODETYPE_CLAN, MODETYPE_SINGLE_SNIPERX,
     MODETYPE_TEAM_SNIPERX, MODETYPE_CLAN_SNIPERX, MODETYPE_GUNBBANG_TEAM, MODETYPE_TRAINING, MODETYPE_CTC,
     MODETYPE_TEAMSLAYER, MODETYPE_OCCUPY, MODETYPE_MANTOMAN, MODETYPE_CLAN_LADDER, MODETYPE_SINGLE_LADDER,
     MODETYPE_SNIPER, MODETYPE_SNIPER_SECONDARY, MODETYPE_CTC2, MODETYPE_ZOMBIE, MODETYPE_PISTOL, MODETYPE_ZOMBIE2,
     MODETYPE_OLYMPIC, MODETYPE_PIRATE, MODETYPE_SHOTGUN, MODETYPE_WATERBOMB, MODETYPE_SINGLE_SNIPER, MODETYPE_TANK,
     MODETYPE_ROBOT, MODETYPE_KNIFE_TEAM, MODETYPE_KNIFE_SINGLE, MODETYPE_TUTORIAL, MODETYPE_EVENT, MODETYPE_NUMBER)
ENUM(StatusType, uint8_t, None, Ready, Loading, Ingame, LoadingEnd, Inventory,
     Other)  // what a member of a room is doing
ENUM(GradeInClan, int, GRADE_NOCLAN = -1, GRADE_AWAITER, GRADE_REGULAR, GRADE_STEP, GRADE_ADMIN, GRADE_MAX)
ENUM(PCBangType, int, not_pcbang, standard_pacbang, gold_pcbang, premium_pcbang, special_premium_pcbang)
ENUM(MY_CURRENT_LOCATION, int, NONE, EVENT, CAPSULESHOP)
ENUM(PlatformType, int, PC = 0, Google = 5, Apple = 6, Facebook = 7, VARNID = 8)
ENUM(FILTER_GAMEMODE, int, DEATHMATCH = 0, TEAMMATCH = 1, PRACTICE = 7, TEAMDEATHMATCH = 9, ALL = 10, SNIPER = 14,
     EVENT = 30)
ENUM(FILTER_STATE, int, ALL, WAITING, PLAYING, LOADING)
ENUM(FILTER_INTRUSION, int, ALL, POSSIBLE, IMPOSSIBLE)

// The scenes, named like their templates in content/scenes. 3 to 13 are the maps of matches.
ENUM(eSceneType, int, Title, Lobby, Ingame, ffa_Desert, Missle, Shanghai, Desertcamp, Nervegas, toytower, ffa_shanghai,
     ffa_RepairCenter, ffa_cargoship, ffa_warehouse, Snipe_ValleySniper, Ingame_end)
