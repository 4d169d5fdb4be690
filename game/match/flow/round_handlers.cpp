// Messages of the game server about the match: its start, its rounds, its end.
#include "game/common/data/user_info.h"
#include "game/common/network/handlers.h"
#include "game/match/characters/character.h"
#include "game/match/flow/in_game_receive.h"
#include "game/match/flow/ingame.h"
#include "game/match/flow/leaving.h"
#include "messages/match_rounds.h"
#include "messages/match_start.h"

namespace {

void OnAllowed(const PlatformIngamePossibleCheckAck&) { Ingame::instance->entry.Allowed(); }
void OnGameStart(const GameStartNotice&) { InGameReceive::GameStartEvent(); }
void OnLateEntry(const EndDataLoadingAck& answer) {
  if (!answer.refused) return InGameReceive::IntrusionWaitEvent();
  if (!Ingame::instance->end.HasEnded()) LoseMatch();  // otherwise the result screen leads back to the room
}
void OnLatePlayer(const IntrusionUserSerialNotice& notice) {
  if (XQ_GAMEROOM_USERINFO* member = UserInfo::Room().Find(notice.user)) member->pos = notice.pos;
  InGameReceive::IntrusionPlayerEvent(notice.user);
}

void OnRoundEnd(const EndGameRoundReq& round) { InGameReceive::RoundEndEvent(round.winner); }
void OnRoundStart(const RoundStartNotice&) { InGameReceive::GameRoundStartEvent(); }
// The match server's message may have overtaken a respawn. Then the kill is counted, but the player stands again.
void OnKill(const UserDeadNotice& kill) {
  InGameReceive::UpdateKillInfo(kill);
  if (const Ref<Character> dead = Character::Find(kill.dead)) dead->Death();
}
void OnSpawns(const UserReviveNotice& spawns) { InGameReceive::RandomSpawn(spawns); }

void OnGameEnd(const GameEndAck&) { InGameReceive::GameStopEvent(); }
void OnEventInfo(const PlatformGerilaEventInfoAck& info) {
  UserInfo::Room().guelilla_eventroom = info.eventRoom;
  UserInfo::Room().event_exp = info.exp;
  UserInfo::Room().event_sp = info.sp;
  Ingame::instance->end.OpenResult();
}
}  // namespace

const Handlers roundHandlers(Handlers::Match,
                             {On<OnAllowed>(), On<OnGameStart>(), On<OnLateEntry>(), On<OnLatePlayer>(),
                              On<OnRoundEnd>(), On<OnRoundStart>(), On<OnKill>(), On<OnSpawns>(), On<OnGameEnd>()});
const Handlers eventHandlers(Handlers::Match | Handlers::MatchServer, {On<OnEventInfo>()});
