/*
 * Splits a TCP connection between two threads. TcpConnection is the game's side and posts its work
 * to the socket thread, where Socket connects, reads and writes without blocking. Packets return
 * through the mailbox, and state, problems and progress through atomic members that Check() polls.
 * Each Connect() makes a new Socket, and pending handlers keep the old one alive until they have
 * run.
 */
#include "game/common/network/tcp_connection.h"

#include <atomic>

#include "engine/core/log.h"
#include "game/common/network/socket_loop.h"
#include "messages/frames.h"

using asio::ip::tcp;
using Clock = std::chrono::steady_clock;

// One connection. Only the socket thread uses it, except for the mailbox and the atomic members.
struct TcpConnection::Socket : AnySocket, std::enable_shared_from_this<Socket> {
  enum class State { Connecting, Open, Ended };

  explicit Socket(asio::io_context& io) : socket(io) {}

  Mailbox mailbox;
  std::atomic<State> state = State::Connecting;
  std::atomic<Problem> problem = Problem::None;
  std::atomic<bool> closedByServer = false;
  // Covers bytes from Send() until the system accepts them, including frames whose post hasn't run
  // yet.
  std::atomic<size_t> unsent = 0;
  // Rises when the connection opens and whenever a write moves data, so that Check() can tell slow
  // from stuck.
  std::atomic<uint64_t> progress = 0;
  std::atomic<Clock::time_point> partAt{};  // of the last bytes, if they end in the middle of a message
  std::string ownAddress;                   // set before the state changes to Open

  void ConnectTo(const asio::ip::address& peer, uint16_t port) override {
    // Close() may have run while the host name was being looked up.
    if (state == State::Ended) return;
    if (peer.is_unspecified()) return End(Problem::NotConnected);  // would connect to this machine
    socket.async_connect({peer, port}, [self = shared_from_this()](auto error) {
      if (error) return self->End(Problem::NotConnected);
      self->socket.set_option(tcp::no_delay(true), error);
      self->socket.non_blocking(true, error);
      self->ownAddress = self->socket.local_endpoint(error).address().to_string();
      // Publishes ownAddress: the game reads that plain string only after it has seen Open.
      self->state = State::Open;
      self->CountProgress();
      self->WaitForBytes();
    });
  }

  void Write(const std::vector<uint8_t>& frame) {
    if (state != State::Open) return;
    outgoing.insert(outgoing.end(), frame.begin(), frame.end());
    // While a wait for writability is pending, its handler sends the new bytes too; another
    // Write() here could start a second wait.
    if (!writing) Write();
  }

  void Close() {
    if (state == State::Open) Write();  // last attempt; data that the socket doesn't accept now is lost
    End(Problem::None);
  }

  bool IsQuiet() override {
    // A pending connect or write is quiet only if the socket has no result to handle and nothing
    // has moved for this long.
    constexpr auto timeToAnswer = std::chrono::milliseconds(250);
    mailbox.Deliver();
    if (state == State::Ended) return true;
    // On a busy machine, this thread itself may be too late to notice the answer.
    if (state == State::Connecting || writing)
      return !CanWrite(socket.native_handle()) && Clock::now() - lastProgress > timeToAnswer;
    return !HasUnread(socket.native_handle());
  }

 private:
  void WaitForBytes() {
    socket.async_wait(tcp::socket::wait_read, [self = shared_from_this()](auto error) {
      if (!error) self->Read();
    });
  }

  void Read() {
    uint8_t bytes[16384];
    asio::error_code error;
    // Takes at most 16384 bytes. The next wait fires at once if more are left, so 40000 bytes need
    // at least three rounds.
    size_t count = socket.read_some(asio::buffer(bytes), error);
    if (error == asio::error::would_block) return WaitForBytes();
    if (error == asio::error::eof) return ClosedByServer();
    if (error) return End(Problem::Broken);
    frames.Feed({bytes, count});
    while (auto packet = frames.Next()) mailbox.Put(std::move(*packet));
    partAt = frames.HasPart() ? Clock::now() : Clock::time_point{};
    if (!frames.Broken()) return WaitForBytes();
    engine::Log::Line("The server sent invalid data.");
    // Ends like a normal close: Check() reports no problem, and packets decoded before the invalid
    // bytes can still be received.
    ClosedByServer();
  }

