#include "servers/match/reminders.h"

namespace servers {

static Packet HealthOf(const Fighter& fighter) { return Pack(DamageAck{0, fighter.user, fighter.health, ""}); }

void Reminders::Update() {
  constexpr double interval = 1;
  if (state.Now() < remindedAt + interval) return;
  remindedAt = state.Now();
  state.TellAll(AliveCheckAck{});
  for (Fighter& fighter : state.fighters) Remind(fighter);
  if (state.phase == MatchState::Phase::Fight) mission.TellAgain();
}

void Reminders::Remind(Fighter& fighter) {
  constexpr double quiet = .3;
  state.TellAgain(fighter.lastStance);
  state.TellAgain(fighter.lastWeapon);
  if (state.Now() >= fighter.movedAt + quiet) state.TellAgain(fighter.lastMove);
  if (fighter.healthRepeatsLeft == 0) return;
  --fighter.healthRepeatsLeft;
  if (fighter.health > 0 && fighter.health < Fighter::fullHealth) state.TellAll(HealthOf(fighter));
}

// The captain's client also sends this, but that may get lost, and the captain may be a bot.
void Reminders::TellState(Fighter& newcomer) {
  const auto& tell = newcomer.toClient;
  if (newcomer.stateRepeatsLeft == 0 || state.phase != MatchState::Phase::Fight || !tell) return;
  --newcomer.stateRepeatsLeft;
  AllAround::UserDataForNewUser data{newcomer.user, float(state.clockEndsAt - state.Now())};
  for (const Fighter& one : state.fighters)
    if (&one != &newcomer && !one.isObserver)
      data.users.push_back({one.user, one.health, one.body.at, one.kills, one.deaths, one.weaponSlot});
  tell(Pack(AllAroundAck{{std::move(data)}}));
  if (HasTeams(state.Mode()))
    tell(Pack(AllAroundAck{{AllAround::TeamWinDataForNewUser{newcomer.user, state.scores[1], state.scores[0]}}}));
  TellMissedState(newcomer);
}
void Reminders::TellMissedState(const Fighter& listener) {
  const auto& tell = listener.toClient;
  for (const Fighter& one : state.fighters) {
    if (one.health > 0 && one.health < Fighter::fullHealth) tell(HealthOf(one));
    if (!one.pickedUp.empty() && &one != &listener)  // whose own gun would be reloaded
      tell(Pack(AllAroundAck{{AllAround::PickUp{one.user, one.user, one.pickedUp}}}));
    for (const RepeatedMessage* message : {&one.lastMove, &one.lastStance, &one.lastWeapon})
      if (!message->IsEmpty()) tell(message->packet);
  }
  if (!mission.Latest().IsEmpty()) tell(mission.Latest().packet);
}

}  // namespace servers
