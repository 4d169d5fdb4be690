#include "game/ground/network/udp_connection.h"

#include <atomic>
#include <cmath>

#include "game/ground/network/socket_loop.h"
#include "messages/frames.h"

using asio::ip::udp;
using Clock = std::chrono::steady_clock;

struct UdpConnection::Line : AnyLine, std::enable_shared_from_this<Line> {
  explicit Line(asio::io_context& io) : socket(io) {}

  // Allocator for the posted send call. Only one is pending at a time, so its memory is reused.
  template <class T>
  struct Memory {
    using value_type = T;
    Line* line;
    explicit Memory(Line* of) : line(of) {}
    template <class Other>
    Memory(const Memory<Other>& other) : line(other.line) {}
    T* allocate(size_t count) {
      if (count * sizeof(T) > line->memory.size()) throw std::bad_alloc();
      return reinterpret_cast<T*>(line->memory.data());
    }
    void deallocate(T*, size_t) {}
    bool operator==(const Memory&) const = default;
  };
  struct SendAll {
    std::shared_ptr<Line> line;
    using allocator_type = Memory<std::byte>;
    allocator_type get_allocator() const noexcept { return allocator_type(line.get()); }
    void operator()() const { line->Write(); }
  };

  Mailbox mailbox;
  std::atomic<int> latency = 0;
  std::atomic<Clock::duration::rep> pinged = 0;

  // A connected socket only receives from its own server.
  void ConnectTo(const asio::ip::address& peer, uint16_t port) override {
    asio::error_code error;
    if (ended || peer.is_unspecified() || socket.connect({peer, port}, error)) return;
    socket.non_blocking(true, error);
    WaitForDatagram();
  }

  // Matches send in nearly every frame, so the buffer is reused. Returns true if no send is pending yet.
  bool Add(const Packet& packet) {
    std::lock_guard guard(lock);
    const bool first = waiting.empty();
    AddUdpFrame(packet, waiting);
    return first && !waiting.empty();
  }
  void Write() {
    {
      std::lock_guard guard(lock);
      std::swap(waiting, leaving);
    }
    for (std::span<const uint8_t> rest = leaving; !rest.empty();) {
      const size_t length = UdpFrameLength(rest);
      asio::error_code lost;  // ignored, as any datagram can get lost
      if (socket.is_open()) socket.send(asio::buffer(rest.data(), length), 0, lost);
      rest = rest.subspan(length);
    }
    leaving.clear();
  }

  void Close() {
    asio::error_code ignored;
    ended = true;
    socket.close(ignored);
  }

  bool IsQuiet() override { return !socket.is_open() || !HasUnread(socket.native_handle()); }

 private:
  void WaitForDatagram() {
    socket.async_wait(udp::socket::wait_read, [self = shared_from_this()](auto error) {
      if (!error) self->Read();
    });
  }

  void Read() {
    constexpr uint16_t pingAnswer = 48;
    uint8_t bytes[8192];
    asio::error_code error;  // reported for a closed port, which may open again
    size_t count = socket.receive(asio::buffer(bytes), 0, error);
    if (auto packet = error ? std::nullopt : FromUdpFrame({bytes, count})) {
      if (packet->id == pingAnswer) TakeTime();
      mailbox.Put(std::move(*packet));
    }
    WaitForDatagram();
  }

  // The latency is half of the smoothed round-trip time.
  void TakeTime() {
    const double way = std::chrono::duration<double>(Clock::now().time_since_epoch() - Clock::duration(pinged)).count();
    constexpr double weight = 2. / 11;
    average = average < 0 ? way : average + weight * (way - average);
    latency = int(std::nearbyint(average * 1000) / 2);
  }

  udp::socket socket;
  std::mutex lock;
  std::vector<uint8_t> waiting, leaving;  // datagrams: queued, and being sent by the socket thread
  alignas(std::max_align_t) std::array<std::byte, 256> memory;
  bool ended = false;
  double average = -1;  // seconds; negative = unknown
};

void UdpConnection::Connect(const std::string& address, uint16_t port) {
  Close();
  line = std::make_shared<Line>(thread.loop->io);
  thread.loop->Connect(line, address, port);
}

void UdpConnection::Close() {
  if (auto old = std::exchange(line, nullptr)) thread.loop->Post([old] { old->Close(); });
}

bool UdpConnection::Send(const Packet& packet) {
  constexpr size_t header = 8;
  if (!line || header + packet.payload.size() > longestDatagram) return false;
  if (line->Add(packet)) thread.loop->Post(Line::SendAll{line});
  return true;
}

bool UdpConnection::SendPing(const Packet& packet) {
  if (line) line->pinged = Clock::now().time_since_epoch().count();
  return Send(packet);
}

std::optional<Packet> UdpConnection::Receive() { return line ? line->mailbox.Take() : std::nullopt; }

int UdpConnection::Latency() const { return line ? line->latency.load() : 0; }
