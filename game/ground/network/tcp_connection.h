#pragma once
#include <optional>
#include <string>

#include "game/ground/network/socket_thread.h"
#include "messages/packet.h"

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
