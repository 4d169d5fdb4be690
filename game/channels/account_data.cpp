#include "game/channels/account_data.h"

#include "game/channels/game_server.h"
#include "game/data/user_info.h"
#include "game/inventory/equipment.h"
#include "game/tutorial/tutorial.h"

using UserInfo::User;

void Keep(const UserDataInDbNotice& notice) {
  UserInfo::Change().nick = notice.nick;
  UserInfo::Change().rank = notice.rank;
  UserInfo::Change().fg_usn = notice.fg_usn;
  UserInfo::Change().cash = notice.cash;
  UserInfo::Change().salary = notice.salary;
  UserInfo::Change().clan_coin = notice.clan_coin;
  UserInfo::Change().nCode = notice.nCode;
  Tutorial::Begin(notice.tutorialStage, !HasNickname());
}

void Keep(const CharacterDataInDbNotice& notice) { UserInfo::Change().xq_character = notice.characters; }

void Keep(const WareDataInDbNotice& notice) {
  UserInfo::Change().xq_ware = notice.wares;
  Equipment::TakeUpLastSet();
}

void Keep(const ItemDataInDbNotice& notice) {
  UserInfo::Change().xq_item.Clear();
  for (const XQ_ITEM& item : notice.items) UserInfo::Change().xq_item.Add(item.iasn, item);
}

void Keep(const ClanInfoNotice& notice) {
  UserInfo::Change().clan_id = notice.clan_id;
  UserInfo::Change().clan_name = notice.clan_name;
  UserInfo::Change().clan_in_grade = notice.clan_in_grade;
  UserInfo::Clan() = {};  // the lobby asks for the rest
  UserInfo::Clan().clan_name = notice.clan_name;
}

void Keep(const ClientItemNotice& notice) {
  for (const XQ_WEBITEM_DATA& item : notice.items) {
    const uint32_t code = item.item_code;
    const bool usable = code != 1061 && code != 1104 && (code < 1703 || code > 1705);
    if (usable) UserInfo::Change().xq_webitem[code] = item;
  }
}

void Keep(const EmblemCompleteListNotice& notice) {
  UserInfo::Change().xq_emblem = notice.emblems;
  UserInfo::Change().current_emblem_define_id = notice.emblems.empty() ? 0 : notice.current;
}

void Keep(const TitleCompleteListNotice& notice) {
  UserInfo::Change().xq_title = notice.titles;
  UserInfo::Change().current_title_define_id = notice.titles.empty() ? 0 : notice.current;
}
