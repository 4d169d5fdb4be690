#include "localserver/faults.h"

#include <algorithm>
#include <cctype>
#include <random>

namespace localserver {

std::string ShortName(std::string_view request) {
  std::string name(request);
  std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::tolower(c); });
  if (name.starts_with("xq_")) name.erase(0, 3);
  if (name.ends_with("_req")) name.erase(name.size() - 4);
  return name;
}

bool Faults::Set(std::string_view rule) {
  static const std::map<std::string_view, Fault> known = {
      {"well", Fault::None},       {"slow", Fault::Slow},   {"full", Fault::Full},
      {"refuse", Fault::Refuse},   {"cut", Fault::Cut},     {"silent", Fault::Silent},
      {"rubbish", Fault::Rubbish}, {"lossy", Fault::Lossy}, {"dead", Fault::Dead},
  };
  size_t colon = rule.find(':');
  if (colon == 0 || colon == rule.npos) return false;
  auto fault = known.find(rule.substr(colon + 1));
  if (fault == known.end()) return false;
  faults[ShortName(rule.substr(0, colon))] = fault->second;
  return true;
}

Fault Faults::Of(std::string_view server, std::string_view request) const {
  for (std::string_view name : {request, server}) {
    if (auto found = faults.find(name); found != faults.end()) return found->second;
  }
  return Fault::None;
}

std::string Rubbish(size_t size) {
  static std::minstd_rand random;  // the same rubbish in every run
  std::string bytes(size, 0);
  for (char& byte : bytes) byte = char(random());
  return bytes;
}

}  // namespace localserver
