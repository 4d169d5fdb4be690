#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "game/messages/packet.h"

// The client's sockets live on one thread of their own, so that no frame waits for them. What is sent goes out there;
// what arrives is cut into packets there and waits until it is taken. The connections end before their thread.
class SocketThread {
 public:
  SocketThread();
  ~SocketThread();

  // For a clock that must not overtake the outside: nothing is on its way through this thread. A connection that nobody
  // answers counts as still, once it had the time to be answered.
  bool IsQuiet();

  struct Loop;

 private:
  std::shared_ptr<Loop> loop;
  friend class TcpConnection;
  friend class UdpConnection;
};

// To the session server or to a game server.
class TcpConnection {
 public:
  static constexpr double timeout = 10;  // seconds for connecting, and for whatever waits to be sent

  explicit TcpConnection(SocketThread& thread) : thread(thread) {}
  ~TcpConnection() { Close(); }
  TcpConnection(const TcpConnection&) = delete;

  // Ends the connection before it, with all that came from there.
  void Connect(const std::string& address, uint16_t port);
  void Close();                     // what was sent before still goes out
  bool Send(const Packet& packet);  // false: not connected
  std::optional<Packet> Receive();
  size_t Waiting() const;  // packets that can be received

  bool IsConnecting() const;
  bool IsConnected() const;       // also after the server has closed, as long as packets of it wait
  bool IsClosedByServer() const;  // and all of it is read
  std::string OwnAddress() const;

  // To be asked once a frame; each trouble is told once. That the server closes is none: it does so by itself when the
  // client is to go elsewhere.
  enum class Trouble { None, NotConnected, Broken, NotSent };
  Trouble Check(double now);

  struct Line;

 private:
  SocketThread& thread;
  std::shared_ptr<Line> line;  // none: closed
  uint64_t progress = 0;       // of the line, when it was last checked
  double waitingSince = 0;
};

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
