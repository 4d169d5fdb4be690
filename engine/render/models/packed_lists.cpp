/*
 * Turns lists of vertices and of numbers into one compressed string and back. The writer appends
 * each list to a single buffer as a 32-bit count and its bytes, regrouped as differences and
 * fields so that similar bytes lie together for zstd. The reader decompresses everything at
 * construction and then advances one offset, so its calls must follow the order and types of the
 * writer's.
 */
#include "packed_lists.h"

#include <zstd.h>

#include <cstring>

namespace engine {
namespace {
constexpr uint32_t maxBytes = 100'000'000;

// Visits light, normal and colour of all vertices, one field after the other.
template <class F>
void EachByte(size_t vertices, F f) {
  constexpr size_t normal = offsetof(ModelVertex, normal), colour = offsetof(ModelVertex, colour);
  // Writer and reader share this order, so changing it breaks data packed before.
  const std::initializer_list<size_t> fields[] = {
      {offsetof(ModelVertex, bone), offsetof(ModelVertex, flags), normal + 3},
      {normal, normal + 1, normal + 2},
      {colour, colour + 1, colour + 2, colour + 3}};
  for (const auto& field : fields)
    for (size_t i = 0; i < vertices; ++i)
      for (size_t byte : field) f(i * sizeof(ModelVertex) + byte);
}
}  // namespace

void ListWriter::Put(size_t count) {
  const auto it = uint32_t(count);
  bytes.append(reinterpret_cast<const char*>(&it), sizeof it);
}
void ListWriter::operator()(const std::vector<ModelVertex>& vertices) {
  Put(vertices.size());
  for (int axis = 0; axis < 3; ++axis) {
    uint16_t last = 0;
    for (const ModelVertex& v : vertices) {
      // Wraps modulo 65536, so any step fits: 30000 to -30000 is stored as 5536, and adding that
      // wraps back in the reader.
      const auto now = uint16_t(v.position[axis]), step = uint16_t(now - last);
      bytes += char(step);
      bytes += char(step >> 8);
      last = now;
    }
  }
  const char* from = reinterpret_cast<const char*>(vertices.data());
  EachByte(vertices.size(), [&](size_t i) { bytes += from[i]; });
}
// Stores how far each number lies below `next`, which is one more than the largest so far: 0, 1,
// 2, 2, 1, 3 becomes 0, 0, 0, 1, 2, 0. Each pass writes one byte of every difference, lowest
// first.
void ListWriter::operator()(const std::vector<uint32_t>& numbers) {
  Put(numbers.size());
  for (int shift = 0; shift < 32; shift += 8) {
    uint32_t next = 0;
    for (uint32_t number : numbers) {
      bytes += char((next - number) >> shift);
      next = std::max(next, number + 1);
    }
  }
}
std::string ListWriter::Packed() const {
  const auto size = uint32_t(bytes.size());
  std::string out(reinterpret_cast<const char*>(&size), sizeof size);
  out.resize(sizeof size + ZSTD_compressBound(size));
  const std::unique_ptr<ZSTD_CCtx, decltype(&ZSTD_freeCCtx)> context(ZSTD_createCCtx(), ZSTD_freeCCtx);
  ZSTD_CCtx_setParameter(context.get(), ZSTD_c_compressionLevel, ZSTD_maxCLevel());
  ZSTD_CCtx_setParameter(context.get(), ZSTD_c_checksumFlag, 1);
  out.resize(sizeof size +
             ZSTD_compress2(context.get(), &out[sizeof size], out.size() - sizeof size, bytes.data(), size));
  return out;
}

ListReader::ListReader(std::string_view packed) {
  uint32_t size = 0;
  if (packed.size() < sizeof size) return;
  std::memcpy(&size, packed.data(), sizeof size);
  packed.remove_prefix(sizeof size);
  if (size > maxBytes) return;
  bytes = std::make_unique_for_overwrite<char[]>(size);
  count = size;
  // Damaged data fails the checksum, and zstd's error codes can't equal a size within maxBytes.
  isWhole = ZSTD_decompress(bytes.get(), size, packed.data(), packed.size()) == size;
}
size_t ListReader::Count(size_t size) {
  uint32_t listCount = 0;
  isWhole &= count - at >= sizeof listCount;
  if (!isWhole) return 0;
  std::memcpy(&listCount, &bytes[at], sizeof listCount);
  at += sizeof listCount;
  // Checked before the caller resizes its list, so a wrong count can't cause a huge allocation.
  // Once isWhole is false, later lists come out empty.
  isWhole &= (count - at) / size >= listCount;
  return isWhole ? listCount : 0;
}
void ListReader::operator()(std::vector<ModelVertex>& vertices) {
  vertices.resize(Count(sizeof(ModelVertex)));
  for (int axis = 0; axis < 3; ++axis) {
    uint16_t last = 0;
    for (ModelVertex& v : vertices) {
      last = uint16_t(last + uint8_t(bytes[at]) + uint8_t(bytes[at + 1]) * 256);
      v.position[axis] = int16_t(last);
      at += 2;
    }
  }
  char* to = reinterpret_cast<char*>(vertices.data());
  EachByte(vertices.size(), [&](size_t i) { to[i] = bytes[at++]; });
}
void ListReader::operator()(std::vector<uint32_t>& numbers) {
  numbers.resize(Count(sizeof(uint32_t)));
  const char* from = bytes.get() + at;
  const size_t count = numbers.size();
  uint32_t next = 0;
  for (size_t i = 0; i < count; ++i) {
    uint32_t distance = 0;
    // `next` needs the whole number before it can move on, so this gathers its bytes from four
    // blocks, `count` bytes apart.
    for (size_t byte = 0; byte < 4; ++byte) distance |= uint32_t(uint8_t(from[byte * count + i])) << (byte * 8);
    numbers[i] = next - distance;
    next = std::max(next, numbers[i] + 1);
  }
  at += count * sizeof(uint32_t);
}
}  // namespace engine
