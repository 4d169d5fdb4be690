#pragma once
#include <string>

#include "engine/core/type.h"

// The name of a screen is that of its template, and of its class if it has one. A forward declaration of the class is
// enough: ScreenOf<Popup_Info>() after struct Popup_Info; and templates write click="OpenScreen(Popup_Info)".
struct ScreenName {
  std::string text;
  bool operator==(const ScreenName&) const = default;
};
template <class T>
ScreenName ScreenOf() {
  return {std::string(engine::TypeOf<T>().name)};
}
template <>
struct engine::FieldTypeFor<ScreenName> : FieldType {
  bool Set(void* name, std::string_view text) const override;  // false if there is no such screen
};
