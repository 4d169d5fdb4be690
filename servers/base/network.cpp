#include "servers/base/network.h"

#include <fcntl.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <unistd.h>

#include <algorithm>
#include <asio.hpp>
#include <vector>

namespace servers {

using asio::ip::tcp;
using asio::ip::udp;

namespace {
// Bytes. A client that doesn't read what it is sent gets no more answers, and in the end it is dropped.
constexpr size_t maxUnsentBeforeAnswering = 256 << 10, maxUnsent = 64 << 20;
}  // namespace

struct Network::Sockets {
  struct Connection;
  struct DatagramPort;
  struct Listener {
    tcp::acceptor acceptor;
    std::function<void(Stream&)> accept;
  };

  asio::io_context io{1};
  asio::executor_work_guard<asio::io_context::executor_type> work = asio::make_work_guard(io);
  std::vector<std::unique_ptr<Listener>> listeners;
  std::vector<std::shared_ptr<Connection>> connections;
  std::vector<std::unique_ptr<DatagramPort>> datagramPorts;
  uint64_t received = 0, sent = 0;
  std::function<void(const std::string&)> onFailure;
  bool stopping = false;
  bool wasDatagram = false;                         // the last event was a datagram and nothing else
  int activity = 0;                                 // activity since the last Advance or GetTraffic
  std::vector<std::shared_ptr<Connection>> unsent;  // connections with data to write
  std::vector<std::function<void()>> unsentDatagrams;
  int spareFile = ::open("/dev/null", O_RDONLY | O_CLOEXEC);  // a spare file handle for RejectConnection

  ~Sockets() { ::close(spareFile); }

  // An exception from a timer, a client or a datagram ends only that callback, not the servers.
  void RunGuarded(const auto& call) const {
    try {
      call();
    } catch (const std::exception& error) {
      if (onFailure) onFailure(error.what());
    }
  }
  void WaitForConnection(Listener& listener);
  bool DropSilentConnection();
  void RejectConnection(Listener& listener);
  bool Idle();
  void SendAll();
  asio::thread_pool background{1};
};

// Sockets are watched but never read ahead: unhandled data stays in the socket, where Idle sees it.
struct Network::Sockets::Connection : Stream, std::enable_shared_from_this<Connection> {
  Connection(Sockets& owner, tcp::socket accepted) : owner(owner), socket(std::move(accepted)) {
    socket.non_blocking(true);
    socket.set_option(tcp::no_delay(true));
    EnableKeepAlive();
    asio::error_code gone;
    const auto from = socket.remote_endpoint(gone).address();
    if (from.is_v4()) address = from.to_v4().to_uint();
    isLocal = from.is_loopback() || from == socket.local_endpoint(gone).address();
  }
  uint32_t Address() const override { return address; }
  bool IsLocal() const override { return isLocal; }

  // Detects phones that lost their network without closing the connection; they would stay in their room forever.
  void EnableKeepAlive() {
    constexpr int idleSeconds = 30, interval = 15, timeoutMilliseconds = 90000;
    const auto set = [this](int option, int value) {
      ::setsockopt(socket.native_handle(), IPPROTO_TCP, option, &value, sizeof value);
    };
    socket.set_option(asio::socket_base::keep_alive(true));
    set(TCP_KEEPIDLE, idleSeconds);
    set(TCP_KEEPINTVL, interval);
    set(TCP_USER_TIMEOUT, timeoutMilliseconds);
  }

  void WaitForBytes() {
    isWaitingForWrite = unsent.size() > maxUnsentBeforeAnswering;
    if (isWaitingForWrite) return;
    socket.async_wait(tcp::socket::wait_read, [self = shared_from_this()](asio::error_code error) {
      if (!error) self->Receive();
    });
  }

  void Receive() {
    if (closing) return;
    char bytes[512];  // limited, so that other connections get their turn
    asio::error_code error;
    const size_t count = socket.read_some(asio::buffer(bytes), error);
    if (error == asio::error::would_block) return WaitForBytes();
    if (error) return End();
    owner.received += count;
    if (onReceived) owner.RunGuarded([&] { onReceived({bytes, count}); });
    if (!closing) WaitForBytes();
  }

  void Send(std::string_view bytes) override {
    if (closing) return;
    ++owner.activity;
    if (unsent.empty()) owner.unsent.push_back(shared_from_this());
    unsent += bytes;
    if (unsent.size() > maxUnsent) Abort();
  }

  void Write() {
    if (ended) return;
    asio::error_code error;
    while (!unsent.empty() && !error) {
      const size_t count = socket.write_some(asio::buffer(unsent), error);
      owner.sent += count;
      unsent.erase(0, count);
    }
    if (error && error != asio::error::would_block) return End();
    writing = !unsent.empty();
    if (writing) {
      socket.async_wait(tcp::socket::wait_write, [self = shared_from_this()](asio::error_code failed) {
        if (!failed) self->Write();
      });
    } else if (closing) {
      End();
    } else if (isWaitingForWrite) {
      WaitForBytes();
    }
  }

