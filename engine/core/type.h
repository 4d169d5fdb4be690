#pragma once
#include "members.h"
#include "world.h"

// Registry of the classes that templates use by name: components with their fields and functions, and plain records.
//
//   struct PlayerSlotData : UIBase { Ref<Label> nickname; void OnClick_Profile(); };
//   COMPONENT(PlayerSlotData, UIBase, nickname, OnClick_Profile)      // in its source file
namespace engine {

struct Type {
  std::string_view name;
  Members members;
  const Type* base = nullptr;
  uint8_t hooks = 0;
  std::unique_ptr<Component> (*make)() = nullptr;  // null for an abstract class

  bool Is(const Type& other) const {
    for (const Type* t = this; t; t = t->base)
      if (t == &other) return true;
    return false;
  }
  static const Type* Find(std::string_view name);
  static void Publish(Type& type);
};
template <class T>
Type& TypeOf() {  // function-local static: the order of static initialisers is undefined
  static Type type;
  return type;
}

template <class T>
consteval uint8_t HooksOf() {  // needs the hooks to be public and not overloaded
  using Own = void (Component::*)();
  return uint8_t((!std::is_same_v<decltype(&T::PhysicsStep), Own>) << PhysicsHook |
                 (!std::is_same_v<decltype(&T::Frame), Own>) << FrameHook |
                 (!std::is_same_v<decltype(&T::LateFrame), Own>) << LateHook);
}
template <class T, class Base>
const Type* Register(std::string_view name, std::initializer_list<Member> members = {}) {
  Type* t = &TypeOf<T>();
  t->name = name;
  t->members.Set(members);
  if constexpr (!std::is_same_v<Base, Component>) {
    t->base = &TypeOf<Base>();
    t->members.base = &TypeOf<Base>().members;
  }
  t->hooks = HooksOf<T>();
  if constexpr (!std::is_abstract_v<T>) t->make = []() -> std::unique_ptr<Component> { return std::make_unique<T>(); };
  Type::Publish(*t);
  return t;
}

// Fields that a template links to elements.
template <class T>
struct FieldTypeFor<Ref<T>> : FieldType {
  bool Linkable() const override { return true; }
  bool Required() const override { return true; }
  bool Fits(const Type* t) const override {
    if constexpr (std::is_same_v<T, Object>) return true;
    else return t && (std::is_same_v<T, Component> || t->Is(TypeOf<T>()));
  }
  bool Link(void* f, Object& o) const override {
    if constexpr (std::is_same_v<T, Object>) *static_cast<Ref<T>*>(f) = &o;
    else *static_cast<Ref<T>*>(f) = o.GetInDescendants<T>();
    return bool(*static_cast<Ref<T>*>(f));
  }
};
template <class T>
struct FieldTypeFor<OptionalRef<T>> : FieldTypeFor<Ref<T>> {
  bool Required() const override { return false; }
};

template <class T>
T* Object::Add() {
  return static_cast<T*>(Add(TypeOf<T>()));
}
}  // namespace engine

#define SY_PARENS ()
#define SY_EXPAND(...) SY_EXPAND3(SY_EXPAND3(SY_EXPAND3(SY_EXPAND3(__VA_ARGS__))))
#define SY_EXPAND3(...) SY_EXPAND2(SY_EXPAND2(SY_EXPAND2(SY_EXPAND2(__VA_ARGS__))))
#define SY_EXPAND2(...) SY_EXPAND1(SY_EXPAND1(SY_EXPAND1(SY_EXPAND1(__VA_ARGS__))))
#define SY_EXPAND1(...) __VA_ARGS__
#define SY_EACH(T, ...) __VA_OPT__(SY_EXPAND(SY_EACH1(T, __VA_ARGS__)))
#define SY_EACH1(T, m, ...) engine::Member::Of<T>(#m, &T::m), __VA_OPT__(SY_EACH2 SY_PARENS(T, __VA_ARGS__))
#define SY_EACH2() SY_EACH1
#define SY_CAT2(a, b) a##b
#define SY_CAT(a, b) SY_CAT2(a, b)
// Registers a component with the fields and functions that templates may name.
#define COMPONENT(T, Base, ...)                                              \
  [[maybe_unused]] static const engine::Type* SY_CAT(sy_type, __COUNTER__) = \
      engine::Register<T, Base>(#T, {SY_EACH(T, __VA_ARGS__)});
// The same for a plain record that is a field, or in a list, of a component.
#define RECORD(T, ...)                                       \
  template <>                                                \
  const engine::Members& engine::MembersOf<T>() {            \
    static const engine::Members m{SY_EACH(T, __VA_ARGS__)}; \
    return m;                                                \
  }
