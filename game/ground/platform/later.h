#pragma once
#include <atomic>
#include <memory>
#include <utility>

// The result of a call to a phone's service: it can arrive at any time, on any thread, or never. Routines poll it and
// continue on the game's thread.
template <class T>
class Later {
 public:
  void Say(T what) const {  // only the first call counts
    if (said->begun.exchange(true)) return;
    said->what = std::move(what);
    said->isThere = true;
  }
  bool IsThere() const { return said->isThere; }
  const T& operator*() const { return said->what; }
  const T* operator->() const { return &said->what; }

 private:
  struct Said {
    std::atomic<bool> begun = false, isThere = false;
    T what{};
  };
  std::shared_ptr<Said> said = std::make_shared<Said>();
};
