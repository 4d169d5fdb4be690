#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

// An enumeration whose members have names, used by templates, settings and the log:
//   ENUM(eSceneType, int, Title, Lobby, Ingame = 5)
struct EnumTable {
  std::vector<std::pair<std::string, long>> members;
  explicit EnumTable(std::string_view text);
  const std::string& Name(long value) const;            // "" if the value has no name
  bool Find(std::string_view name, long& value) const;  // ignores case
};
#define ENUM_BODY(E, ...)                           \
  {                                                 \
    static const engine::EnumTable t(#__VA_ARGS__); \
    return t;                                       \
  }
#define ENUM(E, Under, ...)             \
  enum class E : Under { __VA_ARGS__ }; \
  inline const engine::EnumTable& TableOf(E) ENUM_BODY(E, __VA_ARGS__)
#define ENUM_IN(E, Under, ...)          \
  enum class E : Under { __VA_ARGS__ }; \
  friend const engine::EnumTable& TableOf(E) ENUM_BODY(E, __VA_ARGS__)
// Names for an enumeration that is declared elsewhere without them: ENUM_NAMES(KeyEvent, KEY_EVENTS)
#define ENUM_NAMES(E, ...) inline const engine::EnumTable& TableOf(E) ENUM_BODY(E, __VA_ARGS__)
template <class E>
const std::string& NameOf(E e) {
  return TableOf(e).Name(long(e));
}

}  // namespace engine
