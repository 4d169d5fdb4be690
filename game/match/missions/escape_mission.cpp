#include "game/match/missions/escape_mission.h"

#include "game/match/characters/in_game_send.h"
#include "game/match/flow/texts.h"
#include "game/match/hud/mission_ui.h"

void EscapeMission::RoundStart() {
  constexpr double pause = 3;
  blockedUntil = Time::now + pause;
  escaped = false;
  repeatAt = 0;
  Show(safeZone);
  if (safeZone) SetMark(0, &safeZone->object(), GoalMark::WayOut);
}
void EscapeMission::Update(Character& player) {
  if (repeatAt > 0 && Time::now >= repeatAt) ReportEscape();
  if (!IsRed(player) || escaped || Time::now < blockedUntil || !safeZone || !player.Status.IsAlive() ||
      !safeZone->IsReached(player, 1))
    return;
  escaped = true;
  ++player.PlayData.MissionCount;
  ReportEscape();
}
void EscapeMission::ReportEscape() {
  repeatAt = Time::now + repeatInterval;
  InGameSend::Send(AllAroundReq{AllAround::EscapeDataResult{true}});
}
void EscapeMission::Escaped(bool result) {
  repeatAt = 0;
  escaped = escaped || Time::now >= blockedUntil;
  MissionUI::ShowResoultMessage(AmRed() ? (result ? Texts::weEscaped : Texts::weDidNotEscape)
                                        : (result ? Texts::redEscaped : Texts::weStoppedRed));
}
