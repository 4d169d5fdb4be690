#pragma once
#include <atomic>
#include <memory>
#include <utility>

// What a phone's service will say: whenever it likes, on whichever thread, perhaps never. A routine looks whether it is
// there, and goes on where the game runs.
template <class T>
class Later {
 public:
  void Say(T what) const {  // only the first time counts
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
