#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "messages/packet.h"

// A server for fuzzing: it sends recorded packets in any order, repeated, truncated, altered and mixed with random
// ones. Each number gives one reproducible sequence, which is sent to a copy of the client in its current state.
// Meanwhile, random controls are pressed.
class FuzzingServer {
 public:
  void Record(const Packet& packet) { recorded.push_back(packet); }
  size_t RecordedCount() const { return recorded.size(); }

  // What went wrong in the client; empty if nothing did.
  std::string Send(uint64_t number, int length) const;

 private:
  std::string SendToCopy(uint64_t number, int length) const;
  std::vector<Packet> Sequence(uint64_t number, int length) const;
  std::vector<Packet> recorded;
};
