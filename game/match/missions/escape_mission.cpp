#include "game/match/missions/escape_mission.h"

#include "game/match/bodies/in_game_send.h"
#include "game/match/flow/texts.h"
#include "game/match/hud/mission_ui.h"

void EscapeMission::RoundStart() {
  constexpr double pause = 3;
  closedUntil = Time::now + pause;
  escaped = false;
  tellAt = 0;
  Show(safeZone);
  if (safeZone) Lead(0, &safeZone->object(), GoalMark::WayOut);
}
void EscapeMission::Update(Character& player) {
  if (tellAt > 0 && Time::now >= tellAt) Tell();
  if (!IsRed(player) || escaped || Time::now < closedUntil || !safeZone || !player.Status.IsAlive() ||
      !safeZone->IsReached(player, 1))
    return;
  escaped = true;
  ++player.PlayData.MissionCount;
  Tell();
}
void EscapeMission::Tell() {
  tellAt = Time::now + untilAgain;
  InGameSend::Tell(AllAroundReq{AllAround::EscapeDataResult{true}});
}
void EscapeMission::Escaped(bool result) {
  tellAt = 0;
  escaped = escaped || Time::now >= closedUntil;
  MissionUI::ShowResoultMessage(AmRed() ? (result ? Texts::weEscaped : Texts::weDidNotEscape)
                                        : (result ? Texts::redEscaped : Texts::weStoppedRed));
}
