#include "type.h"

#include <algorithm>
#include <map>

namespace engine {
namespace {
std::map<std::string_view, Type*>& Types() {
  static std::map<std::string_view, Type*> all;
  return all;
}
std::map<std::string, Colour, std::less<>>& Colours() {
  static std::map<std::string, Colour, std::less<>> all;
  return all;
}
}  // namespace

const Type* Type::Find(std::string_view name) {
  auto i = Types().find(name);
  return i == Types().end() ? nullptr : i->second;
}
std::vector<const Type*> Type::All() {
  std::vector<const Type*> out;
  for (auto& [name, type] : Types()) out.push_back(type);
  return out;
}
void Type::Publish(Type& t) { Types()[t.name] = &t; }

Member Member::Field(const char* name, ptrdiff_t offset, const Kind* kind) {
  Member m{name};
  m.offset = offset;
  m.kind = kind;
  return m;
}
void Members::Set(std::initializer_list<Member> list) { all = list; }
const Member* Members::Find(std::string_view name) const {
  for (auto& m : all)
    if (m.name == name) return &m;
  return base ? base->Find(name) : nullptr;
}

EnumTable::EnumTable(std::string_view text) {
  long next = 0;
  while (!text.empty()) {
    const std::string_view one = Trim(NextPart(text, ","));
    size_t equals = one.find('=');
    if (equals != one.npos) next = std::strtol(std::string(one.substr(equals + 1)).c_str(), nullptr, 0);
    if (std::string_view name = Trim(one.substr(0, equals)); !name.empty()) members.emplace_back(name, next++);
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
    if (SameIgnoringCase(n, name)) return v = value, true;
  return false;
}

bool Colour::Read(std::string_view s, Colour& to) {
  if (s.starts_with('#') && (s.size() == 7 || s.size() == 9)) {
    uint32_t v = 0;
    auto r = std::from_chars(s.data() + 1, s.data() + s.size(), v, 16);
    if (r.ptr != s.data() + s.size()) return false;
    if (s.size() == 7) v = v << 8 | 255;
    to = glm::vec4(v >> 24, v >> 16 & 255, v >> 8 & 255, v & 255) / 255.f;
    return true;
  }
  auto i = Colours().find(s);
  if (i != Colours().end()) to = i->second;
  return i != Colours().end();
}
void Colour::Name(std::string name, Colour colour) { Colours()[std::move(name)] = colour; }

}  // namespace engine
