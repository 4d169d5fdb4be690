#pragma once
#include <memory>
#include <string>

#include "model.h"

namespace engine {

// Serialises lists of plain data compactly. Similar values compress well next to each other, so vertices are stored
// field by field, and indices as the distance to the next new one.
class ListWriter {
 public:
  void operator()(const std::vector<ModelVertex>& vertices);
  void operator()(const std::vector<uint32_t>& numbers);
  template <class T>
  void operator()(const std::vector<T>& list) {
    Put(list.size());
    bytes.append(reinterpret_cast<const char*>(list.data()), list.size() * sizeof(T));
  }
  std::string Packed() const;

 private:
  void Put(size_t count);
  std::string bytes;
};

class ListReader {
 public:
  explicit ListReader(std::string_view packed);
  void operator()(std::vector<ModelVertex>& vertices);
  void operator()(std::vector<uint32_t>& numbers);
  template <class T>
  void operator()(std::vector<T>& list) {
    list.resize(Count(sizeof(T)));
    const size_t size = list.size() * sizeof(T);
    std::copy_n(bytes.get() + at, size, reinterpret_cast<char*>(list.data()));
    at += size;
  }
  bool IsWhole() const { return isWhole && at == count; }

 private:
  size_t Count(size_t size);
  std::unique_ptr<char[]> bytes;
  size_t count = 0, at = 0;
  bool isWhole = false;
};

}  // namespace engine