  void Write() {
    asio::error_code error;
    size_t written = 0;
    while (written < outgoing.size() && !error) written += socket.write_some(asio::buffer(outgoing) + written, error);
    // If the system accepts 600 of 1000 bytes, the other 400 move to the front, `unsent` falls by
    // 600, and `writing` stays true until the wait below has sent the rest.
    outgoing.erase(outgoing.begin(), outgoing.begin() + written);
    unsent -= written;
    if (written) CountProgress();
    if (error && error != asio::error::would_block) return End(Problem::NotSent);
    writing = !outgoing.empty();
    if (!writing) return;
    socket.async_wait(tcp::socket::wait_write, [self = shared_from_this()](auto failed) {
      if (!failed) self->Write();
    });
  }

  void ClosedByServer() {
    closedByServer = true;
    End(Problem::None);
  }

  void End(Problem why) {
    // The first reason counts. If the last Write() in Close() fails, the socket has already ended
    // with NotSent, and the None that follows changes nothing.
    if (state == State::Ended) return;
    problem = why;
    state = State::Ended;
    asio::error_code ignored;
    socket.shutdown(tcp::socket::shutdown_both, ignored);
    socket.close(ignored);
  }

  void CountProgress() {
    ++progress;
    lastProgress = Clock::now();
  }

  tcp::socket socket;
  TcpFrames frames;
  std::vector<uint8_t> outgoing;
  bool writing = false;
  Clock::time_point lastProgress = Clock::now();
};

void TcpConnection::Connect(const std::string& address, uint16_t port) {
  Close();
  socket = std::make_shared<Socket>(thread.loop->io);
  // Differs from the new socket's count of 0, so the first Check() sees progress and restarts the
  // timer instead of continuing that of the previous connection.
  progress = ~uint64_t(0);
  thread.loop->Connect(socket, address, port);
}

void TcpConnection::Close() {
  // Runs after the frames that earlier Send() calls have posted, so these are written first.
  if (auto old = std::exchange(socket, nullptr)) thread.loop->Post([old] { old->Close(); });
}

bool TcpConnection::Send(const Packet& packet) {
  if (!socket || socket->state != Socket::State::Open) return false;
  auto frame = ToTcpFrame(packet);
  // Counted before posting; otherwise the socket thread could subtract first and the unsigned
  // count would wrap to a huge value.
  socket->unsent += frame.size();
  thread.loop->Post([socket = socket, frame = std::move(frame)] { socket->Write(frame); });
  return true;
}

std::optional<Packet> TcpConnection::Receive() { return socket ? socket->mailbox.Take() : std::nullopt; }

size_t TcpConnection::Waiting() const { return socket ? socket->mailbox.Size() : 0; }

bool TcpConnection::IsConnecting() const { return socket && socket->state == Socket::State::Connecting; }

bool TcpConnection::IsReceiving() const {
  return socket && Clock::now() - socket->partAt.load() < std::chrono::seconds(1);
}

bool TcpConnection::IsConnected() const {
  if (!socket || socket->state == Socket::State::Connecting) return false;
  return socket->state == Socket::State::Open || socket->mailbox.Size() > 0;
}

bool TcpConnection::IsClosedByServer() const { return socket && socket->closedByServer && socket->mailbox.Size() == 0; }

std::string TcpConnection::OwnAddress() const {
  return socket && socket->state == Socket::State::Open ? socket->ownAddress : "";
}

TcpConnection::Problem TcpConnection::Check(double now) {
  if (!socket) return Problem::None;
  if (Problem problem = socket->problem.exchange(Problem::None); problem != Problem::None) return problem;
  const bool isWaiting =
      socket->state == Socket::State::Connecting || (socket->state == Socket::State::Open && socket->unsent > 0);
  const uint64_t before = std::exchange(progress, socket->progress);
  // The timeout runs from the last progress, not from the start. If waiting begins at 100 and data
  // moves at 104, the timer restarts there and expires at 114.
  if (!isWaiting || progress != before) waitingSince.reset();
  if (!isWaiting) return Problem::None;
  if (!waitingSince) waitingSince = now;
  if (now - *waitingSince < timeout) return Problem::None;
  // Must be determined before Close(), which drops the socket that IsConnecting() looks at.
  const Problem problem = IsConnecting() ? Problem::NotConnected : Problem::NotSent;
  Close();
  return problem;
}
