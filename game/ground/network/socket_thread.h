#pragma once
#include <memory>

// The client's sockets live on one thread of their own, so that no frame waits for them. What is sent goes out there;
// what arrives is cut into packets there and waits until it is taken. The connections end before their thread.
class SocketThread {
 public:
  SocketThread();
  ~SocketThread();

  // For a clock that must not overtake the outside: nothing is on its way through this thread. A connection that nobody
  // answers counts as still, once it had the time to be answered.
  bool IsQuiet();
  bool WasUsed();  // since this was last asked: something was to be sent, to be connected or to be closed

  struct Loop;

 private:
  std::shared_ptr<Loop> loop;
  friend class TcpConnection;
  friend class UdpConnection;
};
