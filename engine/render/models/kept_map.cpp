#include "kept_map.h"

#include <zlib.h>

#include <cstring>

namespace engine {
constexpr uint32_t mostBytes = 100'000'000;

void ListWriter::Put(const uint8_t* things, size_t count, size_t size) {
  for (size_t b = 0; b < size; ++b) {
    uint8_t last = 0;
    for (size_t i = 0; i < count; ++i) {
      const uint8_t now = things[i * size + b];
      bytes += char(now - last);
      last = now;
    }
  }
}
std::string ListWriter::Packed() const {
  const auto size = uint32_t(bytes.size());
  uLongf room = compressBound(size);
  std::string out(sizeof size + room, 0);
  std::memcpy(out.data(), &size, sizeof size);
  compress2(reinterpret_cast<Bytef*>(&out[sizeof size]), &room, reinterpret_cast<const Bytef*>(bytes.data()), size, 9);
  out.resize(sizeof size + room);
  return out;
}

ListReader::ListReader(std::string_view packed) {
  uint32_t size = 0;
  if (packed.size() < sizeof size) return;
  std::memcpy(&size, packed.data(), sizeof size);
  if (size > mostBytes) return;
  bytes.resize(size);
  packed.remove_prefix(sizeof size);
  uLongf found = size;
  isWhole = uncompress(reinterpret_cast<Bytef*>(bytes.data()), &found, reinterpret_cast<const Bytef*>(packed.data()),
                       packed.size()) == Z_OK &&
            found == size;
}
size_t ListReader::Count(size_t size) {
  uint32_t count = 0;
  isWhole &= bytes.size() - at >= sizeof count;
  if (!isWhole) return 0;
  std::memcpy(&count, &bytes[at], sizeof count);
  at += sizeof count;
  isWhole &= (bytes.size() - at) / size >= count;
  return isWhole ? count : 0;
}
void ListReader::Take(uint8_t* things, size_t count, size_t size) {
  for (size_t b = 0; b < size; ++b) {
    uint8_t last = 0;
    for (size_t i = 0; i < count; ++i) things[i * size + b] = last = uint8_t(last + uint8_t(bytes[at++]));
  }
}
}  // namespace engine
