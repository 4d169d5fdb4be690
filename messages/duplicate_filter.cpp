#include "messages/duplicate_filter.h"

#include <algorithm>
#include <string_view>

#include "messages/match.h"

static bool CountsEachTime(uint16_t id) {
  for (const uint16_t one : {uint16_t(FireReq::id), uint16_t(BombReq::id), uint16_t(ThrowGrenadeReq::id),
                             uint16_t(FireAck::id), uint16_t(BombAck::id), uint16_t(ThrowGrenadeAck::id)})
    if (id == one) return true;
  return false;
}

bool DuplicateFilter::IsDuplicate(const Packet& packet, double now) {
  constexpr double window = .4;  // seconds
  if (!CountsEachTime(packet.id)) return false;
  const std::string_view bytes(reinterpret_cast<const char*>(packet.payload.data()), packet.payload.size());
  const size_t hash = std::hash<std::string_view>{}(bytes) + packet.id;
  if (std::any_of(last.begin(), last.end(), [&](const Seen& one) { return one.hash == hash && one.at > now - window; }))
    return true;
  last[next++ % last.size()] = {now, hash};
  return false;
}
