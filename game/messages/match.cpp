#include "game/messages/match.h"

#include "game/messages/catalogue.h"
#include "game/messages/match_rounds.h"

std::vector<MessageType> MatchMessages() {
  return TypesOf<EnterReq, EnterAck, PlayLatencyReq, PlayLatencyAck, AliveCheckAck, AliveCheckReq, ExitDuringPlayReq,
                 ExitDuringPlayAck, NetDisconAck, UserForcedDisconnectNotice, TimerAck, MoveReq, MoveAck, InputReq,
                 InputAck, AnimationReq, AnimationAck, SitWalkReq, SitWalkAck, WeaponTypeReq, FireReq, FireAck,
                 ThrowGrenadeReq, ThrowGrenadeAck, BombReq, BombAck, DamageReq, DamageAck, KillInfoReq, KillInfoAck,
                 MissionObjInstallReq, MissionObjInstallAck, MissionObjDismantlingReq, MissionObjDismantlingAck,
                 MissionObjExplosionReq, MissionObjExplosionAck, AllAroundReq, AllAroundAck>();
}

std::vector<MessageType> MatchRoundMessages() {
  return TypesOf<PlatformIngamePossibleCheckReq, PlatformIngamePossibleCheckAck, EndDataLoadingReq, EndDataLoadingAck,
                 GameStartNotice, IntrusionUserSerialNotice, EndGameRoundReq, RoundStartNotice, UserDeadNotice,
                 UserReviveNotice, LeaveGameNotice, PlatformIngameBackgroundUserNotice, ChatInRoomAllReq,
                 ChatInRoomAllAck, PlatformGerilaEventInfoReq, PlatformGerilaEventInfoAck, SupplyBoxKeyReq,
                 SaveEquipDurationInDbReq, PlatformSaveClanPointReq, ExitGameReq>();
}