  void Close() override {
    if (closing) return;
    closing = true;
    if (unsent.empty()) End();
  }

  void Abort() override {
    asio::error_code ignored;
    socket.set_option(asio::socket_base::linger(true, 0), ignored);
    End();
  }

  void End() {
    closing = true;
    if (ended) return;
    ended = true;
    ++owner.activity;
    asio::error_code ignored;
    socket.close(ignored);
    // Posted, because this may run inside one of the two callbacks.
    asio::post(owner.io, [self = shared_from_this()] {
      if (self->onClosed) self->owner.RunGuarded(self->onClosed);
      self->onReceived = nullptr;
      self->onClosed = nullptr;
      std::erase(self->owner.connections, self);
    });
  }

  Sockets& owner;
  tcp::socket socket;
  uint32_t address = 0;
  bool isLocal = false;
  std::string unsent;
  bool writing = false, closing = false, ended = false;
  bool isWaitingForWrite = false;  // before it reads on
};

struct Network::Sockets::DatagramPort : Datagrams {
  DatagramPort(Sockets& owner, const udp::endpoint& endpoint) : owner(owner), socket(owner.io, endpoint) {
    socket.non_blocking(true);
  }

  void WaitForDatagram() {
    socket.async_wait(udp::socket::wait_read, [this](asio::error_code error) {
      if (error) return;
      Receive();
      WaitForDatagram();
    });
  }
  void Receive() {
    uint8_t bytes[2048];
    udp::endpoint from;
    asio::error_code error;
    const size_t size = socket.receive_from(asio::buffer(bytes), from, 0, error);
    owner.wasDatagram = true;
    if (!error) owner.RunGuarded([&] { onReceived({from.address().to_v4().to_uint(), from.port()}, {bytes, size}); });
  }
  void Send(Sender to, std::span<const uint8_t> bytes) override {
    ++owner.activity;
    owner.unsentDatagrams.push_back([this, to, datagram = std::vector(bytes.begin(), bytes.end())] {
      asio::error_code ignored;  // datagrams may be lost
      socket.send_to(asio::buffer(datagram), {asio::ip::address_v4(to.address), to.port}, 0, ignored);
    });
  }
  uint16_t Port() const override { return socket.local_endpoint().port(); }

