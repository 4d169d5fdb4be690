#pragma once
#include "messages/fields.h"
#include "messages/modes.h"

// Records of channels and rooms as the servers send them; the client stores them unchanged.

struct ColourFrom {
  uint32_t colour = 0;
  int32_t position = 0;  // index of the first character in that colour
  FIELDS(colour, position)
};

// The colours of a multi-coloured nickname.
struct NameColours {
  uint8_t kind = 0;
  std::vector<ColourFrom> colours;
  FIELDS(kind, Counted<int32_t>(colours))
};

struct XQ_CHANNELUSER {
  uint16_t id = 0;
  std::string nickname;
  std::string color_codename;
  bool woman = false;
  uint16_t room_id = 0;  // 0 = in the lobby
  int32_t emblem_id = 0;
  int32_t title_id = 0;
  int32_t emblem_effect = 0;
  NameColours rainbow;
  FIELDS(id, nickname, color_codename, woman, room_id, emblem_id, title_id, emblem_effect, rainbow)
};

constexpr uint8_t firstObserver = 12;  // first position of an observer, in rooms with observers

struct Room_Info {
  enum Status : uint8_t { Waiting, Loading, Playing };
  uint16_t room_id = 0;
  EGameModeType game_type = EGameModeType::MODETYPE_SINGLE;
  bool super = false;
  uint8_t color_index = 0;
  std::string room_name;
  std::string captain;
  std::string color_captain;
  uint8_t currentuser_count = 0;
  uint8_t maxuser_count = 0;
  bool room_private = false;
  Status room_status = Waiting;
  bool room_intrude = false;
  bool room_teamswap = false;
  int32_t captain_emblem_id = 0;
  int32_t captain_title_id = 0;
  NameColours captain_rainbow;
  uint8_t obs_num = 0;
  uint8_t obs_max = 0;
  bool obs_has_pass = false;
  bool autoFire = false;
  FIELDS(room_id, game_type, super, color_index, room_name, captain, color_captain, currentuser_count, maxuser_count,
         room_private, room_status, room_intrude, room_teamswap, autoFire, captain_emblem_id, captain_title_id,
         captain_rainbow, obs_num, obs_max, obs_has_pass)
};

struct XQ_EQUIP_WEAPON_INFO {
  uint16_t primary_unique_id = 0;
  uint16_t primary_enchant_grade = 0;
  uint16_t primary_enchant_2nd_level = 0;
  uint16_t primary_enchant_2nd_category = 0;
  uint16_t primary_recoil_fix_value = 0;
  int32_t primary_bullet_mark_type = 0;
  uint16_t secondary_unique_id = 0;
  uint16_t secondary_enchant_grade = 0;
  uint16_t secondary_enchant_2nd_level = 0;
  uint16_t secondary_enchant_2nd_category = 0;
  uint16_t secondary_recoil_fix_value = 0;
  int32_t secondary_bullet_mark_type = 0;
  uint16_t throw1_unique_id = 0;
  uint16_t throw2_unique_id = 0;
  uint16_t throw3_unique_id = 0;
  uint16_t melee_unique_id = 0;
  uint16_t melee_enchant_grade = 0;
  uint16_t melee_enchant_2nd_level = 0;
  uint16_t melee_enchant_2nd_category = 0;
  FIELDS(primary_unique_id, primary_enchant_grade, primary_enchant_2nd_level, primary_enchant_2nd_category,
         primary_recoil_fix_value, primary_bullet_mark_type, secondary_unique_id, secondary_enchant_grade,
         secondary_enchant_2nd_level, secondary_enchant_2nd_category, secondary_recoil_fix_value,
         secondary_bullet_mark_type, throw1_unique_id, throw2_unique_id, throw3_unique_id, melee_unique_id,
         melee_enchant_grade, melee_enchant_2nd_level, melee_enchant_2nd_category)
};

// What a member of a room is doing.
enum class StatusType : uint8_t { None, Ready, Loading, Ingame, LoadingEnd, Inventory, Other };

// A member of a room. Several messages carry parts of it; FIELDS lists those of the member list.
struct XQ_GAMEROOM_USERINFO {
  uint8_t pos = 0;
  uint16_t id = 0;
  std::string nickname;
  std::string color_nickname;
  std::string clan_name;
  std::string color_clan_name;
  uint8_t clan_mark_pos = 0;
  std::string clan_mark;
  uint8_t rank = 0;
  bool redcap = false;
  uint16_t force_define_id = 0;
  uint32_t team_kill = 0;
  uint32_t total_game = 0;
  uint8_t out_rate = 0;
  bool captain = false;
  StatusType ready = StatusType::None;
  bool client_loading = false;
  int32_t kick_count = 0;
  int32_t emblem_id = 0;
  int32_t title_id = 0;
  int32_t emblem_effect = 0;
  NameColours rainbow;
  bool team_viproom = false;
  bool double_up = false;
  bool pcbang = false;
  std::string crosshair;
  bool pickup_weapon = false;
  bool change_speed = false;
  bool headshotpoint_5 = false;
  bool prevent_teamkill = false;
  bool silverbullet = false;
  bool zombie_cry = false;
  bool mad_eye = false;
  bool envoy_eyes = false;
  bool undead_speedup = false;
  bool strong_eyes = false;
  bool angel_wing = false;
  bool quick_rescue = false;
  bool undead_driller = false;
  bool prevent_deathpenalty = false;
  bool point_x2 = false;
  bool add_type = false;
  uint16_t spray_id = 0;
  uint16_t disguise_character = 0;
  uint16_t id_in_room = 0;
  uint16_t country = 0;
  uint8_t character_type = 0;
  uint8_t league_rank = 0;
  uint8_t league_placement_grade = 0;
  std::vector<XQ_EQUIP_WEAPON_INFO> xq_equip_weapon_info;  // one for each weapon set
  std::array<int32_t, 20> character_equip_itemcode = {};
  std::vector<int32_t> buffitem_define_id;
  int32_t nCode = 0;
  FIELDS(pos, id, nickname, color_nickname, clan_name, color_clan_name, clan_mark_pos, clan_mark, rank, redcap,
         force_define_id, team_kill, total_game, out_rate, captain, ready, client_loading, kick_count, emblem_id,
         title_id, emblem_effect, nCode, rainbow, team_viproom)

  bool IsBlue() const { return pos % 2 == 1; }  // in modes with teams
};

struct XQ_PROFILE_WARE {
  std::string itemcode;
  uint8_t enchantgrade = 0;
  uint8_t enchantgrade2 = 0;
  uint8_t enchanttype = 0;
  FIELDS(itemcode, enchantgrade, enchantgrade2, enchanttype)
};

struct XQ_PROFILE_ITEM {
  std::string itemcode;
  uint8_t itemvalue = 0;
  FIELDS(itemcode, itemvalue)
};
