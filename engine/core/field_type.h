#pragma once
#include <array>
#include <charconv>
#include <glm/glm.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "colour.h"
#include "enum.h"
#include "text.h"

namespace engine {
class Object;
class Template;
struct Members;
struct Type;

// What a template can do with a field, depending on its type. There is one instance per field type, not per field.
struct FieldType {
  virtual bool Set(void*, std::string_view) const { return false; }  // parses an attribute's text
  virtual bool Link(void*, Object&) const { return false; }          // links it to an element
  virtual bool Fits(const Type*) const { return false; }             // may link to this component; null = plain object
  virtual bool Use(void*, const Template&) const { return false; }   // takes a template
  virtual bool Linkable() const { return false; }                    // an id in a template may link to it
  virtual bool Required() const { return false; }                    // and one must
  virtual size_t FixedSize() const { return 0; }                     // size of an array, 0 = not fixed
  virtual const Members* Record() const { return nullptr; }
  virtual const FieldType* Element() const { return nullptr; }  // of a list
  virtual void* At(void*, size_t) const { return nullptr; }     // grows a vector; null past an array's end
  virtual bool Settable() const { return false; }               // an attribute may set it

 protected:
  ~FieldType() = default;
};
template <class F>
struct FieldTypeFor;
template <class F>
const FieldType* FieldTypeOf() {
  static const FieldTypeFor<F> kind;
  return &kind;
}

template <class T>
const Members& MembersOf();

template <class F>
struct FieldTypeFor : FieldType {  // any other type: a record
  bool Linkable() const override { return true; }
  const Members* Record() const override { return &MembersOf<F>(); }
};
template <class F>
requires std::is_arithmetic_v<F>
struct FieldTypeFor<F> : FieldType {
  bool Settable() const override { return true; }
  bool Set(void* f, std::string_view s) const override {
    F& v = *static_cast<F*>(f);
    if constexpr (std::is_same_v<F, bool>) {
      v = s == "true";
      return v || s == "false";
    } else {
      auto r = std::from_chars(s.data(), s.data() + s.size(), v);
      return r.ec == std::errc() && r.ptr == s.data() + s.size() && v - v == 0;  // no infinity or NaN
    }
  }
};
template <class F>
requires std::is_enum_v<F>
struct FieldTypeFor<F> : FieldType {
  bool Settable() const override { return true; }
  bool Set(void* f, std::string_view s) const override {
    long v;
    return TableOf(F{}).Find(s, v) && (*static_cast<F*>(f) = F(v), true);
  }
};
template <>
struct FieldTypeFor<std::string> : FieldType {
  bool Settable() const override { return true; }
  bool Set(void* f, std::string_view s) const override {
    *static_cast<std::string*>(f) = s;
    return true;
  }
};
template <int N>
struct FieldTypeFor<glm::vec<N, float, glm::defaultp>> : FieldType {
  bool Settable() const override { return true; }
  bool Set(void* f, std::string_view s) const override {
    return ReadNumbers(s, &(*static_cast<glm::vec<N, float, glm::defaultp>*>(f))[0], N);
  }
};

template <>
struct FieldTypeFor<Colour> : FieldType {
  bool Settable() const override { return true; }
  bool Set(void* f, std::string_view s) const override { return Colour::Read(s, *static_cast<Colour*>(f)); }
};

template <class L, class X>
struct ListFieldType : FieldType {
  bool Settable() const override { return FieldTypeOf<X>()->Settable(); }
  bool Linkable() const override { return FieldTypeOf<X>()->Linkable(); }
  bool Required() const override { return FieldTypeOf<X>()->Required(); }
  const FieldType* Element() const override { return FieldTypeOf<X>(); }
  bool Set(void* f, std::string_view s) const override {  // entries are separated by ;
    for (size_t i = 0; !s.empty(); ++i) {
      const std::string_view entry = Trim(NextPart(s, ";"));
      void* at = this->At(f, i);
      if (!at || !FieldTypeOf<X>()->Set(at, entry)) return false;
    }
    return true;
  }
};
template <class X>
struct FieldTypeFor<std::vector<X>> : ListFieldType<std::vector<X>, X> {
  void* At(void* f, size_t i) const override {
    auto& v = *static_cast<std::vector<X>*>(f);
    if (i >= v.size()) v.resize(i + 1);
    return &v[i];
  }
};
template <class X, size_t N>
struct FieldTypeFor<std::array<X, N>> : ListFieldType<std::array<X, N>, X> {
  size_t FixedSize() const override { return N; }
  void* At(void* f, size_t i) const override { return i < N ? &(*static_cast<std::array<X, N>*>(f))[i] : nullptr; }
};
template <class X, size_t N>
struct FieldTypeFor<X[N]> : ListFieldType<X[N], X> {
  size_t FixedSize() const override { return N; }
  void* At(void* f, size_t i) const override { return i < N ? &(*static_cast<X(*)[N]>(f))[i] : nullptr; }
};

}  // namespace engine
