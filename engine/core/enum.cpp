#include "enum.h"

#include <cstdlib>

#include "text.h"

namespace engine {

EnumTable::EnumTable(std::string_view text) {
  long next = 0;
  while (!text.empty()) {
    const std::string_view member = Trim(NextPart(text, ","));
    size_t equals = member.find('=');
    if (equals != member.npos) next = std::strtol(std::string(member.substr(equals + 1)).c_str(), nullptr, 0);
    if (std::string_view name = Trim(member.substr(0, equals)); !name.empty()) members.emplace_back(name, next++);
  }
}
const std::string& EnumTable::Name(long v) const {
  static const std::string none;
  for (auto& [name, value] : members)
    if (value == v) return name;
  return none;
}
bool EnumTable::Find(std::string_view name, long& v) const {
  for (auto& [n, value] : members)
    if (SameIgnoringCase(n, name)) {
      v = value;
      return true;
    }
  return false;
}
}  // namespace engine
