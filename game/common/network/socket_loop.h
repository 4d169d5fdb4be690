#pragma once
#include <asio.hpp>
#include <atomic>
#include <chrono>
#include <deque>
#include <functional>
#include <mutex>
#include <optional>
#include <string>
#include <thread>
#include <vector>

#include "engine/app/clock.h"
#include "game/common/network/socket_thread.h"
#include "messages/packet.h"

// Shared by the connections on the socket thread. Only their own files include this.

// Received packets, until the game takes them. While the clock runs in steps, the game only gets those that arrived
// before the current frame. Otherwise it would depend on the machine whether a reply still arrives in the same frame.
class Mailbox {
 public:
  void Put(Packet packet) {
    std::lock_guard guard(lock);
    packets.push_back(std::move(packet));
  }
  std::optional<Packet> Take() {
    std::lock_guard guard(lock);
    if (packets.empty() || (engine::Clock::IsInSteps() && deliverable == 0)) return {};
    if (deliverable > 0) --deliverable;
    Packet packet = std::move(packets.front());
    packets.pop_front();
    return packet;
  }
  void Deliver() {  // called between frames
    std::lock_guard guard(lock);
    deliverable = packets.size();
  }
  size_t Size() const {
    std::lock_guard guard(lock);
    return packets.size();
  }

 private:
  mutable std::mutex lock;
  std::deque<Packet> packets;
  size_t deliverable = 0;
};

// A connection as the socket thread sees it.
struct AnySocket {
  virtual ~AnySocket() = default;
  virtual void ConnectTo(const asio::ip::address& peer, uint16_t port) = 0;  // unspecified address = unknown host
  virtual bool IsQuiet() = 0;

 protected:
  static bool HasUnread(int socket);
  static bool CanWrite(int socket);  // also once connecting has succeeded or failed
};

struct SocketThread::Loop : std::enable_shared_from_this<Loop> {
  asio::io_context io{1};
  asio::executor_work_guard<asio::io_context::executor_type> work = asio::make_work_guard(io);
  std::vector<std::weak_ptr<AnySocket>> sockets;
  std::thread thread{[this] { io.run(); }};

  std::atomic<bool> used = false;

  void Post(auto call) {
    used = true;
    asio::post(io, std::move(call));
  }
  void Connect(std::shared_ptr<AnySocket> socket, std::string name, uint16_t port);

 private:
  void LookUp(std::string name, std::function<void(const asio::ip::address&)> then);
};
