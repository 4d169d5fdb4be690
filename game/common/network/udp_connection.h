#pragma once
#include <optional>
#include <string>

#include "game/common/network/socket_thread.h"
#include "messages/packet.h"

// The connection to the match server, with one packet per datagram.
class UdpConnection {
 public:
  static constexpr size_t maxDatagramSize = 1400;

  explicit UdpConnection(SocketThread& thread) : thread(thread) {}
  ~UdpConnection() { Close(); }
  UdpConnection(const UdpConnection&) = delete;

  void Connect(const std::string& address, uint16_t port);
  void Close();
  bool Send(const Packet& packet);  // false if not connected or the packet is too long
  bool SendPing(const Packet& packet);
  std::optional<Packet> Receive();
  int Latency() const;  // one-way, in milliseconds, measured by pings

  struct Socket;

 private:
  SocketThread& thread;
  std::shared_ptr<Socket> socket;
};
