#include "messages/identifiers.h"

#include <fmt/format.h>

#include <algorithm>
#include <vector>

namespace {
struct Identifier {
  uint16_t number;
  const char* name;
};

using Identifiers = std::vector<Identifier>;

Identifiers SortedByNumber(Identifiers all) {
  // Stable, so that the first name of a number wins.
  std::stable_sort(all.begin(), all.end(), [](auto& a, auto& b) { return a.number < b.number; });
  return all;
}

std::string NameIn(const Identifiers& sorted, uint16_t message) {
  auto found = std::lower_bound(sorted.begin(), sorted.end(), message,
                                [](auto& known, uint16_t number) { return known.number < number; });
  return found != sorted.end() && found->number == message ? found->name : fmt::format("message {}", message);
}
}  // namespace

#define IDENTIFIER(name, number) {number, #name},
std::string NameOf(uint16_t message) {
  static const Identifiers all = SortedByNumber({
#include "messages/identifiers.inc"
  });
  return NameIn(all, message);
}
std::string NameOf(IngameProtocol message) {
  static const Identifiers all = SortedByNumber({
#include "messages/match_identifiers.inc"
  });
  return NameIn(all, uint16_t(message));
}
