#pragma once
#include <array>
#include <charconv>
#include <cstring>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "colour.h"
#include "enum.h"
#include "object.h"
#include "text.h"
#include "world.h"

// What templates and code know of classes by name: components with their fields and operations, plain records,
// enumerations.
//
//   struct PlayerSlotData : UIBase { Ref<Label> nickname; void OnClick_Profile(); };
//   COMPONENT(PlayerSlotData, UIBase, nickname, OnClick_Profile)      // in its source file
namespace engine {

class Template;
struct Members;

// What a template can do with a field. One object for each kind of field, not for each field.
struct Kind {
  virtual bool Set(void*, std::string_view) const { return false; }  // from an attribute's text
  virtual bool Link(void*, Object&) const { return false; }          // to an element
  virtual bool Fits(const Type*) const { return false; }             // may link to an element with this component; none: the bare object
  virtual bool Use(void*, const Template&) const { return false; }   // of a template
  virtual bool Linked() const { return false; }                      // an id in a template may name it
  virtual bool Needed() const { return false; }                      // and some id must
  virtual size_t Fixed() const { return 0; }                         // how many a list must have
  virtual const Members* Record() const { return nullptr; }
  virtual const Kind* Element() const { return nullptr; }    // of a list
  virtual void* At(void*, size_t) const { return nullptr; }  // grows; none past a fixed end
  virtual bool Settable() const { return false; }            // an attribute may set it

 protected:
  ~Kind() = default;
};
template <class F>
struct KindFor;
template <class F>
const Kind* KindOf() {
  static const KindFor<F> kind;
  return &kind;
}

// What an event tells the operation that a template bound to it, where the template gives no constant.
struct Touched {
  float number = 0;
  bool on = false;
  std::string text;
  Object* element = nullptr;
  glm::vec2 at{0};  // of a pointer: pixels from the bottom left, as elements over everything are placed
  int finger = 0;
};
using Action = std::function<void(const Touched&)>;

// Plain data, so that a list of sixty costs the compiler little.
struct Member {
  const char* name;
  ptrdiff_t offset = 0;
  const Kind* kind = nullptr;                                                            // a field
  Action (*bind)(Component*, const Member&, const std::vector<std::string>&) = nullptr;  // or an operation
  bool (*accepts)(size_t argument, std::string_view constant) = nullptr;
  int most = 0;  // its arguments
  char operation[2 * sizeof(void*)] = {};

  template <class T, class F>
  requires(!std::is_function_v<F>) static Member Of(const char* name, F T::*f) {
    ptrdiff_t offset;
    if constexpr (std::is_base_of_v<Component, T>) {
      F Component::*c = static_cast<F Component::*>(f);
      std::memcpy(&offset, &c, sizeof c);
    } else {
      std::memcpy(&offset, &f, sizeof f);
    }
    return Field(name, offset, KindOf<F>());
  }
  static Member Field(const char* name, ptrdiff_t offset, const Kind* kind);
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
  const Member* Find(std::string_view name) const;  // in the bases too
};

struct Type {
  std::string_view name;
  Members members;
  const Type* base = nullptr;
  uint8_t hooks = 0;
  std::unique_ptr<Component> (*make)() = nullptr;  // none for an abstract class

