/*
 * Answers questions about a match from its list of fighters and its scores, and sends packets to
 * everybody in it. Sides aren't stored but derived from each fighter's position, and most answers
 * about enemies, survivors and winners build on that. A repeated message is sent once by
 * TellRepeatedly and again by each call of TellAgain until its repeats are used up.
 */
#include "servers/match/match_state.h"

#include <algorithm>

namespace servers {

void Trail::Add(glm::vec3 at, double now) {
  constexpr float minDistance = .5f;  // metres
  constexpr size_t maxPlaces = 200;
  // Someone who stands still adds nothing, so the last place keeps the time of arrival.
  if (!places.empty() && glm::distance(places.back().at, at) < minDistance) return;
  places.push_back({at, now});
  if (places.size() > maxPlaces) places.pop_front();
}

MatchState::MatchState(GameServer& server, Room& room)
    : server(server), room(room), navigation(server.shared.options.content, room.state.map) {}

eTEAMFLAG MatchState::SideOf(const Fighter& fighter) const {
  // Without teams everybody is INDIVIDUAL. Otherwise even positions are red and odd ones blue, so
  // position 3 is blue.
  if (!HasTeams(Mode())) return eTEAMFLAG::INDIVIDUAL;
  return fighter.pos % 2 ? eTEAMFLAG::BLUETEAM : eTEAMFLAG::REDTEAM;
}
bool MatchState::AreEnemies(const Fighter& one, const Fighter& other) const {
  return SideOf(one) == eTEAMFLAG::INDIVIDUAL || SideOf(one) != SideOf(other);
}
int MatchState::CountAlive(eTEAMFLAG side) const {
  return int(std::count_if(fighters.begin(), fighters.end(), [&](const Fighter& one) {
    return one.hasCharacter && one.HasLoaded() && one.health > 0 && SideOf(one) == side;
  }));
}
bool MatchState::IsBeaten(eTEAMFLAG side) const {
  int alive = 0, dead = 0;
  // Counts loading fighters as alive, unlike CountAlive. One dead and one loading means beaten;
  // two loading doesn't. An empty side is beaten too.
  for (const Fighter& one : fighters)
    if (one.hasCharacter && SideOf(one) == side) ++(one.health > 0 ? alive : dead);
  return !CountAlive(side) && (dead || !alive);
}
bool MatchState::HasOpponents() const {
  const Fighter* first = nullptr;
  for (const Fighter& fighter : fighters) {
    if (fighter.isObserver) continue;
    // Comparing neighbours is enough: if both sides are present, they meet somewhere in the list.
    if (first && AreEnemies(*first, fighter)) return true;
    first = &fighter;
  }
  return false;
}
bool MatchState::IsLoaded() const {
  return std::all_of(fighters.begin(), fighters.end(), [](const Fighter& one) { return one.HasLoaded(); });
}

bool MatchState::IsBest(const Fighter& fighter) const {
  const bool blue = IsBlue(SideOf(fighter));
  if (CountsPoints(Mode())) return scores[blue] > scores[!blue];
  // Fighters with equal kills can share first place, but nobody is best with none.
  return fighter.kills > 0 &&
         std::all_of(fighters.begin(), fighters.end(), [&](const Fighter& one) { return one.kills <= fighter.kills; });
}
bool MatchState::HasWon(const Fighter& fighter) const {
  if (HasTeams(Mode()) && !HasOpponents()) return true;  // the opponents have left
  const bool blue = IsBlue(SideOf(fighter));
  return HasRounds(Mode()) ? scores[blue] > scores[!blue] : IsBest(fighter);
}

void MatchState::TellAll(const Packet& packet) const {
  for (const Fighter& fighter : fighters)
    if (fighter.toClient) fighter.toClient(packet);
}
void MatchState::TellRepeatedly(RepeatedMessage& message, const Packet& packet) const {
  message = {packet, RepeatedMessage::maxRepeats};
  TellAll(packet);
}
void MatchState::TellAgain(RepeatedMessage& message) const {
  if (message.repeatsLeft == 0) return;
  --message.repeatsLeft;
  TellAll(message.packet);
}

}  // namespace servers
