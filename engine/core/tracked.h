#pragma once
#include "type.h"

namespace engine {

// Base of components that keep a list of their live instances, to be visited each frame. The list is unordered.
template <class T, class Base = Component>
class Tracked : public Base {
 public:
  static const std::vector<T*>& All() { return all; }
  void Enabled() override {
    if (!all.capacity()) all.reserve(256);  // avoids allocations during play
    index = all.size();
    all.push_back(static_cast<T*>(this));
  }
  void Disabled() override {
    all.back()->index = index;
    all[index] = all.back();
    all.pop_back();
  }

 private:
  size_t index = 0;
  static inline std::vector<T*> all;
};

}  // namespace engine
