/*
 * Runs TCP and UDP connections on one asio thread and passes their packets to the caller through
 * locked mailboxes. Connect, Close and Send post their work to that thread, which does it in the
 * order of the calls, while receiving and the state queries touch only mailboxes and atomic
 * members. Each Connect makes a new Line; posted calls and pending waits share its ownership, so a
 * line already let go can still finish there. Arriving bytes go from a readiness wait through Read
 * into the Mailbox, and sent ones are gathered and written as far as the system takes them.
 */
#include "game/network/sockets.h"

#include <poll.h>

#include <asio.hpp>
#include <atomic>
#include <chrono>
#include <cmath>
#include <deque>
#include <future>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/core/log.h"
#include "game/messages/frames.h"

using asio::ip::tcp;
using asio::ip::udp;
using Clock = std::chrono::steady_clock;

namespace {

constexpr uint16_t pingAnswer = 48;
// Counted from the last movement: until then a line that connects or is held up in writing counts
// as busy.
constexpr auto timeToAnswer = std::chrono::milliseconds(250);

// What arrived, until the game takes it.
class Mailbox {
 public:
  void Put(Packet packet) {
    std::lock_guard guard(lock);
    packets.push_back(std::move(packet));
  }
  std::optional<Packet> Take() {
    std::lock_guard guard(lock);
    if (packets.empty()) return {};
    Packet packet = std::move(packets.front());
    packets.pop_front();
    return packet;
  }
  size_t Size() const {
    std::lock_guard guard(lock);
    return packets.size();
  }

 private:
  mutable std::mutex lock;
  std::deque<Packet> packets;
};

struct AnyLine {
  virtual ~AnyLine() = default;
  virtual bool IsQuiet() = 0;  // on the sockets' thread
};

// With a timeout of 0 poll answers at once. It also reports a hang-up or an error, so a socket in
// that state counts as unread.
bool HasUnread(int socket) {
  pollfd watched{socket, POLLIN, 0};
  return ::poll(&watched, 1, 0) > 0;
}

}  // namespace

// ---- the thread

struct SocketThread::Loop : std::enable_shared_from_this<Loop> {
  asio::io_context io{1};
  // Without this guard run() would return as soon as nothing is left to do.
  asio::executor_work_guard<asio::io_context::executor_type> work = asio::make_work_guard(io);
  // Touched on the sockets' thread only, hence without a lock. The weak pointers keep no closed
  // line alive.
  std::vector<std::weak_ptr<AnyLine>> lines;
  // Declared last, because it starts at once and needs io and work to be there.
  std::thread thread{[this] { io.run(); }};

  void Post(auto call) { asio::post(io, std::move(call)); }

  // The system may take long to find out that nobody is called so. Its thread is left to itself then: neither another
  // connection nor the end of the game waits for it.
  template <class Line>
  void Begin(const std::shared_ptr<Line>& line, const std::string& name, uint16_t port) {
    std::erase_if(lines, [](auto& one) { return one.expired(); });
    lines.push_back(line);
    asio::error_code error;
    const auto known = asio::ip::make_address(name, error);
    // An empty name leaves the address unspecified, which both kinds of line refuse in ConnectTo.
    if (!error || name.empty()) return line->ConnectTo({known, port});
    // It holds the line and the loop weakly, so a slow lookup keeps neither alive. Its answer is
    // posted back, since ConnectTo belongs on the sockets' thread.
    std::thread([name, port, to = std::weak_ptr(line), loop = weak_from_this()] {
      asio::io_context own;
      asio::error_code unknown;
      // Only the address is used, so the same lookup serves TCP as well.
      const auto found = udp::resolver(own).resolve(udp::v4(), name, "", unknown);
      const auto peer = found.empty() ? asio::ip::address() : found.begin()->endpoint().address();
      auto tell = [=] {
        if (auto line = to.lock()) line->ConnectTo({peer, port});
      };
      if (auto still = loop.lock()) still->Post(tell);
    }).detach();
  }
};

SocketThread::SocketThread() : loop(std::make_shared<Loop>()) {}
SocketThread::~SocketThread() {
  // run() ends when the guard is gone and no call or wait is left, so closes posted earlier are
  // still done. A line still waiting for bytes would hold up the join.
  loop->work.reset();
  loop->thread.join();
}

