#pragma once
#include <string>

#include "engine/core/type.h"

// A screen is called like its template, and so is its class, if it has one of its own. A class that is only declared
// will do: ScreenOf<Popup_Info>() after struct Popup_Info; and templates write click="OpenScreen(Popup_Info)".
struct ScreenName {
  std::string text;
  bool operator==(const ScreenName&) const = default;
};
template <class T>
ScreenName ScreenOf() {
  return {std::string(engine::TypeOf<T>().name)};
}
template <>
struct engine::KindFor<ScreenName> : Kind {
  bool Set(void* name, std::string_view text) const override;  // false when there is no such screen
};
