#include "game/lobby/channels/account_data.h"

#include "game/common/data/clan_data.h"
#include "game/lobby/channels/game_server.h"
#include "game/lobby/possessions/equipment.h"
#include "game/lobby/tutorial/tutorial.h"

using UserInfo::MutableUser;

void Keep(const UserDataInDbNotice& notice) {
  MutableUser().nick = notice.nick;
  MutableUser().rank = notice.rank;
  MutableUser().fg_usn = notice.fg_usn;
  MutableUser().cash = notice.cash;
  MutableUser().salary = notice.salary;
  MutableUser().clan_coin = notice.clan_coin;
  MutableUser().nCode = notice.nCode;
  Tutorial::Begin(notice.tutorialStage, !HasNickname());
  if (!HasNickname()) Equipment::ChooseSet(0);  // the last choice was made with a deleted account
}

void Keep(const CharacterDataInDbNotice& notice) { MutableUser().xq_character = notice.characters; }

void Keep(const WareDataInDbNotice& notice) {
  MutableUser().xq_ware = notice.wares;
  Equipment::RestoreChosenSet();
}

void Keep(const ItemDataInDbNotice& notice) {
  MutableUser().xq_item.Clear();
  for (const XQ_ITEM& item : notice.items) {
    MutableUser().xq_item.Add(item.iasn, item);
    Log::Detail(fmt::format("iasn : {}", item.iasn));
    Log::Detail(fmt::format("item code : {}", item.itemcode));
  }
}

void Keep(const ClanInfoNotice& notice) {
  MutableUser().clan_id = notice.clan_id;
  MutableUser().clan_name = notice.clan_name;
  MutableUser().clan_in_grade = notice.clan_in_grade;
  if (notice.clan_name == UserInfo::Clan().clan_name) return;  // only the server has changed
  UserInfo::Clan() = {};                                       // the lobby requests the rest
  UserInfo::Clan().clan_name = notice.clan_name;
}

void Keep(const ClientItemNotice& notice) {
  for (const XQ_WEBITEM_DATA& item : notice.items) {
    const uint32_t code = item.item_code;
    const bool usable = code != 1061 && code != 1104 && (code < 1703 || code > 1705);
    if (usable) MutableUser().xq_webitem[code] = item;
  }
}

void Keep(const EmblemCompleteListNotice& notice) {
  MutableUser().xq_emblem = notice.emblems;
  MutableUser().current_emblem_define_id = notice.emblems.empty() ? 0 : notice.current;
}

void Keep(const TitleCompleteListNotice& notice) {
  MutableUser().xq_title = notice.titles;
  MutableUser().current_title_define_id = notice.titles.empty() ? 0 : notice.current;
}
