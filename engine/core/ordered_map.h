#pragma once
#include <deque>
#include <functional>
#include <iterator>
#include <optional>
#include <unordered_map>
#include <utility>
#include <vector>

namespace engine {

// A map that iterates in insertion order; a new entry reuses the slot that was freed last. The order of lists on
// screens, and who wins a tie, depend on this.
template <class Key, class Value>
class OrderedMap {
 public:
  Value* Find(const Key& key) {
    auto i = index.find(key);
    return i == index.end() ? nullptr : &slots[i->second]->second;
  }
  const Value* Find(const Key& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
  bool Has(const Key& key) const { return index.contains(key); }

  Value& operator[](const Key& key) {
    if (Value* v = Find(key)) return *v;
    return *Insert(key, Value{});
  }
  // Returns false and keeps the old value if the key exists.
  bool Add(const Key& key, Value value) { return !Has(key) && Insert(key, std::move(value)); }
  bool Remove(const Key& key) {
    auto i = index.find(key);
    if (i == index.end()) return false;
    slots[i->second].reset();
    free.push_back(i->second);
    index.erase(i);
    return true;
  }
  void Clear() {
    index.clear();
    slots.clear();
    free.clear();
  }
  size_t Size() const { return index.size(); }
  bool IsEmpty() const { return index.empty(); }

  template <class Map>
  class Iterator {
   public:
    using iterator_category = std::forward_iterator_tag;
    using value_type = std::pair<const Key, Value>;
    using difference_type = std::ptrdiff_t;
    using pointer = value_type*;
    using reference = value_type&;

    Iterator(Map* m, size_t i) : map(m), at(i) { Skip(); }
    auto& operator*() const { return *map->slots[at]; }
    auto* operator->() const { return &*map->slots[at]; }
    Iterator& operator++() {
      ++at;
      Skip();
      return *this;
    }
    bool operator==(const Iterator& o) const { return at == o.at; }

   private:
    void Skip() {
      while (at < map->slots.size() && !map->slots[at]) ++at;
    }
    Map* map;
    size_t at;
  };
  auto begin() { return Iterator<OrderedMap>(this, 0); }
  auto end() { return Iterator<OrderedMap>(this, slots.size()); }
  auto begin() const { return Iterator<const OrderedMap>(this, 0); }
  auto end() const { return Iterator<const OrderedMap>(this, slots.size()); }

 private:
  Value* Insert(const Key& key, Value value) {
    size_t at = slots.size();
    if (free.empty()) {
      slots.emplace_back();
    } else {
      at = free.back();
      free.pop_back();
    }
    slots[at].emplace(key, std::move(value));
    index.emplace(key, at);
    return &slots[at]->second;
  }
  std::deque<std::optional<std::pair<const Key, Value>>> slots;
  std::vector<size_t> free;
  std::unordered_map<Key, size_t> index;
};

}  // namespace engine
