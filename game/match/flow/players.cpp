#include "game/match/flow/players.h"

#include "game/common/data/user_info.h"
#include "game/common/scenes/util.h"
#include "game/match/camera/observer_move.h"
#include "game/match/characters/character.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/characters/player_move.h"
#include "game/match/characters/player_sit.h"
#include "game/match/flow/ingame.h"
#include "game/match/hud/in_game_ui.h"
#include "game/match/pooling/pooling_manager.h"
#include "game/match/weapons/inventory.h"
#include "messages/find.h"

using enum eTEAMFLAG;

// ---- at the start of the match

Steps Players::CreateAll() {
  Steps steps;
  for (auto& [id, unused] : UserInfo::Room().room_userdata)
    steps.push_back([this, id = id] {
      if (const XQ_GAMEROOM_USERINFO* member = UserInfo::Room().Find(id))  // may have left in the meantime
        Create(*member, member->nickname == UserInfo::User().nick);
    });
  steps.push_back([this] { ColourNames(); });
  return steps;
}

bool Players::Create(const XQ_GAMEROOM_USERINFO& member, bool isMine) {
  GameRoomData& room = UserInfo::Room();
  if (isMine) UserInfo::GameID = member.id;
  const eTEAMFLAG side = match.isIndividualMode ? INDIVIDUAL : member.pos % 2 ? BLUETEAM : REDTEAM;
  Object& spawn = SpawnOf(side, member.pos);
  if (room.IsObserverSlot(member.pos)) {
    if (isMine) room.isObserverUI = true;
    const Ref<Character> watcher = Character::CreateObserverCahracter(member, spawn, isMine, side);
    if (isMine && watcher) watcher->_observerMove->Begin();
    return bool(watcher);
  }
  const Ref<Character> body = Character::CreateCharacter(member, spawn, isMine);
  if (!body) return false;
  body->InitializeWeapons(member);
  body->InitialzieEquipItem(member);
  body->PlayData.InitPlayData(side);
  body->SetTeamLook();
  match.TeamInfo[side].push_back(body);
  if (isMine) InGameUI::instance->Revive(body->Status.Current.HP);
  return true;
}

Object& Players::SpawnOf(eTEAMFLAG side, uint8_t pos) const {
  const auto& spawns = side == INDIVIDUAL ? match.IndividualSpawnPosition
                       : side == BLUETEAM ? match.BlueTeamSpawnPosition
                                          : match.RedTeamSpawnPosition;
  const size_t spawn = side == INDIVIDUAL ? pos : pos / 2;
  return spawns.empty() ? match.object() : *spawns[spawn % spawns.size()];
}

void Players::ColourNames() const {
  const Colour red{1, 0, 0, 1}, yellow{1, .9216f, .0157f, 1};
  const Ref<Character>& me = Character::MyPlayer;
  if (!me || me->isObserver) return;  // observers have their own marks
  for (auto& [side, players] : match.TeamInfo)
    for (const Ref<Character>& player : players) {
      const bool friendly = !match.isIndividualMode && side == me->GetTeamFlag();
      player->SetNicknameColorByTeam(friendly ? yellow : red);
      player->MarkAsEnemy(!friendly && player != me);
      if (friendly) player->SetActiveNickNameUI(true);
    }
}

// ---- joining late

// The state that the captain sends doesn't include the stances.
static void RepeatMyStance() {
  const Ref<Character>& me = Character::MyPlayer;
  if (!me || me->isObserver) return;
  const bool sits = me->_PlayerSit->IsSit, walks = me->Move->IsWalk;
  if (sits || walks) InGameSend::Send(SitWalkReq{UserInfo::GameID, sits, walks});  // even without room to stand
}
void Players::JoinLate(uint16_t user) {
  if (match.IsCaptain()) SendMatchState(user);
  RepeatMyStance();
  if (HasRounds(Util::CurrentGameMode)) waiting.insert(user);
  else CreateLate(user);
}
void Players::Spawned(uint16_t user) {
  if (!waiting.erase(user)) return;
  CreateLate(user);
  if (const Ref<Character> body = Character::Find(user)) body->hasRespawned = true;
}
// The captain doesn't know them yet, and on the servers they have neither health nor deaths.
void Players::HideWaiting(const AllAround::UserDataForNewUser& state) {
  if (!HasRounds(Util::CurrentGameMode)) return;
  for (const Ref<Character>& one : PoolingManager::Character.GetList()) {
    const AllAround::UserData* known = FindBy(state.users, &AllAround::UserData::user, one->Id);
    const bool takesPart = known && (known->hp > 0 || known->deaths > 0);
    if (takesPart || one->IsMine || one->isObserver || one->hasRespawned) continue;
    waiting.insert(one->Id);
    Remove(*one);
  }
}
void Players::CreateLate(uint16_t user) {
  const XQ_GAMEROOM_USERINFO* member = UserInfo::Room().Find(user);
  if (!member || Character::Find(user) || !Create(*member, false)) return;
  ColourNames();
  UpdateRanks();
}

void Players::SendMatchState(uint16_t newUser) const {
  AllAround::UserDataForNewUser state{newUser, InGameUI::instance->miniScoreUI->RemainTime};
  for (const Ref<Character>& body : PoolingManager::Character.GetList()) {
    const Inventory* inventory = body->Inven;
    const int slot =
        inventory ? int(std::find(inventory->Weapons.begin(), inventory->Weapons.end(), inventory->CurrentWeapon) -
                        inventory->Weapons.begin())
                  : 0;
    state.users.push_back({body->Id, body->Status.Current.HP, body->object().Position(), body->PlayData.KillCount,
                           body->PlayData.DeadCount, slot});
  }
  InGameSend::Send(AllAroundReq{std::move(state)});
  if (!match.isIndividualMode)
    InGameSend::Send(AllAroundReq{
        AllAround::TeamWinDataForNewUser{newUser, match.TeamPlayInfo[BLUETEAM], match.TeamPlayInfo[REDTEAM]}});
}

// ---- respawning and leaving

void Players::Revive(Character& player, int spawn) const {
  const auto& spawns = match.IndividualSpawnPosition;
  if (player.GetTeamFlag() != INDIVIDUAL) return player.Revive();
  if (spawn >= 0 && size_t(spawn) < spawns.size()) player.Revive(spawns[size_t(spawn)]);
}
void Players::Remove(Character& player) {
  // The scene ends when the player leaves. Others who leave just before the result opens are still part of it.
  if (player.IsMine || match.end.IsResultFixed()) return;
  std::erase_if(match.TeamInfo[player.GetTeamFlag()], [&](const Ref<Character>& one) { return one == &player; });
  player.Remove();
  UpdateRanks();
}

// ---- ranking

Teams Players::Ranked() const {
  Teams all = match.TeamInfo;
  for (eTEAMFLAG side : {BLUETEAM, REDTEAM, INDIVIDUAL}) {
    std::vector<Ref<Character>>& players = all[side];
    std::erase_if(players, [](const Ref<Character>& one) { return !one; });
    std::stable_sort(players.begin(), players.end(),
                     [](auto& a, auto& b) { return a->PlayData.KillCount > b->PlayData.KillCount; });
  }
  return all;
}
void Players::UpdateRanks() const {
  const Teams all = Ranked();
  for (auto& [side, players] : all)
    for (size_t i = 0; i < players.size(); ++i) players[i]->PlayData.Rank = int(i) + 1;
  InGameUI::instance->miniScoreUI->SetKillCount(all.at(INDIVIDUAL));
  InGameUI::instance->scoreUI->Init(Util::CurrentGameMode, all);
}
