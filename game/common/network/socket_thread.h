#pragma once
#include <memory>

// The thread for all sockets of the client, so that no frame waits for the network. It sends queued data, splits
// received data into packets and queues them. Connections must be destroyed before it.
class SocketThread {
 public:
  SocketThread();
  ~SocketThread();

  // True if nothing is in transit on this thread; tests don't advance their clock before that. A connection that gets
  // no answer counts as quiet after a short time.
  bool IsQuiet();
  bool WasUsed();  // something was sent, connected or closed since the last call

  struct Loop;

 private:
  std::shared_ptr<Loop> loop;
  friend class TcpConnection;
  friend class UdpConnection;
};
