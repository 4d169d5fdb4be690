#pragma once
#include "messages/fields.h"

// Records as the servers send them; the client stores them unchanged.

enum class PlatformType : int32_t { PC = 0, Google = 5, Apple = 6, Facebook = 7, VARNID = 8 };  // of the account
enum class GradeInClan : int16_t {
  GRADE_NOCLAN = -1,
  GRADE_AWAITER,
  GRADE_REGULAR,
  GRADE_STEP,
  GRADE_ADMIN,
  GRADE_MAX
};

struct ClanMemberItem {
  std::string nickName;
  uint16_t index = 0;  // page of the member list, not sent
  uint16_t serverID = 0;
  uint16_t channelID = 0;  // 0 = offline
  uint16_t roomID = 0;
  uint16_t rank = 0;
  GradeInClan gradeInClan = GradeInClan::GRADE_AWAITER;
  int32_t country = 0;
  using Unread = std::array<int32_t, 2>;
  FIELDS(nickName, serverID, channelID, roomID, rank, gradeInClan, Skipped<Unread>(), country)
};

enum class eGameServerType : uint8_t { Normal = 0, Clan = 2, Unknown = 255 };

struct XQ_SERVER {
  eGameServerType server_type = eGameServerType::Normal;
  uint16_t server_number = 0;
  uint16_t user_count = 0;
  uint16_t max_user = 0;
  std::string server_name;
  FIELDS(server_type, server_number, user_count, max_user, server_name)
};

enum class CHANNEL_TYPE : int32_t {
  CT_GENERAL,
  CT_TOURNAMENT,
  CT_CHANNELSCRAMBLE,
  CT_CLAN_CHANNEL = 4,
  CT_RANK_CHANNEL = 8,  // for beginners
  Unknown = 255
};

struct XQ_CHANNEL {
  std::string channel_name;
  uint16_t current_user_count = 0;
  uint16_t max_user_count = 0;
  CHANNEL_TYPE channel_type = CHANNEL_TYPE::CT_GENERAL;
  FIELDS(channel_name, current_user_count, max_user_count, channel_type)
};

constexpr uint32_t permanentDays = 15000;  // items with at least this many days left are permanent
constexpr int32_t fullDurability = 10000;  // of a new or repaired item

struct XQ_ITEM {
  int32_t iasn = 0;
  std::string itemcode;
  int32_t duration = 0;   // 0 = worn out
  uint16_t timeleft = 0;  // in days; 0 = expired
  uint8_t enchant_grade = 0;
  uint8_t enchant_grade2 = 0;
  uint8_t enchant_type = 0;
  uint8_t itemvalue = 0;
  int32_t bulletmark = 0;
  FIELDS(iasn, Fixed<8>(itemcode), duration, timeleft, enchant_grade, enchant_grade2, enchant_type, itemvalue,
         bulletmark, Skipped<uint8_t>())
};

struct XQ_CHARACTER {
  int32_t ig_usn = 0;
  int32_t exp = 0;
  int32_t win = 0;
  int32_t lose = 0;
  int32_t kill = 0;
  int32_t death = 0;
  uint16_t army = 0;
  uint16_t skin = 0;
  std::array<int64_t, 20> equip_status = {};  // serials of the worn items
  std::vector<XQ_ITEM> character_equip_item;  // not sent; filled in by the client
  FIELDS(ig_usn, exp, win, lose, kill, death, army, skin, equip_status, Skipped<uint8_t>())
};

struct XQ_WARE {
  enum Slot { Main = 0, Second = 5, Grenade = 10, Smoke = 11, Flash = 12, Melee = 13 };
  static constexpr std::array displayOrder = {Main, Second, Melee, Grenade, Smoke, Flash};  // in display order
  static constexpr bool IsInAllSets(Slot place) { return place >= Grenade && place <= Flash; }

  int32_t iwsn = 0;
  std::array<int32_t, 17> iware = {};  // an item serial for each Slot
  FIELDS(iwsn, iware)
};

struct XQ_WEBITEM_DATA {
  uint32_t item_code = 0;
  uint32_t item_timeleft = 0;
  uint8_t item_count = 0;
  FIELDS(item_code, item_timeleft, item_count)
};

struct XQ_EMBLEM {
  int32_t define_id = 0;
  bool check = false;
  int32_t timeleft = 0;
  int32_t emblem_effect = 0;
  FIELDS(define_id, check, timeleft, emblem_effect)
};

struct XQ_TITLE {
  int32_t define_id = 0;
  bool check = false;
  int32_t timeleft = 0;
  FIELDS(define_id, check, timeleft)
};
