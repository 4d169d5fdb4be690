// A value that knows whether it has to be stored, so that large data isn't compared with the store after every message.
#pragma once

namespace servers {

template <class T>
class Tracked {
 public:
  const T& operator*() const { return value; }
  const T* operator->() const { return &value; }
  T& Change() {
    hasChanged = true;
    return value;
  }

  T* IfChanged() { return hasChanged ? &value : nullptr; }  // null if it hasn't changed since OnStored
  void OnStored() { hasChanged = false; }

 private:
  T value;
  bool hasChanged = true;
};

}  // namespace servers
