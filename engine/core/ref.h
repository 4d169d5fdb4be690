#pragma once
#include <cstdint>
#include <stdexcept>
#include <type_traits>

namespace engine {

// Every object, component and started routine has a life with a unique slot and number. A reference remembers them;
// when the life ends, the slot's number changes and the reference reads as null.
struct Life {
  uint32_t slot = 0, number = 0;

  static Life Begin();
  void End();
  bool IsValid() const { return slot && numbers[slot] == number; }

 private:
  static uint32_t* numbers;  // by slot; slot 0 is unused
};

struct NullReference : std::runtime_error {
  using runtime_error::runtime_error;
};
[[noreturn, gnu::cold]] void ThrowNullReference(const char* what);

// A weak reference: reads as null once its target has ended. Dereferencing null throws, which ends only the current
// callback; where null is normal, check first: if (ref).
template <class T>
class Ref {
 public:
  constexpr Ref() = default;
  constexpr Ref(std::nullptr_t) {}
  Ref(T* to) : pointer(to) {
    if (to) life = to->LifeOf();
  }
  Ref(T* to, Life until) : pointer(to), life(until) {}
  template <class D>
  requires std::is_convertible_v<D*, T*> Ref(const Ref<D>& other) : pointer(other.get()), life(other.Until()) {}

  T* get() const { return life.IsValid() ? pointer : nullptr; }
  Life Until() const { return life; }
  operator T*() const { return get(); }
  T* operator->() const {
    if (T* p = get()) [[likely]]
      return p;
    ThrowNullReference(__PRETTY_FUNCTION__);
  }
  T& operator*() const { return *operator->(); }

 private:
  T* pointer = nullptr;
  Life life;
};

// A link that a template may leave out.
template <class T>
struct OptionalRef : Ref<T> {
  using Ref<T>::Ref;
};

}  // namespace engine
