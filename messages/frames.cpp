#include "messages/frames.h"

#include <limits>

namespace {
constexpr size_t tcpHeader = 6, udpHeader = 8;

template <class T>
T NumberAt(const uint8_t* bytes) {
  T number;
  std::memcpy(&number, bytes, sizeof(T));
  return number;
}

}  // namespace

std::vector<uint8_t> ToTcpFrame(const Packet& packet) {
  std::vector<uint8_t> frame;
  frame.reserve(tcpHeader + packet.payload.size());
  PacketWriter{frame}(int32_t(packet.payload.size()), packet.id);
  frame.insert(frame.end(), packet.payload.begin(), packet.payload.end());
  return frame;
}

void TcpFrames::Feed(std::span<const uint8_t> more) {
  bytes.erase(bytes.begin(), bytes.begin() + read);
  read = 0;
  bytes.insert(bytes.end(), more.begin(), more.end());
}

std::optional<Packet> TcpFrames::Next(size_t limit) {
  size_t available = bytes.size() - read;
  if (broken || available < tcpHeader) return {};
  const uint8_t* frame = bytes.data() + read;
  auto length = NumberAt<uint32_t>(frame);  // unsigned, so negative lengths are too long as well
  broken = length > limit;
  if (broken || available < tcpHeader + length) return {};
  read += tcpHeader + length;
  return Packet{NumberAt<uint16_t>(frame + 4), {frame + tcpHeader, frame + tcpHeader + length}};
}

void AddUdpFrame(const Packet& packet, std::vector<uint8_t>& frames) {
  const size_t length = udpHeader + packet.payload.size();
  if (length > std::numeric_limits<int16_t>::max()) return;
  PacketWriter{frames}(int16_t(length), packet.id, uint32_t{0});
  frames.insert(frames.end(), packet.payload.begin(), packet.payload.end());
}
std::vector<uint8_t> ToUdpFrame(const Packet& packet) {
  std::vector<uint8_t> frame;
  AddUdpFrame(packet, frame);
  return frame;
}
size_t UdpFrameLength(std::span<const uint8_t> frames) { return size_t(NumberAt<int16_t>(frames.data())); }

std::optional<Packet> FromUdpFrame(std::span<const uint8_t> datagram) {
  if (datagram.size() < udpHeader) return {};
  auto length = NumberAt<int16_t>(datagram.data());
  if (length < int(udpHeader) || datagram.size() < size_t(length)) return {};
  return Packet{NumberAt<uint16_t>(datagram.data() + 2), {datagram.data() + udpHeader, datagram.data() + length}};
}
