#pragma once
#include <optional>
#include <string>

#include "game/ground/network/socket_thread.h"
#include "messages/packet.h"

// To the match server: one packet a datagram.
class UdpConnection {
 public:
  static constexpr size_t longestDatagram = 1400;

  explicit UdpConnection(SocketThread& thread) : thread(thread) {}
  ~UdpConnection() { Close(); }
  UdpConnection(const UdpConnection&) = delete;

  void Connect(const std::string& address, uint16_t port);
  void Close();
  bool Send(const Packet& packet);  // false: not connected, or too long
  bool SendPing(const Packet& packet);
  std::optional<Packet> Receive();
  int Latency() const;  // milliseconds in one direction, from the answers to pings

  struct Line;

 private:
  SocketThread& thread;
  std::shared_ptr<Line> line;
};
