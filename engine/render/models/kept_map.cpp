/*
 * Packs lists into a compressed string and reads them back. The writer collects all lists in one
 * buffer that is compressed at the end; the reader unpacks everything at once and then hands out
 * lists, which have to be taken in the order and with the types they were written.
 */
#include "kept_map.h"

#include <zlib.h>

#include <cstring>

namespace engine {
constexpr uint32_t mostBytes = 100'000'000;

std::string Packed(const std::string& bytes) {
  uLongf size = compressBound(bytes.size());
  std::string out(size, 0);
  compress2(reinterpret_cast<Bytef*>(out.data()), &size, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size(),
            Z_BEST_COMPRESSION);
  out.resize(size);
  return out;
}
bool Unpack(std::string_view packed, std::string& into) {
  uLongf found = into.size();
  return uncompress(reinterpret_cast<Bytef*>(into.data()), &found, reinterpret_cast<const Bytef*>(packed.data()),
                    packed.size()) == Z_OK &&
         found == into.size();
}

void ListWriter::Put(const uint8_t* things, size_t count, size_t size) {
  for (size_t b = 0; b < size; ++b) {
    uint8_t last = 0;
    for (size_t i = 0; i < count; ++i) {
      // Differences wrap around at 256, and Take adds them up the same way. The two-byte things
      // (1,10), (3,10), (6,10) become 1 2 2+1 for the first bytes and 10 0 0 for the second.
      const uint8_t now = things[i * size + b];
      bytes += char(now - last);
      last = now;
    }
  }
}
std::string ListWriter::Packed() const {
  const auto size = uint32_t(bytes.size());
  return std::string(reinterpret_cast<const char*>(&size), sizeof size) + engine::Packed(bytes);
}

ListReader::ListReader(std::string_view packed) {
  uint32_t size = 0;
  if (packed.size() < sizeof size) return;
  std::memcpy(&size, packed.data(), sizeof size);
  // The size comes from the data, so it is limited before memory is reserved for it.
  if (size > mostBytes) return;
  bytes.resize(size);
  isWhole = Unpack(packed.substr(sizeof size), bytes);
}
size_t ListReader::Count(size_t size) {
  uint32_t count = 0;
  isWhole &= bytes.size() - at >= sizeof count;
  if (!isWhole) return 0;
  std::memcpy(&count, &bytes[at], sizeof count);
  at += sizeof count;
  // Dividing what is left, instead of multiplying the count, can't overflow. After any failure,
  // this and all later lists are empty.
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
