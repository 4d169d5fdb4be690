#pragma once
#include "type.h"

namespace engine {

// A component whose live ones are all known, for whoever visits them each frame. Their order means nothing.
template <class T, class Base = Component>
class Live : public Base {
 public:
  static const std::vector<T*>& All() { return all; }
  void Enabled() override {
    if (!all.capacity()) all.reserve(256);  // those that come while somebody plays cost no memory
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