  bool Is(const Type& other) const {
    for (const Type* t = this; t; t = t->base)
      if (t == &other) return true;
    return false;
  }
  static const Type* Find(std::string_view name);
  static std::vector<const Type*> All();
  static void Publish(Type& type);
};
template <class T>
Type& TypeOf() {  // there before anything is registered: the order of static initialisers is open
  static Type type;
  return type;
}

template <class T>
consteval uint8_t HooksOf() {  // needs the hooks public and not overloaded
  using Own = void (Component::*)();
  return uint8_t((!std::is_same_v<decltype(&T::PhysicsStep), Own>) << PhysicsHook |
                 (!std::is_same_v<decltype(&T::Frame), Own>) << FrameHook | (!std::is_same_v<decltype(&T::LateFrame), Own>) << LateHook);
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
template <class T>
const Members& MembersOf();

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
// What templates may name: fields and operations alike.
#define COMPONENT(T, Base, ...) \
  [[maybe_unused]] static const engine::Type* SY_CAT(sy_type, __COUNTER__) = engine::Register<T, Base>(#T, {SY_EACH(T, __VA_ARGS__)});
// The same for a plain record that is a field, or a list of fields, of a component.
#define RECORD(T, ...)                                       \
  template <>                                                \
  const engine::Members& engine::MembersOf<T>() {            \
    static const engine::Members m{SY_EACH(T, __VA_ARGS__)}; \
    return m;                                                \
  }

// ---- kinds of fields
template <class F>
struct KindFor : Kind {  // a record
  bool Linked() const override { return true; }
  const Members* Record() const override { return &MembersOf<F>(); }
};
template <class F>
requires std::is_arithmetic_v<F>
struct KindFor<F> : Kind {
  bool Settable() const override { return true; }
  bool Set(void* f, std::string_view s) const override {
    F& v = *static_cast<F*>(f);
    if constexpr (std::is_same_v<F, bool>) {
      v = s == "true";
      return v || s == "false";
    } else {
      auto r = std::from_chars(s.data(), s.data() + s.size(), v);
      return r.ec == std::errc() && r.ptr == s.data() + s.size() && v - v == 0;  // neither endless nor no number
    }
  }
};
template <class F>
requires std::is_enum_v<F>
struct KindFor<F> : Kind {
  bool Settable() const override { return true; }
  bool Set(void* f, std::string_view s) const override {
    long v;
    return TableOf(F{}).Find(s, v) && (*static_cast<F*>(f) = F(v), true);
  }
};
template <>
struct KindFor<std::string> : Kind {
  bool Settable() const override { return true; }
  bool Set(void* f, std::string_view s) const override {
    *static_cast<std::string*>(f) = s;
    return true;
  }
};
template <int N>
struct KindFor<glm::vec<N, float, glm::defaultp>> : Kind {
  bool Settable() const override { return true; }
  bool Set(void* f, std::string_view s) const override {
    return ReadNumbers(s, &(*static_cast<glm::vec<N, float, glm::defaultp>*>(f))[0], N);
  }
};

template <>
struct KindFor<Colour> : Kind {
  bool Settable() const override { return true; }
  bool Set(void* f, std::string_view s) const override { return Colour::Read(s, *static_cast<Colour*>(f)); }
};

template <class T>
struct KindFor<Ref<T>> : Kind {
  bool Linked() const override { return true; }
  bool Needed() const override { return true; }
  bool Fits(const Type* t) const override {
    if constexpr (std::is_same_v<T, Object>) return true;
    else return t && (std::is_same_v<T, Component> || t->Is(TypeOf<T>()));
  }
  bool Link(void* f, Object& o) const override {
    if constexpr (std::is_same_v<T, Object>) *static_cast<Ref<T>*>(f) = &o;
    else *static_cast<Ref<T>*>(f) = o.GetBelow<T>();
    return bool(*static_cast<Ref<T>*>(f));
  }
};
template <class T>
struct KindFor<Maybe<T>> : KindFor<Ref<T>> {
  bool Needed() const override { return false; }
};
template <class L, class X>
struct ListKind : Kind {
  bool Settable() const override { return KindOf<X>()->Settable(); }
  bool Linked() const override { return KindOf<X>()->Linked(); }
  bool Needed() const override { return KindOf<X>()->Needed(); }
  const Kind* Element() const override { return KindOf<X>(); }
  bool Set(void* f, std::string_view s) const override {  // entries are parted by ;
    for (size_t i = 0; !s.empty(); ++i) {
      const std::string_view one = Trim(NextPart(s, ";"));
      void* at = this->At(f, i);
      if (!at || !KindOf<X>()->Set(at, one)) return false;
    }
    return true;
  }
};
template <class X>
struct KindFor<std::vector<X>> : ListKind<std::vector<X>, X> {
  void* At(void* f, size_t i) const override {
    auto& v = *static_cast<std::vector<X>*>(f);
    if (i >= v.size()) v.resize(i + 1);
    return &v[i];
  }
};
template <class X, size_t N>
struct KindFor<std::array<X, N>> : ListKind<std::array<X, N>, X> {
  size_t Fixed() const override { return N; }
  void* At(void* f, size_t i) const override { return i < N ? &(*static_cast<std::array<X, N>*>(f))[i] : nullptr; }
};
template <class X, size_t N>
struct KindFor<X[N]> : ListKind<X[N], X> {
  size_t Fixed() const override { return N; }
  void* At(void* f, size_t i) const override { return i < N ? &(*static_cast<X(*)[N]>(f))[i] : nullptr; }
};

// ---- operations
template <class A>
A Argument(const std::vector<std::string>& constants, size_t i, const Touched& t) {
  A a{};
  if constexpr (std::is_same_v<A, Object*> || std::is_same_v<A, Ref<Object>>) {
    a = t.element;
  } else {
    if (i < constants.size()) KindOf<A>()->Set(&a, constants[i]);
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
    return KindOf<A>()->Set(&a, constant);
  }
}
template <class R, class... A>
Member Member::Bound(const char* name, R (Component::*f)(A...)) {
  Member m{name};
  m.most = int(sizeof...(A));
  std::memcpy(m.operation, &f, sizeof f);
  m.accepts = [](size_t i, std::string_view constant) {
    bool (*readable[])(std::string_view) = {ReadableAs<std::decay_t<A>>..., nullptr};
    return i < sizeof...(A) && readable[i](constant);
  };
  m.bind = [](Component* c, const Member& m, const std::vector<std::string>& constants) -> Action {
    R (Component::*f)(A...);
    std::memcpy(&f, m.operation, sizeof f);
    return [f, self = Ref<Component>(c), constants](const Touched& t) {
      if (!self) return;
      [&]<size_t... I>(std::index_sequence<I...>) { (self.get()->*f)(Argument<std::decay_t<A>>(constants, I, t)...); }
      (std::index_sequence_for<A...>());
    };
  };
  return m;
}

template <class T>
T* Object::Add() {
  return static_cast<T*>(Add(TypeOf<T>()));
}
}  // namespace engine
