/*
 * Sends and receives match packets as datagrams. Send() appends a frame to a buffer under a lock
 * and posts a call only if the buffer was empty; the socket thread then swaps the buffer out and
 * sends the frames one by one. Received packets go to the mailbox, and ping replies update the
 * latency on the way. Network errors are not reported to the game.
 */
#include "game/common/network/udp_connection.h"

#include <atomic>
#include <cmath>

#include "game/common/network/socket_loop.h"
#include "messages/frames.h"

using asio::ip::udp;
using Clock = std::chrono::steady_clock;

struct UdpConnection::Socket : AnySocket, std::enable_shared_from_this<Socket> {
  explicit Socket(asio::io_context& io) : socket(io) {}

  // Allocator for the posted send call. Only one is pending at a time, so its memory is reused.
  template <class T>
  struct SendAllocator {
    using value_type = T;
    // Doesn't own the socket; the shared_ptr in SendAll keeps it alive while the call is pending.
    Socket* socket;
    explicit SendAllocator(Socket* of) : socket(of) {}
    template <class Other>
    SendAllocator(const SendAllocator<Other>& other) : socket(other.socket) {}
    T* allocate(size_t count) {
      if (count * sizeof(T) > socket->memory.size()) throw std::bad_alloc();
      return reinterpret_cast<T*>(socket->memory.data());
    }
    // Nothing to free. Asio releases the memory before it runs the call, so it is available again
    // once Write() has emptied the queue and the next Add() leads to another post.
    void deallocate(T*, size_t) {}
    bool operator==(const SendAllocator&) const = default;
  };
  struct SendAll {
    std::shared_ptr<Socket> socket;
    using allocator_type = SendAllocator<std::byte>;
    allocator_type get_allocator() const noexcept { return allocator_type(socket.get()); }
    void operator()() const { socket->Write(); }
  };

  Mailbox mailbox;
  std::atomic<int> latency = 0;
  std::atomic<Clock::duration::rep> pinged = 0;

  // A connected socket only receives from its own server.
  void ConnectTo(const asio::ip::address& peer, uint16_t port) override {
    asio::error_code error;
    // For an unknown host the socket stays closed; Send() still returns true, and Write() discards
    // the frames.
    if (ended || peer.is_unspecified() || socket.connect({peer, port}, error)) return;
    socket.non_blocking(true, error);
    WaitForDatagram();
  }

  // Matches send in nearly every frame, so the buffer is reused. Returns true if no send is pending yet.
  bool Add(const Packet& packet) {
    std::lock_guard guard(lock);
    // If three packets are added before the socket thread runs, only the first returns true, and a
    // single Write() sends all three.
    const bool first = queued.empty();
    AddUdpFrame(packet, queued);
    return first && !queued.empty();
  }
  void Write() {
    {
      std::lock_guard guard(lock);
      // `sending` was cleared after the last call, so the game gets an empty buffer that keeps its
      // capacity. The lock is held just for the swap, not during the sends.
      std::swap(queued, sending);
    }
    for (std::span<const uint8_t> rest = sending; !rest.empty();) {
      const size_t length = UdpFrameLength(rest);
      asio::error_code lost;  // ignored, as any datagram can get lost
      if (socket.is_open()) socket.send(asio::buffer(rest.data(), length), 0, lost);
      rest = rest.subspan(length);
    }
    sending.clear();
  }

  void Close() {
    asio::error_code ignored;
    // Keeps a host lookup that finishes later from opening the socket again.
    ended = true;
    socket.close(ignored);
  }

  bool IsQuiet() override {
    mailbox.Deliver();
    return !socket.is_open() || !HasUnread(socket.native_handle());
  }

 private:
  void WaitForDatagram() {
    socket.async_wait(udp::socket::wait_read, [self = shared_from_this()](auto error) {
      if (!error) self->Read();
    });
  }

  void Read() {
    constexpr uint16_t pingReply = 48;
    uint8_t bytes[8192];
    asio::error_code error;  // reported for a closed port, which may open again
    size_t count = socket.receive(asio::buffer(bytes), 0, error);
    if (auto packet = error ? std::nullopt : FromUdpFrame({bytes, count})) {
      // Updated before the reply is queued, so the game already sees the new latency when it takes
      // the packet.
      if (packet->id == pingReply) UpdateLatency();
      mailbox.Put(std::move(*packet));
    }
    WaitForDatagram();
  }

  // The latency is half of the smoothed round-trip time.
  void UpdateLatency() {
    const double roundTrip =
        std::chrono::duration<double>(Clock::now().time_since_epoch() - Clock::duration(pinged)).count();
    constexpr double weight = 2. / 11;
    // The first sample is taken as it is. After that, an average of 0.040 s and a round trip of
    // 0.062 s give 0.044 s, and thus a latency of 22 ms.
    average = average < 0 ? roundTrip : average + weight * (roundTrip - average);
    latency = int(std::nearbyint(average * 1000) / 2);
  }

  udp::socket socket;
  std::mutex lock;
  std::vector<uint8_t> queued, sending;  // datagrams: queued, and being sent by the socket thread
  alignas(std::max_align_t) std::array<std::byte, 256> memory;
  bool ended = false;
  double average = -1;  // seconds; negative = unknown
};

void UdpConnection::Connect(const std::string& address, uint16_t port) {
  Close();
  socket = std::make_shared<Socket>(thread.loop->io);
  thread.loop->Connect(socket, address, port);
}

void UdpConnection::Close() {
  if (auto old = std::exchange(socket, nullptr)) thread.loop->Post([old] { old->Close(); });
}

bool UdpConnection::Send(const Packet& packet) {
  constexpr size_t header = 8;
  // The limit applies to the whole datagram, so the payload can have at most maxDatagramSize - 8
  // bytes.
  if (!socket || header + packet.payload.size() > maxDatagramSize) return false;
  if (socket->Add(packet)) thread.loop->Post(Socket::SendAll{socket});
  return true;
}

bool UdpConnection::SendPing(const Packet& packet) {
  // Stamped before sending, so that a fast reply isn't measured against the previous ping.
  if (socket) socket->pinged = Clock::now().time_since_epoch().count();
  return Send(packet);
}

std::optional<Packet> UdpConnection::Receive() { return socket ? socket->mailbox.Take() : std::nullopt; }

int UdpConnection::Latency() const { return socket ? socket->latency.load() : 0; }
