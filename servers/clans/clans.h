// The clans. Their members and grades are in the `clan` of each account.
#pragma once
#include <string>
#include <vector>

#include "messages/clans.h"
#include "servers/accounts/clan_data.h"

struct WeaponRow;

namespace servers {

struct Account;
struct Shared;
struct Player;

struct Clan {
  std::string name;
  int32_t founded = 0;  // e.g. 20261224
  std::string notice;
  std::string introduction;
  uint16_t limitGrade = 0;
  ClanJoinKind joinKind = ClanJoinKind::Open;
  uint32_t points = 0;
  uint32_t wins = 0;
  uint32_t losses = 0;
  FIELDS(name, founded, notice, introduction, limitGrade, joinKind, points, wins, losses)

  uint32_t Matches() const { return wins + losses; }
};

struct Clans {
  std::vector<Clan> all;
  bool begun = false;  // the bots' clans have been created
  FIELDS(all, begun)

  Clan* Find(const std::string& name);
  const Clan* Find(const std::string& name) const;
};

constexpr size_t maxClanMembers = 100;
bool AreValidJoinRules(uint16_t limitGrade, ClanJoinKind kind);  // whether these rules for joining exist
std::string ClanDateText(int32_t date);                          // e.g. "2026.12.24"

bool IsFull(const Player& asking, const Clan& clan);
uint32_t RankOf(const Shared& shared, const Clan& clan);  // 0 = no matches yet

void TellRoomOfClan(Shared& shared, const Account& account);
void LeaveForeignClanRoom(Player& player);  // leaves a clan room that isn't for the player's clan; not during a match
void AddMember(Shared& shared, Account& account, const Clan& clan);
void RemoveMember(Shared& shared, Account& account, ClanPopupNotice::Reason reason);
void LeaveClanOfDeletedAccount(Shared& shared, Account& account);  // when the account is deleted
void CloseClan(Shared& shared, const std::string& name);

// Clan matches.
void CountKill(const WeaponRow* weapon, bool head, ClanRecord& record);
void AddClanRecord(Player& player, const ClanRecord& match);
void AddClanResult(Shared& shared, const std::string& winner, const std::string& loser);

void CreateMissingClans(Shared& shared);  // those named by options and accounts

}  // namespace servers
