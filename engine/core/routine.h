#pragma once
#include <coroutine>
#include <exception>
#include <optional>
#include <type_traits>
#include <utility>

#include "ref.h"

namespace engine {
class Component;

// What a routine waits for. It is stored in the coroutine frame, so waiting doesn't allocate.
struct Wait {
  virtual bool Ready() = 0;
  bool await_ready() const noexcept { return false; }
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise> h) {
    h.promise().root->wait = this;
  }
  void await_resume() const noexcept {}

 protected:
  ~Wait() = default;
};

// Common part of all routines, whatever their result type is.
struct RoutinePromise {
  RoutinePromise* root = this;        // the outermost routine, which the component runs
  std::coroutine_handle<> innermost;  // of the root: the routine that is currently suspended
  std::coroutine_handle<> caller;     // the routine that awaits this one
  Wait* wait = nullptr;
  std::exception_ptr fault;

  std::suspend_always initial_suspend() noexcept { return {}; }
  struct Final {
    bool await_ready() noexcept { return false; }
    template <class Promise>
    std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> h) noexcept {
      RoutinePromise& p = h.promise();
      if (!p.caller) return std::noop_coroutine();
      p.root->innermost = p.caller;
      return p.caller;
    }
    void await_resume() noexcept {}
  };
  Final final_suspend() noexcept { return {}; }
  void unhandled_exception() { fault = std::current_exception(); }
  static void* operator new(size_t size);
  static void operator delete(void* p, size_t size);
};
template <class T>
struct RoutineResult : RoutinePromise {
  std::optional<T> value;
  void return_value(T v) { value = std::move(v); }
  T Take() { return std::move(*value); }
};
template <>
struct RoutineResult<void> : RoutinePromise {
  void return_void() {}
  void Take() {}
};

// A coroutine of a component, usually a member function. component.Run(...) starts it and runs its first step at once.
// It ends when the component is hidden or destroyed. One with a result is a RoutineOf<Value>, and awaiting it yields
// that: const bool yes = co_await Confirm(...).
template <class T>
class [[nodiscard]] RoutineOf {
 public:
  struct promise_type : RoutineResult<T> {
    RoutineOf get_return_object() {
      this->innermost = Handle::from_promise(*this);
      return RoutineOf(Handle::from_promise(*this));
    }
  };
  using Handle = std::coroutine_handle<promise_type>;

  explicit RoutineOf(Handle h) : handle(h) {}
  RoutineOf(RoutineOf&& o) noexcept : handle(std::exchange(o.handle, {})) {}
  RoutineOf& operator=(RoutineOf&& o) noexcept {
    std::swap(handle, o.handle);
    return *this;
  }
  ~RoutineOf() {
    if (handle) handle.destroy();
  }
  Handle Release() { return std::exchange(handle, {}); }

  // co_await Other(): runs it to its end, then continues in the same frame.
  struct Inner {
    Handle child;
    bool await_ready() const noexcept { return false; }
    template <class Promise>
    std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> h) const noexcept {
      RoutinePromise& p = child.promise();
      p.root = h.promise().root;
      p.caller = h;
      p.root->innermost = child;
      return child;
    }
    T await_resume() const {
      if (child.promise().fault) std::rethrow_exception(child.promise().fault);
      return child.promise().Take();
    }
  };
  Inner operator co_await() const& noexcept { return {handle}; }
  Inner operator co_await() && noexcept { return {handle}; }

 private:
  Handle handle;
};
using Routine = RoutineOf<void>;

// Handle of a started routine: false once that has ended. Stopping it again is a no-op.
class RoutineHandle {
 public:
  RoutineHandle() = default;
  explicit operator bool() const;
  void Stop();

 private:
  friend struct Routines;
  struct Task;
  Life life;
  Task* task = nullptr;
};

struct NextFrame final : Wait {
  bool Ready() override { return true; }
};
struct Frames final : Wait {
  explicit Frames(int n) : left(n) {}
  bool Ready() override { return --left <= 0; }

 private:
  int left;
};
// In game time.
struct Seconds final : Wait {
  explicit Seconds(double s);
  bool Ready() override;

 private:
  double until;
};
template <class F>
struct Until final : Wait {
  static_assert(std::is_trivially_destructible_v<F>,
                "capture by reference, [&]: the routine's locals outlive the wait");
  explicit Until(F f) : condition(std::move(f)) {}
  bool Ready() override { return condition(); }

 private:
  F condition;
};

struct Routines {
  template <class T>
  static RoutineHandle Start(Component& owner, RoutineOf<T> routine) {
    const auto root = routine.Release();
    return Start(owner, root, root.promise());
  }
  static void Step();  // once per frame
  static size_t Count();

 private:
  friend class RoutineHandle;
  static RoutineHandle Start(Component& owner, std::coroutine_handle<> root, RoutinePromise& promise);
  static void Resume(RoutineHandle::Task& t);
  static void Finish(RoutineHandle::Task& t);
};

// Rejects lambdas and reference parameters, because captures and references may dangle after the first wait.
template <class First, class... Rest>
constexpr bool SafeArguments() {
  constexpr bool closure = !requires {
    sizeof(std::remove_cvref_t<First>);
  };  // a lambda's type is incomplete in its own body
  static_assert(!closure, "a lambda's captures are dead after the first wait: make the routine a member function");
  static_assert((!std::is_reference_v<Rest> && ...),
                "take a routine's arguments by value: a reference is dead after the first wait");
  return true;
}
}  // namespace engine

template <class T, class First, class... Rest>
struct std::coroutine_traits<engine::RoutineOf<T>, First, Rest...> {
  static_assert(engine::SafeArguments<First, Rest...>());
  using promise_type = typename engine::RoutineOf<T>::promise_type;
};
