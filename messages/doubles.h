#pragma once
#include <array>

#include "messages/packet.h"

// Datagrams sometimes come twice. Most messages change nothing the second time; this finds the others: shots, throws
// and bursts, which are never alike to the last bit within so short a time.
class Doubles {
 public:
  bool Has(const Packet& packet, double now);

 private:
  struct Seen {
    double at = -1;
    size_t hash = 0;
  };
  std::array<Seen, 32> last;
  size_t next = 0;
};
