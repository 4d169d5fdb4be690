#include "messages/duplicate_filter.h"

#include <algorithm>
#include <string_view>

#include "messages/match.h"

// Seconds during which an identical message must be a duplicate; 0 = duplicates are harmless.
static double MinInterval(uint16_t id) {
  switch (IngameProtocol(id)) {
    case FireReq::id:
    case FireAck::id:
      return .4;
    case ThrowGrenadeReq::id:  // clients repeat these if there is no reply
    case ThrowGrenadeAck::id:
    case BombReq::id:
    case BombAck::id:
      return 1.2;
    default:
      return 0;
  }
}

bool DuplicateFilter::IsDuplicate(const Packet& packet, double now) {
  const double window = MinInterval(packet.id);
  if (window == 0) return false;
  const std::string_view bytes(reinterpret_cast<const char*>(packet.payload.data()), packet.payload.size());
  const size_t hash = std::hash<std::string_view>{}(bytes) + packet.id;
  if (std::any_of(last.begin(), last.end(), [&](const Seen& one) { return one.hash == hash && one.at > now - window; }))
    return true;
  last[next++ % last.size()] = {now, hash};
  return false;
}
