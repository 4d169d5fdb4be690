#pragma once
#include <array>
#include <bit>
#include <cstdint>
#include <vector>

namespace engine {

// Gives each distinct value an index, in the order in which they first appear. For millions of small plain values,
// whose size must be a multiple of 8 bytes. An open-addressing hash table with linear probing.
template <class T>
class Numbering {
 public:
  uint32_t Of(const T& thing) {
    if (all.size() * 2 >= slots.size()) Rehash(slots.size() * 2 + 1024);
    uint32_t& slot = slots[Find(thing)];
    if (slot == none) {
      slot = uint32_t(all.size());
      all.push_back(thing);
    }
    return slot;
  }
  const std::vector<T>& All() const { return all; }
  std::vector<T> Take() { return std::move(all); }
  void Expect(size_t count) {
    all.reserve(count);
    Rehash(std::bit_ceil(count * 2 + 2));
  }

 private:
  static constexpr uint32_t none = ~0u;
  using Bits = std::array<uint64_t, sizeof(T) / 8>;
  size_t Find(const T& thing) const {  // returns its slot, or a free one
    const Bits bits = std::bit_cast<Bits>(thing);
    uint64_t hash = 0;
    for (uint64_t b : bits) hash = ((hash ^ b) * 0x9e3779b97f4a7c15ull) ^ (hash >> 29);
    hash ^= hash >> 32;
    size_t i = hash & (slots.size() - 1);
    while (slots[i] != none && std::bit_cast<Bits>(all[slots[i]]) != bits) i = (i + 1) & (slots.size() - 1);
    return i;
  }
  void Rehash(size_t size) {
    slots.assign(std::bit_ceil(size), none);
    for (uint32_t i = 0; i < all.size(); ++i) slots[Find(all[i])] = i;
  }
  std::vector<T> all;
  std::vector<uint32_t> slots;  // hash table; its size is a power of two, and half of it is free
};

}  // namespace engine
