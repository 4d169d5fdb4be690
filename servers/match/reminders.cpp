#include "servers/match/reminders.h"

namespace servers {

static Packet HealthOf(const Fighter& fighter) { return Pack(DamageAck{0, fighter.user, fighter.health, ""}); }

void Reminders::Update() {
  constexpr double interval = 1;
  if (battle.Now() < remindedAt + interval) return;
  remindedAt = battle.Now();
  battle.TellAll(AliveCheckAck{});
  for (Fighter& fighter : battle.fighters) {
    Remind(fighter);
    if (fighter.stateRepeatsLeft == 0 || battle.phase != Battle::Phase::Fight) continue;
    --fighter.stateRepeatsLeft;
    TellState(fighter);
  }
  if (battle.phase == Battle::Phase::Fight) mission.TellAgain();
}

void Reminders::Remind(Fighter& fighter) {
  constexpr double quiet = .3;
  battle.TellAgain(fighter.lastStance);
  battle.TellAgain(fighter.lastWeapon);
  if (battle.Now() >= fighter.movedAt + quiet) battle.TellAgain(fighter.lastMove);
  if (fighter.healthRepeatsLeft == 0) return;
  --fighter.healthRepeatsLeft;
  if (fighter.health > 0 && fighter.health < Fighter::fullHealth) battle.TellAll(HealthOf(fighter));
}

// The captain's client also sends this, but that may get lost, and the captain may be a bot.
void Reminders::TellState(const Fighter& newcomer) {
  const auto& tell = newcomer.toClient;
  if (!tell) return;
  AllAround::UserDataForNewUser state{newcomer.user, float(battle.clockEndsAt - battle.Now())};
  for (const Fighter& one : battle.fighters)
    if (&one != &newcomer && !one.isObserver)
      state.users.push_back({one.user, one.health, one.body.at, one.kills, one.deaths, one.weaponSlot});
  tell(Pack(AllAroundAck{{std::move(state)}}));
  if (HasTeams(battle.Mode()))
    tell(Pack(AllAroundAck{{AllAround::TeamWinDataForNewUser{newcomer.user, battle.scores[1], battle.scores[0]}}}));
  TellMissedState(newcomer);
}
void Reminders::TellMissedState(const Fighter& listener) {
  const auto& tell = listener.toClient;
  for (const Fighter& one : battle.fighters) {
    if (one.health > 0 && one.health < Fighter::fullHealth) tell(HealthOf(one));
    for (const RepeatedMessage* news : {&one.lastMove, &one.lastStance, &one.lastWeapon})
      if (!news->IsEmpty()) tell(news->packet);
  }
  if (!mission.Latest().IsEmpty()) tell(mission.Latest().packet);
}

}  // namespace servers
