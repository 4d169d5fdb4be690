#include "game/messages/identifiers.h"

#include <fmt/format.h>

#include <algorithm>
#include <vector>

namespace {
struct Identifier {
  uint16_t number;
  const char* name;
};

std::vector<Identifier> SortedByNumber() {
  std::vector<Identifier> all = {
#define IDENTIFIER(name, number) {number, #name},
#include "game/messages/identifiers.inc"
#undef IDENTIFIER
  };
  std::stable_sort(all.begin(), all.end(),
                   [](auto& a, auto& b) { return a.number < b.number; });  // stable: the first name of a number wins
  return all;
}
}  // namespace

std::string NameOf(uint16_t message) {
  static const std::vector<Identifier> all = SortedByNumber();
  auto found = std::lower_bound(all.begin(), all.end(), message, [](auto& known, uint16_t number) { return known.number < number; });
  return found != all.end() && found->number == message ? found->name : fmt::format("message {}", message);
}
