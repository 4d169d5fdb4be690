#pragma once
#include <atomic>
#include <memory>
#include <utility>

// The result of a call to a phone's service: it can arrive at any time, on any thread, or never. Routines poll it and
// continue on the game's thread.
template <class T>
class AsyncResult {
 public:
  void Set(T what) const {  // only the first call counts
    if (state->isClaimed.exchange(true)) return;
    state->what = std::move(what);
    state->isReady = true;
  }
  bool IsReady() const { return state->isReady; }
  const T& operator*() const { return state->what; }
  const T* operator->() const { return &state->what; }

 private:
  struct State {
    std::atomic<bool> isClaimed = false, isReady = false;
    T what{};
  };
  std::shared_ptr<State> state = std::make_shared<State>();
};
