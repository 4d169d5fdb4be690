#include "game/channels/account_data.h"

#include "game/channels/game_server.h"
#include "game/data/user_info.h"
#include "game/inventory/equipment.h"
#include "game/tutorial/tutorial.h"

using UserInfo::User;

void Keep(const UserDataInDbNotice& notice) {
  User().nick = notice.nick;
  User().rank = notice.rank;
  User().fg_usn = notice.fg_usn;
  User().cash = notice.cash;
  User().salary = notice.salary;
  User().clan_coin = notice.clan_coin;
  User().nCode = notice.nCode;
  Tutorial::Begin(notice.tutorialStage, !HasNickname());
}

void Keep(const CharacterDataInDbNotice& notice) { User().xq_character = notice.characters; }

void Keep(const WareDataInDbNotice& notice) {
  User().xq_ware = notice.wares;
  Equipment::TakeUpLastSet();
}

void Keep(const ItemDataInDbNotice& notice) {
  User().xq_item.Clear();
  User().xq_itemKey.clear();
  for (const XQ_ITEM& item : notice.items)
    if (User().xq_item.Add(item.iasn, item)) User().xq_itemKey.push_back(item.iasn);
}

void Keep(const ClanInfoNotice& notice) {
  User().clan_id = notice.clan_id;
  User().clan_name = notice.clan_name;
  User().clan_in_grade = notice.clan_in_grade;
  UserInfo::Clan() = {};  // the lobby asks for the rest
  UserInfo::Clan().clan_name = notice.clan_name;
}

void Keep(const ClientItemNotice& notice) {
  for (const XQ_WEBITEM_DATA& item : notice.items) {
    const uint32_t code = item.item_code;
    const bool usable = code != 1061 && code != 1104 && (code < 1703 || code > 1705);
    if (usable) User().xq_webitem[code] = item;
  }
}

void Keep(const EmblemCompleteListNotice& notice) {
  User().xq_emblem = notice.emblems;
  User().current_emblem_define_id = notice.emblems.empty() ? 0 : notice.current;
}

void Keep(const TitleCompleteListNotice& notice) {
  User().xq_title = notice.titles;
  User().current_title_define_id = notice.titles.empty() ? 0 : notice.current;
}