// Asked on the sockets' thread, behind all that was posted before, while the caller blocks. That
// makes the captured references valid, and it means the sockets' thread itself must not ask: it
// would wait for itself.
bool SocketThread::IsQuiet() {
  std::promise<bool> quiet;
  loop->Post([&] {
    bool all = true;
    for (auto& line : loop->lines)
      if (auto one = line.lock()) all = all && one->IsQuiet();
    quiet.set_value(all);
  });
  return quiet.get_future().get();
}

// ---- TCP

// One connection. The sockets' thread has it to itself, but for the mailbox and the atomic members.
struct TcpConnection::Line : AnyLine, std::enable_shared_from_this<Line> {
  enum class State { Connecting, Open, Ended };

  explicit Line(asio::io_context& io) : socket(io) {}

  Mailbox mailbox;
  std::atomic<State> state = State::Connecting;
  std::atomic<Trouble> trouble = Trouble::None;
  std::atomic<bool> closedByServer = false;
  // Bytes, counted up by Send and down by Write, so those still in the posted calls are included.
  std::atomic<size_t> unsent = 0;
  // Lets Check see from the other thread that something moved, without sharing a time.
  std::atomic<uint64_t> progress = 0;
  std::string ownAddress;  // there before the line is open

  void ConnectTo(const tcp::endpoint& peer) {
    if (state == State::Ended) return;
    if (peer.address().is_unspecified()) return End(Trouble::NotConnected);  // it would be this machine
    socket.async_connect(peer, [self = shared_from_this()](auto error) {
      if (error) return self->End(Trouble::NotConnected);
      self->socket.set_option(tcp::no_delay(true), error);
      // Read and Write use the socket directly and rely on would_block. A blocking call would hold
      // up all connections.
      self->socket.non_blocking(true, error);
      self->ownAddress = self->socket.local_endpoint(error).address().to_string();
      // Set after ownAddress, so whoever sees Open may read the address.
      self->state = State::Open;
      self->Move();
      self->WaitForBytes();
    });
  }

  void Write(const std::vector<uint8_t>& frame) {
    if (state != State::Open) return;
    outgoing.insert(outgoing.end(), frame.begin(), frame.end());
    // While a wait for room is pending, its Write takes these bytes along.
    if (!writing) Write();
  }

  void Close() {
    if (state == State::Open) Write();  // once more: what is refused now would have to wait
    End(Trouble::None);
  }

  bool IsQuiet() override {
    if (state == State::Ended) return true;
    if (state == State::Connecting || writing) return Clock::now() - moved > timeToAnswer;
    return !HasUnread(socket.native_handle());
  }

 private:
  void WaitForBytes() {
    socket.async_wait(tcp::socket::wait_read, [self = shared_from_this()](auto error) {
      if (!error) self->Read();
    });
  }

  void Read() {
    // What does not fit keeps the socket readable, so the next wait fires at once and other lines
    // get their turn in between.
    uint8_t bytes[16384];
    asio::error_code error;
    size_t count = socket.read_some(asio::buffer(bytes), error);
    if (error == asio::error::would_block) return WaitForBytes();
    if (error == asio::error::eof) return ClosedByServer();
    if (error) return End(Trouble::Broken);
    // One read may bring several packets or only a part of one, so Next is asked until it has
    // none.
    frames.Feed({bytes, count});
    while (auto packet = frames.Next()) mailbox.Put(std::move(*packet));
    // Asked after the loop, so the packets ahead of the broken place are still delivered.
    if (!frames.Broken()) return WaitForBytes();
    engine::Log::Line("The server sent something that is no message.");
    ClosedByServer();
  }

  void Write() {
    asio::error_code error;
    size_t written = 0;
    while (written < outgoing.size() && !error) written += socket.write_some(asio::buffer(outgoing) + written, error);
    // What the system took goes first, whatever the error, so that nothing is sent twice. If it
    // takes 120 of 150 bytes, 30 stay and unsent falls by 120.
    outgoing.erase(outgoing.begin(), outgoing.begin() + written);
    unsent -= written;
    if (written) Move();
    // would_block only means that the system's buffer is full; the rest waits until the socket is
    // writable.
    if (error && error != asio::error::would_block) return End(Trouble::NotSent);
    writing = !outgoing.empty();
    if (!writing) return;
    socket.async_wait(tcp::socket::wait_write, [self = shared_from_this()](auto failed) {
      if (!failed) self->Write();
    });
  }

