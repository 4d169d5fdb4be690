#include "game/lobby/channels/account_data.h"

#include "game/ground/data/clan_data.h"
#include "game/lobby/channels/game_server.h"
#include "game/lobby/possessions/equipment.h"
#include "game/lobby/tutorial/tutorial.h"

using UserInfo::Change;

void Keep(const UserDataInDbNotice& notice) {
  Change().nick = notice.nick;
  Change().rank = notice.rank;
  Change().fg_usn = notice.fg_usn;
  Change().cash = notice.cash;
  Change().salary = notice.salary;
  Change().clan_coin = notice.clan_coin;
  Change().nCode = notice.nCode;
  Tutorial::Begin(notice.tutorialStage, !HasNickname());
}

void Keep(const CharacterDataInDbNotice& notice) { Change().xq_character = notice.characters; }

void Keep(const WareDataInDbNotice& notice) {
  Change().xq_ware = notice.wares;
  Equipment::RestoreChosenSet();
}

void Keep(const ItemDataInDbNotice& notice) {
  Change().xq_item.Clear();
  for (const XQ_ITEM& item : notice.items) Change().xq_item.Add(item.iasn, item);
}

void Keep(const ClanInfoNotice& notice) {
  Change().clan_id = notice.clan_id;
  Change().clan_name = notice.clan_name;
  Change().clan_in_grade = notice.clan_in_grade;
  UserInfo::Clan() = {};  // the lobby requests the rest
  UserInfo::Clan().clan_name = notice.clan_name;
}

void Keep(const ClientItemNotice& notice) {
  for (const XQ_WEBITEM_DATA& item : notice.items) {
    const uint32_t code = item.item_code;
    const bool usable = code != 1061 && code != 1104 && (code < 1703 || code > 1705);
    if (usable) Change().xq_webitem[code] = item;
  }
}

void Keep(const EmblemCompleteListNotice& notice) {
  Change().xq_emblem = notice.emblems;
  Change().current_emblem_define_id = notice.emblems.empty() ? 0 : notice.current;
}

void Keep(const TitleCompleteListNotice& notice) {
  Change().xq_title = notice.titles;
  Change().current_title_define_id = notice.titles.empty() ? 0 : notice.current;
}
