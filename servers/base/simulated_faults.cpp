/*
 * Keeps a table of faults by lower-case short name, filled from text rules and looked up by
 * request and then by server, and makes repeatable rubbish bytes.
 */
#include "servers/base/simulated_faults.h"

#include <algorithm>
#include <cctype>
#include <random>

namespace servers {

std::string ShortName(std::string_view request) {
  std::string name(request);
  // Lower case comes first, so that the prefix and suffix are found in any spelling.
  std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::tolower(c); });
  if (name.starts_with("xq_")) name.erase(0, 3);
  if (name.ends_with("_req")) name.erase(name.size() - 4);
  return name;
}

bool SimulatedFaults::Set(std::string_view rule) {
  static const std::map<std::string_view, SimulatedFault> known = {
      {"none", SimulatedFault::None},       {"slow", SimulatedFault::Slow},   {"full", SimulatedFault::Full},
      {"refuse", SimulatedFault::Refuse},   {"cut", SimulatedFault::Cut},     {"silent", SimulatedFault::Silent},
      {"rubbish", SimulatedFault::Rubbish}, {"lossy", SimulatedFault::Lossy}, {"dead", SimulatedFault::Dead},
  };
  const size_t colon = rule.find(':');
  if (colon == 0 || colon == rule.npos) return false;
  const auto fault = known.find(rule.substr(colon + 1));
  if (fault == known.end()) return false;
  // "none" is stored like the other faults rather than erased, so "login:none" also shields that
  // request from a fault set for its server.
  faults[ShortName(rule.substr(0, colon))] = fault->second;
  return true;
}

SimulatedFault SimulatedFaults::Of(std::string_view server, std::string_view request) const {
  // Names are compared as given. Unlike Set, this doesn't shorten them, so callers must pass a
  // request's short name.
  for (std::string_view name : {request, server})
    if (auto found = faults.find(name); found != faults.end()) return found->second;
  return SimulatedFault::None;
}

std::string Rubbish(size_t size) {
  static std::minstd_rand random;  // default seed: the same bytes in every run
  std::string bytes(size, 0);
  for (char& byte : bytes) byte = char(random());
  return bytes;
}

}  // namespace servers