  Sockets& owner;
  udp::socket socket;
  std::function<void(Sender, std::span<const uint8_t>)> onReceived;
};

void Network::Sockets::WaitForConnection(Listener& listener) {
  listener.acceptor.async_wait(tcp::acceptor::wait_read, [this, &listener](asio::error_code error) {
    if (error) return;
    tcp::socket socket(io);
    listener.acceptor.accept(socket, error);
    if (!error) {
      const auto connection = connections.emplace_back(std::make_shared<Connection>(*this, std::move(socket)));
      RunGuarded([&] { listener.accept(*connection); });
      if (!connection->closing) connection->WaitForBytes();
    } else if (error == asio::error::no_descriptors && !DropSilentConnection()) {
      RejectConnection(listener);
    }
    WaitForConnection(listener);
  });
}

// Drops the oldest connection that has never sent a valid message, so that silent ones can't lock everybody out.
bool Network::Sockets::DropSilentConnection() {
  const auto silent = std::find_if(connections.begin(), connections.end(),
                                   [](const auto& one) { return !one->isKnown && !one->ended; });
  if (silent == connections.end()) return false;
  (*silent)->Abort();
  return true;
}

// A connection that isn't accepted would wake the acceptor again and again. So this frees a file handle, accepts the
// connection and closes it.
void Network::Sockets::RejectConnection(Listener& listener) {
  ::close(spareFile);
  asio::error_code ignored;
  listener.acceptor.accept(io, ignored);  // closed at once
  spareFile = ::open("/dev/null", O_RDONLY | O_CLOEXEC);
}

void Network::Sockets::SendAll() {
  for (const auto& connection : std::exchange(unsent, {}))
    if (!connection->writing) connection->Write();
  for (const auto& send : std::exchange(unsentDatagrams, {})) send();
}

bool Network::Sockets::Idle() {
  std::vector<pollfd> watched;
  for (auto& listener : listeners) watched.push_back({listener->acceptor.native_handle(), POLLIN, 0});
  for (auto& port : datagramPorts) watched.push_back({port->socket.native_handle(), POLLIN, 0});
  for (auto& connection : connections) {
    if (connection->writing || connection->ended) return false;
    if (!connection->closing) watched.push_back({connection->socket.native_handle(), POLLIN, 0});
  }
  return ::poll(watched.data(), watched.size(), 0) == 0;
}

Network::Network(Time time) : sockets(std::make_unique<Sockets>()), time(time) {}

Network::~Network() { Stop(); }

// Throws PortTaken only if the port is in use: with other errors, another port wouldn't help.
[[noreturn]] static void Refuse(const std::string& address, uint16_t port, const asio::error_code& why) {
  if (why == asio::error::address_in_use) throw PortTaken(address + ":" + std::to_string(port) + " is already in use");
  throw std::runtime_error("can't listen at " + address + ":" + std::to_string(port) + ": " + why.message());
}

uint16_t Network::Listen(const std::string& address, uint16_t port, std::function<void(Stream&)> accept) {
  asio::error_code error;
  const tcp::endpoint endpoint(asio::ip::make_address(address, error), port);
  if (error) Refuse(address, port, error);
  auto listener = std::make_unique<Sockets::Listener>(Sockets::Listener{tcp::acceptor(sockets->io), std::move(accept)});
  listener->acceptor.open(endpoint.protocol());
  listener->acceptor.set_option(tcp::acceptor::reuse_address(true));
  listener->acceptor.bind(endpoint, error);
  if (!error) listener->acceptor.listen(asio::socket_base::max_listen_connections, error);
  if (error) Refuse(address, port, error);
  listener->acceptor.non_blocking(true);
  uint16_t used = listener->acceptor.local_endpoint().port();
  sockets->WaitForConnection(*sockets->listeners.emplace_back(std::move(listener)));
  return used;
}

Datagrams& Network::ListenForDatagrams(const std::string& address, uint16_t port,
                                       std::function<void(Datagrams::Sender, std::span<const uint8_t>)> onReceived) {
  try {
    auto opened =
        std::make_unique<Sockets::DatagramPort>(*sockets, udp::endpoint(asio::ip::make_address(address), port));
    opened->onReceived = std::move(onReceived);
    opened->WaitForDatagram();
    return *sockets->datagramPorts.emplace_back(std::move(opened));
  } catch (const std::system_error& error) {
    Refuse(address, port, error.code());
  }
}

void Network::OnFailure(std::function<void(const std::string& what)> report) { sockets->onFailure = std::move(report); }

void Network::RunGuarded(const std::function<void()>& call) const { sockets->RunGuarded(call); }

void Network::Start() {
  thread = std::thread([this] { RunLoop(); });
}

void Network::Stop() {
  if (!thread.joinable()) return;
  sockets->background.join();
  Run([this] { sockets->stopping = true; });
  thread.join();
  timers.clear();
  sockets->listeners.clear();
  for (auto& connection : sockets->connections) {
    connection->onReceived = nullptr;
    connection->onClosed = nullptr;
  }
  sockets->connections.clear();
  sockets->datagramPorts.clear();
}

void Network::RunLoop() {
  while (!sockets->stopping) {
    sockets->wasDatagram = false;
    ++sockets->activity;
    if (time == Time::Real && !timers.empty()) {
      const double wait = std::clamp(timers.begin()->first - Now(), 0.0, 3600.0);
      sockets->io.run_one_for(
          std::chrono::duration_cast<std::chrono::nanoseconds>(std::chrono::duration<double>(wait)));
    } else {
      sockets->io.run_one();
    }
    if (time == Time::Real && RunDueTimers()) sockets->wasDatagram = false;
    if (beforeSending) beforeSending(sockets->wasDatagram);
    sockets->SendAll();
  }
}

double Network::Now() const {
  if (time == Time::Manual) return manualTime;
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - startTime).count();
}

void Network::After(double seconds, std::function<void()> call) { timers.emplace(Now() + seconds, std::move(call)); }

void Network::Every(double seconds, std::function<void()> call) {
  After(seconds, [this, seconds, call] {
    RunGuarded(call);
    Every(seconds, call);  // counted from the end of the call, so that slow calls don't starve the rest
  });
}

bool Network::RunDueTimers() {
  bool any = false;
  while (!timers.empty() && timers.begin()->first <= Now()) {
    const auto call = std::move(timers.begin()->second);
    timers.erase(timers.begin());
    RunGuarded(call);
    any = true;
  }
  return any;
}

void Network::Run(std::function<void()> call) { asio::post(sockets->io, std::move(call)); }

void Network::PostToBackground(std::function<void()> work) {
  ++sockets->activity;
  asio::post(sockets->background, std::move(work));
}

bool Network::Advance(double seconds) {
  return Ask([&] {
    // In steps, so that each timer sees the time at which it was due.
    for (double end = manualTime + seconds; manualTime < end;) {
      manualTime = timers.empty() ? end : std::clamp(timers.begin()->first, manualTime, end);
      RunDueTimers();
    }
    return std::exchange(sockets->activity, 0) > 1;  // this call counts as one
  });
}

Network::Traffic Network::GetTraffic() const {
  sockets->activity = 0;
  return {sockets->Idle(), sockets->received, sockets->sent, sockets->connections.size()};
}

}  // namespace servers
