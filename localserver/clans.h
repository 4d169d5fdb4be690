// What is kept of clans. Who is in one, and in which grade, stands in each account's own `clan`.
#pragma once
#include <string>
#include <vector>

#include "game/messages/clans.h"

namespace localserver {

struct Account;
struct World;
struct Player;
struct Weapon;

// What somebody has done for his clan in matches against others.
struct ClanRecord {
  uint32_t wins = 0;
  uint32_t losses = 0;
  uint32_t kills = 0;
  uint32_t deaths = 0;
  uint32_t assists = 0;
  uint32_t hits = 0;
  uint32_t hitsOnHeadAndBody = 0;
  uint32_t headshotKills = 0;
  uint32_t rifleKills = 0;
  uint32_t sniperKills = 0;
  uint32_t grenadeKills = 0;
  FIELDS(wins, losses, kills, deaths, assists, hits, hitsOnHeadAndBody, headshotKills, rifleKills, sniperKills,
         grenadeKills)
};

struct ClanRequest {
  std::string clan;
  int32_t date = 0;  // 20261224
  FIELDS(clan, date)
};

// Of an account.
struct ClanLife {
  ClanRecord record;                     // in his present clan
  std::vector<ClanRequest> requests;     // to join
  std::vector<std::string> invitations;  // of clans
  FIELDS(record, requests, invitations)
};

struct Clan {
  std::string name;
  int32_t founded = 0;  // 20261224
  std::string notice;
  std::string introduction;
  uint16_t limitGrade = 0;
  ClanJoinKind joinKind = ClanJoinKind::Open;
  uint32_t points = 0;
  uint32_t wins = 0;
  uint32_t losses = 0;
  FIELDS(name, founded, notice, introduction, limitGrade, joinKind, points, wins, losses)
};

struct Clans {
  std::vector<Clan> all;
  bool begun = false;  // those of our own players are there
  FIELDS(all, begun)

  Clan* Find(const std::string& name);
};

constexpr size_t mostClanMembers = 100;
std::string ClanDateText(int32_t date);  // 2026.12.24

bool HasClan(const Account& account);  // who has only asked for it has none
std::vector<Account*> MembersOf(World& world, const std::string& clan);
uint32_t RankOf(const World& world, const Clan& clan);  // 0: none before its first match

void TellRoomOfClan(World& world, const Account& account);
void LeaveForeignClans(Player& player);  // where his own doesn't fight
void LetIn(World& world, Account& account, const Clan& clan);
void LetGo(World& world, Account& account, ClanPopupNotice::Reason reason);
void LeaveClanForGood(World& world, Account& account);  // the account ends
void CloseClan(World& world, const std::string& name);

// Matches between clans.
void CountKill(const Weapon* weapon, bool head, ClanRecord& record);
void CountForClan(Player& player, const ClanRecord& match);
void CountForClans(World& world, const std::string& winner, const std::string& loser);

void BringClans(World& world);     // of the accounts that begin in one
void BringBotClans(World& world);  // with a past

}  // namespace localserver