  void ClosedByServer() {
    closedByServer = true;
    End(Trouble::None);
  }

  void End(Trouble why) {
    // The first end counts: a Close after a failure does not wipe out its trouble.
    if (state == State::Ended) return;
    trouble = why;
    state = State::Ended;
    asio::error_code ignored;
    socket.shutdown(tcp::socket::shutdown_both, ignored);
    // This also cancels the pending waits, which then let go of the line.
    socket.close(ignored);
  }

  void Move() {
    ++progress;
    moved = Clock::now();
  }

  tcp::socket socket;
  TcpFrames frames;
  std::vector<uint8_t> outgoing;
  bool writing = false;
  Clock::time_point moved = Clock::now();
};

void TcpConnection::Connect(const std::string& address, uint16_t port) {
  Close();
  line = std::make_shared<Line>(thread.loop->io);
  // A new line counts from 0, so this value differs and the next Check starts the waiting time
  // afresh.
  progress = ~uint64_t(0);
  thread.loop->Post([loop = thread.loop.get(), line = line, address, port] { loop->Begin(line, address, port); });
}

void TcpConnection::Close() {
  // For the caller the line is gone at once. The posted Close runs after the writes posted before
  // it.
  if (auto old = std::exchange(line, nullptr)) thread.loop->Post([old] { old->Close(); });
}

bool TcpConnection::Send(const Packet& packet) {
  if (!line || line->state != Line::State::Open) return false;
  auto frame = ToTcpFrame(packet);
  // Counted before posting: otherwise Write could subtract first and the unsigned number would
  // wrap around.
  line->unsent += frame.size();
  thread.loop->Post([line = line, frame = std::move(frame)] { line->Write(frame); });
  return true;
}

std::optional<Packet> TcpConnection::Receive() { return line ? line->mailbox.Take() : std::nullopt; }

size_t TcpConnection::Waiting() const { return line ? line->mailbox.Size() : 0; }

bool TcpConnection::IsConnecting() const { return line && line->state == Line::State::Connecting; }

bool TcpConnection::IsConnected() const {
  if (!line || line->state == Line::State::Connecting) return false;
  return line->state == Line::State::Open || line->mailbox.Size() > 0;
}

bool TcpConnection::IsClosedByServer() const { return line && line->closedByServer && line->mailbox.Size() == 0; }

std::string TcpConnection::OwnAddress() const {
  return line && line->state == Line::State::Open ? line->ownAddress : "";
}

TcpConnection::Trouble TcpConnection::Check(double now) {
  if (!line) return Trouble::None;
  if (Trouble trouble = line->trouble.exchange(Trouble::None); trouble != Trouble::None) return trouble;
  const bool waits = line->state == Line::State::Connecting || (line->state == Line::State::Open && line->unsent > 0);
  // The time runs only while something waits and nothing moves. After the last movement seen at
  // 100, a check at 109 still tells nothing, and one at 110 ends the line.
  if (!waits || line->progress != progress) waitingSince = now;
  progress = line->progress;
  if (now - waitingSince < timeout) return Trouble::None;
  // Chosen before Close, after which IsConnecting is false in any case.
  const Trouble trouble = IsConnecting() ? Trouble::NotConnected : Trouble::NotSent;
  Close();
  return trouble;
}

// ---- UDP

struct UdpConnection::Line : AnyLine, std::enable_shared_from_this<Line> {
  explicit Line(asio::io_context& io) : socket(io) {}

  // The call that sends what waits: there is one at a time, and its memory is kept, too.
  template <class T>
  struct Memory {
    using value_type = T;
    Line* line;
    explicit Memory(Line* of) : line(of) {}
    // asio converts the allocator to types of its own.
    template <class Other>
    Memory(const Memory<Other>& other) : line(other.line) {}
    T* allocate(size_t count) {
      // asio's record of the call has to fit into the line's memory; a larger one throws instead
      // of writing past the end.
      if (count * sizeof(T) > line->memory.size()) throw std::bad_alloc();
      return reinterpret_cast<T*>(line->memory.data());
    }
    // Nothing to give back: the next SendAll uses the same bytes.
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

