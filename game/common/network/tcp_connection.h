#pragma once
#include <optional>
#include <string>

#include "game/common/network/socket_thread.h"
#include "messages/packet.h"

// The connection to the session server or to a game server.
class TcpConnection {
 public:
  static constexpr double timeout = 10;  // seconds, for connecting and for sending

  explicit TcpConnection(SocketThread& thread) : thread(thread) {}
  ~TcpConnection() { Close(); }
  TcpConnection(const TcpConnection&) = delete;

  // Closes the previous connection and drops its packets.
  void Connect(const std::string& address, uint16_t port);
  void Close();                     // data passed to Send before still goes out
  bool Send(const Packet& packet);  // false if not connected
  std::optional<Packet> Receive();
  size_t Waiting() const;  // number of packets ready to receive

  bool IsConnecting() const;
  bool IsReceiving() const;       // part of a message has arrived, the last bytes within a second
  bool IsConnected() const;       // still true after the server has closed, until all its packets are received
  bool IsClosedByServer() const;  // and all its packets are received
  std::string OwnAddress() const;

  // Call this once a frame; each problem is reported once. A close by the server is normal: servers do this to send
  // the client elsewhere.
  enum class Problem { None, NotConnected, Broken, NotSent };
  Problem Check(double now);

  struct Socket;

 private:
  SocketThread& thread;
  std::shared_ptr<Socket> socket;  // null = closed
  uint64_t progress = 0;           // the socket's progress at the last check
  std::optional<double> waitingSince;
};
