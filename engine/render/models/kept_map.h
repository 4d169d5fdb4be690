#pragma once
#include <string>

#include "model.h"

namespace engine {

std::string Packed(const std::string& bytes);
bool Unpack(std::string_view packed, std::string& into);  // which has its size already

// Lists of plain things in few bytes. Like bytes of neighbours are put side by side, and of each only how it differs
// from the one before: that packs to a quarter.
class ListWriter {
 public:
  template <class T>
  void operator()(const std::vector<T>& list) {
    const auto count = uint32_t(list.size());
    bytes.append(reinterpret_cast<const char*>(&count), sizeof count);
    Put(reinterpret_cast<const uint8_t*>(list.data()), count, sizeof(T));
  }
  std::string Packed() const;

 private:
  void Put(const uint8_t* things, size_t count, size_t size);
  std::string bytes;
};

class ListReader {
 public:
  explicit ListReader(std::string_view packed);
  template <class T>
  void operator()(std::vector<T>& list) {
    list.resize(Count(sizeof(T)));
    Take(reinterpret_cast<uint8_t*>(list.data()), list.size(), sizeof(T));
  }
  bool IsWhole() const { return isWhole && at == bytes.size(); }

 private:
  size_t Count(size_t size);
  void Take(uint8_t* things, size_t count, size_t size);
  std::string bytes;
  size_t at = 0;
  bool isWhole = false;
};

}  // namespace engine
