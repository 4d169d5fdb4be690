#pragma once
#include <algorithm>
#include <exception>
#include <functional>
#include <memory>
#include <vector>

#include "ref.h"

namespace engine {

// Callbacks, called in the order in which they were added. Callbacks may add and remove others during a call: removed
// ones are no longer called, added ones only from the next call on.
template <class... A>
class Event {
 public:
  using Callback = std::function<void(A...)>;

  // The callback is removed when its owner ends, or by Remove with the same owner.
  template <class Owner>
  void Add(Owner* owner, Callback callback) {
    CopyForEdit().push_back(std::make_shared<Entry>(Entry{owner->LifeOf(), std::move(callback)}));
  }
  template <class Owner>
  void Remove(Owner* owner) {
    Life life = owner->LifeOf();
    for (auto& e : CopyForEdit())
      if (e->life.slot == life.slot && e->life.number == life.number) e->life = {};
  }
  void Clear() {
    for (auto& e : CopyForEdit()) e->life = {};
    all = nullptr;
  }
  void operator()(A... a) {
    if (IsEmpty()) return;
    std::exception_ptr fault;  // the first exception is rethrown after all callbacks have run
    const auto current = all;
    for (auto& e : *current) {
      try {
        if (e->life.IsValid()) e->callback(a...);
      } catch (...) {
        if (!fault) fault = std::current_exception();
      }
    }
    if (fault) std::rethrow_exception(fault);
  }
  bool IsEmpty() const {
    return !all || std::none_of(all->begin(), all->end(), [](auto& e) { return e->life.IsValid(); });
  }

 private:
  struct Entry {
    Life life;
    Callback callback;
  };
  using Entries = std::vector<std::shared_ptr<Entry>>;
  // Copies the list before a change, because the old one may be in the middle of a call. Drops callbacks whose owner
  // has ended.
  Entries& CopyForEdit() {
    auto copy = std::make_shared<Entries>();
    if (all)
      std::copy_if(all->begin(), all->end(), std::back_inserter(*copy), [](auto& e) { return e->life.IsValid(); });
    all = copy;
    return *all;
  }
  std::shared_ptr<Entries> all;
};

}  // namespace engine
