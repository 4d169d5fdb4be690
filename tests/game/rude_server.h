#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "messages/packet.h"

// A server that says anything at all, in any order: packets that the real ones sent, repeated, cut, changed and mixed
// with rubbish. Each number is one sequence, which is told to a copy of this client as it stands now and can be told
// again. Its player presses whatever comes up meanwhile.
class RudeServer {
 public:
  void Remember(const Packet& packet) { recorded.push_back(packet); }
  size_t Remembered() const { return recorded.size(); }

  // What became of the client: "" when it went on as if nothing had happened.
  std::string Tell(uint64_t number, int length) const;

 private:
  std::string TellCopy(uint64_t number, int length) const;
  std::vector<Packet> Sequence(uint64_t number, int length) const;
  std::vector<Packet> recorded;
};
