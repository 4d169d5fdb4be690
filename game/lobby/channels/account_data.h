#pragma once
#include "messages/account.h"

// Store a game server's account data in the player's record.
void Keep(const UserDataInDbNotice& notice);
void Keep(const CharacterDataInDbNotice& notice);
void Keep(const WareDataInDbNotice& notice);
void Keep(const ItemDataInDbNotice& notice);
void Keep(const ClanInfoNotice& notice);
void Keep(const ClientItemNotice& notice);
void Keep(const EmblemCompleteListNotice& notice);
void Keep(const TitleCompleteListNotice& notice);

template <class Notice>
void Take(const Notice& notice) {  // for handler tables
  Keep(notice);
}
