/*
 * Opens sounds with libsndfile, from disk or from bytes in memory, and checks their format before
 * any samples are decoded. Short sounds are then decoded whole by All, which drops the reader;
 * long ones keep it and are read piece by piece. Read therefore needs a sound on which All has not
 * run.
 */
#include "sound.h"

#include <algorithm>
#include <cstring>

#include <sndfile.hh>

namespace engine {
namespace {
struct Bytes {
  std::string_view all;
  sf_count_t at = 0;

  static Bytes& Of(void* user) { return *static_cast<Bytes*>(user); }
  static sf_count_t Size(void* user) { return sf_count_t(Of(user).all.size()); }
  static sf_count_t Tell(void* user) { return Of(user).at; }
  static sf_count_t Seek(sf_count_t by, int from, void* user) {
    const sf_count_t start = from == SEEK_SET ? 0 : from == SEEK_CUR ? Tell(user) : Size(user);
    // Keeps the position within the data, so that Read never gets a negative count: with 100
    // bytes, 10 past the end gives 100.
    return Of(user).at = std::clamp<sf_count_t>(start + by, 0, Size(user));
  }
  static sf_count_t Read(void* to, sf_count_t count, void* user) {
    Bytes& bytes = Of(user);
    count = std::min(count, Size(user) - bytes.at);
    std::memcpy(to, bytes.all.data() + bytes.at, size_t(count));
    bytes.at += count;
    return count;
  }
};
}  // namespace

// The order of members matters: bytes points into packedBytes, and the handle, declared last, is
// closed before either goes. It also keeps the address of bytes, so a Reader must stay in place.
struct Sound::Reader {
  std::string packedBytes;  // only for a file in an asset pack
  Bytes bytes;
  SndfileHandle in;

  explicit Reader(const File& file) : packedBytes(file.bytes), bytes{packedBytes} {
    SF_VIRTUAL_IO access{Bytes::Size, Bytes::Seek, Bytes::Read, nullptr, Bytes::Tell};
    in = packedBytes.empty() ? SndfileHandle(file.onDisk) : SndfileHandle(access, &bytes);
  }
};

std::shared_ptr<Sound> Sound::Read(const File& file) {
  constexpr sf_count_t longest = 300;  // seconds
  auto sound = std::make_shared<Sound>();
  sound->reader = std::make_shared<Reader>(file);
  SndfileHandle& in = sound->reader->in;
  if (in.error() || in.channels() < 1 || in.channels() > 2 || in.samplerate() < 1)
    throw BadContent(0, "not a sound file");
  if (in.frames() > longest * in.samplerate()) throw BadContent(0, "longer than 5 minutes");
  sound->channels = in.channels();
  sound->rate = in.samplerate();
  sound->length = in.frames();
  return sound;
}
std::shared_ptr<const Samples> Sound::All() {
  if (!all) {
    all = std::make_shared<Samples>(Samples{std::vector<int16_t>(size_t(length * channels)), channels, rate});
    // Shrinks the buffer if decoding yields less than the header promised.
    all->all.resize(Read(0, all->all));
    reader = nullptr;
  }
  return all;
}
size_t Sound::Read(int64_t from, std::span<int16_t> to) const {
  // Seeking counts samples per channel, but reading counts single values, two per position in
  // stereo.
  reader->in.seek(from, SEEK_SET);
  return size_t(std::max<sf_count_t>(reader->in.read(to.data(), sf_count_t(to.size())), 0));
}
}  // namespace engine
