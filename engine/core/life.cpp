#include <vector>

#include "ref.h"

namespace engine {
uint32_t* Life::numbers = nullptr;

namespace {
struct Slots {
  std::vector<uint32_t> numbers = std::vector<uint32_t>(4096, 1);
  std::vector<uint32_t> free;
  uint32_t next = 1;

  Slots() { free.reserve(numbers.size()); }
  void Grow() {
    numbers.resize(numbers.size() * 2, 1);
    free.reserve(numbers.size());  // so that End() never allocates
  }
};
Slots& All() {
  static Slots* slots = new Slots;  // never destroyed: lives may end after static destruction
  return *slots;
}
}  // namespace

Life Life::Begin() {
  Slots& all = All();
  uint32_t slot = all.next;
  if (all.free.empty()) {
    if (++all.next >= all.numbers.size()) all.Grow();
  } else {
    slot = all.free.back();
    all.free.pop_back();
  }
  numbers = all.numbers.data();
  return {slot, numbers[slot]};
}
void Life::End() {
  if (!IsValid()) return;
  ++numbers[slot];
  All().free.push_back(slot);
  slot = 0;
}
void ThrowNullReference(const char* what) { throw NullReference(what); }
}  // namespace engine
