#pragma once
#include <algorithm>
#include <exception>
#include <functional>
#include <memory>
#include <vector>

#include "ref.h"

namespace engine {

// Callbacks in the order in which they came. The list may change while it is called: who left is not called any more,
// who joins is called from the next time on.
template <class... A>
class Event {
 public:
  using Callback = std::function<void(A...)>;

  // Ends with the owner, or by Remove with the same owner.
  template <class Owner>
  void Add(Owner* owner, Callback callback) {
    all.push_back(std::make_shared<Entry>(Entry{owner->LifeOf(), std::move(callback)}));
  }
  template <class Owner>
  void Remove(Owner* owner) {
    Life life = owner->LifeOf();
    for (auto& e : all)
      if (e->life.slot == life.slot && e->life.number == life.number) e->life = {};
  }
  void Clear() {
    for (auto& e : all) e->life = {};
    all.clear();
  }
  void operator()(A... a) {
    std::erase_if(all, [](auto& e) { return !e->life.Lasts(); });
    std::exception_ptr fault;  // the first one reaches the caller when everybody has heard
    for (auto& e : std::vector(all)) {
      try {
        if (e->life.Lasts()) e->callback(a...);
      } catch (...) {
        if (!fault) fault = std::current_exception();
      }
    }
    if (fault) std::rethrow_exception(fault);
  }
  bool IsEmpty() const {
    return std::none_of(all.begin(), all.end(), [](auto& e) { return e->life.Lasts(); });
  }

 private:
  struct Entry {
    Life life;
    Callback callback;
  };
  std::vector<std::shared_ptr<Entry>> all;
};

}  // namespace engine