  // A connected socket only hears its own server.
  void ConnectTo(const udp::endpoint& peer) {
    asio::error_code error;
    // The line may have been closed while its name was looked up.
    if (ended || peer.address().is_unspecified() || socket.connect(peer, error)) return;
    socket.non_blocking(true, error);
    WaitForDatagram();
  }

  // A match sends in nearly every frame, so the memory for it is kept. True: nobody is about to send it yet.
  bool Add(const Packet& packet) {
    std::lock_guard guard(lock);
    const bool first = waiting.empty();
    AddUdpFrame(packet, waiting);
    // Only the first packet after a swap asks for a SendAll; those added before it runs go out
    // with it. Three packets in a row may thus cost one posted call.
    return first && !waiting.empty();
  }
  void Write() {
    {
      std::lock_guard guard(lock);
      // Only the swap needs the lock, so Add does not wait for the sending.
      std::swap(waiting, leaving);
    }
    for (std::span<const uint8_t> rest = leaving; !rest.empty();) {
      const size_t length = UdpFrameLength(rest);
      asio::error_code lost;  // as any datagram may be
      // Without an open socket the datagrams are dropped, not kept for later.
      if (socket.is_open()) socket.send(asio::buffer(rest.data(), length), 0, lost);
      rest = rest.subspan(length);
    }
    // Keeps the capacity, and hands an empty buffer to the next swap; otherwise the old datagrams
    // would go out again.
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
    uint8_t bytes[8192];
    asio::error_code error;  // a dead port shows here, and may come to life
    size_t count = socket.receive(asio::buffer(bytes), 0, error);
    // A datagram that yields no packet is skipped, and the line goes on listening.
    if (auto packet = error ? std::nullopt : FromUdpFrame({bytes, count})) {
      if (packet->id == pingAnswer) TakeTime();
      mailbox.Put(std::move(*packet));
    }
    WaitForDatagram();
  }

  // Half of the smoothed way there and back.
  void TakeTime() {
    const double way = std::chrono::duration<double>(Clock::now().time_since_epoch() - Clock::duration(pinged)).count();
    constexpr double weight = 2. / 11;
    // The first measurement counts in full, later ones by 2/11. With an average of 0.040 s and a
    // new way of 0.062 s it becomes 0.044 s, which gives a latency of 22 ms.
    average = average < 0 ? way : average + weight * (way - average);
    latency = int(std::nearbyint(average * 1000) / 2);
  }

  udp::socket socket;
  std::mutex lock;
  std::vector<uint8_t> waiting, leaving;  // datagrams, one after the other; those that the other thread sends now
  // Aligned for any ordinary type, since allocate hands out its beginning whatever T is.
  alignas(std::max_align_t) std::array<std::byte, 256> memory;
  bool ended = false;
  double average = -1;  // seconds; below 0: not known yet
};

void UdpConnection::Connect(const std::string& address, uint16_t port) {
  Close();
  line = std::make_shared<Line>(thread.loop->io);
  thread.loop->Post([loop = thread.loop.get(), line = line, address, port] { loop->Begin(line, address, port); });
}

void UdpConnection::Close() {
  if (auto old = std::exchange(line, nullptr)) thread.loop->Post([old] { old->Close(); });
}

bool UdpConnection::Send(const Packet& packet) {
  constexpr size_t header = 8;
  // A payload of up to 1392 bytes passes.
  if (!line || header + packet.payload.size() > longestDatagram) return false;
  if (line->Add(packet)) thread.loop->Post(Line::SendAll{line});
  return true;
}

bool UdpConnection::SendPing(const Packet& packet) {
  // Noted before sending, so the answer cannot come ahead of its starting time.
  if (line) line->pinged = Clock::now().time_since_epoch().count();
  return Send(packet);
}

std::optional<Packet> UdpConnection::Receive() { return line ? line->mailbox.Take() : std::nullopt; }

int UdpConnection::Latency() const { return line ? line->latency.load() : 0; }
