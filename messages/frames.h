#pragma once
#include <optional>

#include "messages/packet.h"

// Frames of the session and game servers: payload length (4 bytes), identifier (2), payload.
std::vector<uint8_t> ToTcpFrame(const Packet& packet);

// Extracts packets from a TCP stream, which arrives in chunks of any size.
class TcpFrames {
 public:
  static constexpr size_t defaultLimit = 16 << 20;  // far above any real message

  void Feed(std::span<const uint8_t> bytes);
  // Empty until more bytes arrive, or if the stream is broken. Longer payloads than the limit break it.
  std::optional<Packet> Next(size_t limit = defaultLimit);
  bool HasPart() const { return read < bytes.size(); }  // of a message, after Next has returned nothing
  bool Broken() const { return broken; }                // an invalid length: the rest of the stream can't be trusted

 private:
  std::vector<uint8_t> bytes;
  size_t read = 0;
  bool broken = false;
};

// Frames of the match server, one per datagram: length including the header (2 bytes), identifier (2), four zeros,
// payload.
std::vector<uint8_t> ToUdpFrame(const Packet& packet);  // empty if the packet is too long
void AddUdpFrame(const Packet& packet, std::vector<uint8_t>& frames);
size_t UdpFrameLength(std::span<const uint8_t> frames);  // length of the first frame
std::optional<Packet> FromUdpFrame(std::span<const uint8_t> datagram);
