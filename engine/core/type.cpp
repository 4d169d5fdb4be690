/*
 * Maps names to types: Register adds them through Publish during static initialisation, and Find
 * looks them up.
 */
#include "type.h"

#include <map>

namespace engine {
namespace {
std::map<std::string_view, Type*>& Types() {
  // Local to the function, so that it exists before the first static initialiser that publishes a
  // type.
  static std::map<std::string_view, Type*> all;
  return all;
}
}  // namespace

const Type* Type::Find(std::string_view name) {
  auto i = Types().find(name);
  return i == Types().end() ? nullptr : i->second;
}
void Type::Publish(Type& t) { Types()[t.name] = &t; }

Member Member::Field(const char* name, ptrdiff_t offset, const FieldType* kind) {
  Member m{name};
  m.offset = offset;
  m.kind = kind;
  return m;
}
void Members::Set(std::initializer_list<Member> list) { all = list; }
const Member* Members::Find(std::string_view name) const {
  for (auto& m : all)
    if (m.name == name) return &m;
  // Own members are searched first, so they hide those of the same name in a base.
  return base ? base->Find(name) : nullptr;
}
}  // namespace engine
