#pragma once
#include <cstring>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "field_type.h"
#include "object.h"

namespace engine {

// Arguments that an event passes to the function bound to it, unless the template gives constants.
struct EventArguments {
  float number = 0;
  bool on = false;
  std::string text;
  Object* element = nullptr;
  glm::vec2 at{0};  // of a pointer, in pixels from the bottom left
  int finger = 0;
};
using Action = std::function<void(const EventArguments&)>;

// A field or a function of a class. Plain data, because long lists of these would slow down compilation otherwise.
struct Member {
  const char* name;
  ptrdiff_t offset = 0;
  const FieldType* kind = nullptr;                                                       // of a field
  Action (*bind)(Component*, const Member&, const std::vector<std::string>&) = nullptr;  // of a function
  bool (*accepts)(size_t argument, std::string_view constant) = nullptr;
  int argumentCount = 0;
  char function[2 * sizeof(void*)] = {};

  template <class T, class F>
  requires(!std::is_function_v<F>) static Member Of(const char* name, F T::*f) {
    ptrdiff_t offset;
    if constexpr (std::is_base_of_v<Component, T>) {
      F Component::*c = static_cast<F Component::*>(f);
      std::memcpy(&offset, &c, sizeof c);
    } else {
      std::memcpy(&offset, &f, sizeof f);
    }
    return Field(name, offset, FieldTypeOf<F>());
  }
  static Member Field(const char* name, ptrdiff_t offset, const FieldType* kind);
  template <class T, class R, class... A>
  static Member Of(const char* name, R (T::*f)(A...)) {
    return Bound(name, static_cast<R (Component::*)(A...)>(f));
  }
  template <class R, class... A>
  static Member Bound(const char* name, R (Component::*f)(A...));
};
struct Members {
  std::vector<Member> all;
  const Members* base = nullptr;
  Members() = default;
  Members(std::initializer_list<Member> list) { Set(list); }
  void Set(std::initializer_list<Member> list);
  const Member* Find(std::string_view name) const;  // also searches the base classes
};

template <class A>
A Argument(const std::vector<std::string>& constants, size_t i, const EventArguments& t) {
  A a{};
  if constexpr (std::is_same_v<A, Object*> || std::is_same_v<A, Ref<Object>>) {
    a = t.element;
  } else {
    if (i < constants.size()) FieldTypeOf<A>()->Set(&a, constants[i]);
    else if constexpr (std::is_same_v<A, bool>) a = t.on;
    else if constexpr (std::is_arithmetic_v<A>) a = A(t.number);
    else if constexpr (std::is_same_v<A, std::string>) a = t.text;
    else if constexpr (std::is_same_v<A, glm::vec2>) a = t.at;
  }
  return a;
}
template <class A>
bool ReadableAs(std::string_view constant) {
  if constexpr (std::is_same_v<A, Object*> || std::is_same_v<A, Ref<Object>>) {
    return false;
  } else {
    A a{};
    return FieldTypeOf<A>()->Set(&a, constant);
  }
}
template <class R, class... A>
Member Member::Bound(const char* name, R (Component::*f)(A...)) {
  Member m{name};
  m.argumentCount = int(sizeof...(A));
  std::memcpy(m.function, &f, sizeof f);
  m.accepts = [](size_t i, std::string_view constant) {
    bool (*readable[])(std::string_view) = {ReadableAs<std::decay_t<A>>..., nullptr};
    return i < sizeof...(A) && readable[i](constant);
  };
  m.bind = [](Component* c, const Member& m, const std::vector<std::string>& constants) -> Action {
    R (Component::*f)(A...);
    std::memcpy(&f, m.function, sizeof f);
    return [f, self = Ref<Component>(c), constants](const EventArguments& t) {
      if (!self) return;
      [&]<size_t... I>(std::index_sequence<I...>) { (self.get()->*f)(Argument<std::decay_t<A>>(constants, I, t)...); }
      (std::index_sequence_for<A...>());
    };
  };
  return m;
}

}  // namespace engine
