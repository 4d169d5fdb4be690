#pragma once
#include <array>

#include "messages/packet.h"

// Detects duplicated datagrams. Most messages are idempotent. Only shots, throws and explosions aren't, and two
// different ones are never identical to the last bit within such a short time.
class DuplicateFilter {
 public:
  bool IsDuplicate(const Packet& packet, double now);

 private:
  struct Seen {
    double at = -1;
    size_t hash = 0;
  };
  std::array<Seen, 32> last;
  size_t next = 0;
};
