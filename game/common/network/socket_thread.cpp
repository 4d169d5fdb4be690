/*
 * Runs the loop that all sockets share. Connect() passes a numeric address straight to the socket
 * on the loop's thread; other names go through a lookup thread, whose result is posted back to the
 * loop.
 */
#include "game/common/network/socket_thread.h"

#include <poll.h>

#include <future>

#include "engine/core/text.h"
#include "game/common/network/socket_loop.h"

static bool IsReady(int socket, short event) {
  // The zero timeout makes poll return at once. Errors and hang-ups count as ready too, since poll
  // reports them unasked.
  pollfd watched{socket, event, 0};
  return ::poll(&watched, 1, 0) > 0;
}
bool AnySocket::HasUnread(int socket) { return IsReady(socket, POLLIN); }
bool AnySocket::CanWrite(int socket) { return IsReady(socket, POLLOUT); }

void SocketThread::Loop::Connect(std::shared_ptr<AnySocket> socket, std::string name, uint16_t port) {
  Post([this, socket, name = std::string(engine::Trim(name)), port] {
    std::erase_if(sockets, [](auto& one) { return one.expired(); });
    sockets.push_back(socket);
    asio::error_code error;
    const auto known = asio::ip::make_address(name, error);
    // An empty name skips the lookup and passes on the unspecified address, which means an unknown
    // host.
    if (!error || name.empty()) return socket->ConnectTo(known, port);
    LookUp(name, [to = std::weak_ptr(socket), port](const asio::ip::address& found) {
      if (auto socket = to.lock()) socket->ConnectTo(found, port);
    });
  });
}
// The system can take long to find out that a host is unknown. Therefore the lookup has a detached thread, so that
// neither other connections nor the exit wait for it.
void SocketThread::Loop::LookUp(std::string name, std::function<void(const asio::ip::address&)> then) {
  std::thread([name = std::move(name), then = std::move(then), loop = weak_from_this()] {
    asio::io_context own;
    asio::error_code unknown;
    const auto found = asio::ip::udp::resolver(own).resolve(asio::ip::udp::v4(), name, "", unknown);
    const auto peer = found.empty() ? asio::ip::address() : found.begin()->endpoint().address();
    if (auto still = loop.lock()) still->Post([=] { then(peer); });
  }).detach();
}

SocketThread::SocketThread() : loop(std::make_shared<Loop>()) {}
SocketThread::~SocketThread() {
  // Without this, run() would not return and join() would hang. Posted calls still finish first,
  // including the Close() of connections.
  loop->work.reset();
  loop->thread.join();
}

bool SocketThread::WasUsed() { return loop->used.exchange(false); }
bool SocketThread::IsQuiet() {
  std::promise<bool> quiet;
  // Posted directly, as Loop::Post would mark the thread as used. The caller blocks for the
  // result, so this must not be called on the loop's own thread.
  asio::post(loop->io, [&] {
    bool all = true;
    // A busy socket keeps later ones from being asked, so only a true result means that all live
    // sockets have released their packets.
    for (auto& socket : loop->sockets)
      if (auto one = socket.lock()) all = all && one->IsQuiet();
    quiet.set_value(all);
  });
  return quiet.get_future().get();
}
