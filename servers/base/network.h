// The local servers' sockets and timers. All callbacks run on one thread; other threads reach it through Ask.
#pragma once
#include <chrono>
#include <cstdint>
#include <functional>
#include <future>
#include <map>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <thread>
#include <type_traits>
#include <utility>

namespace servers {

// An accepted connection. The network owns it, and with it everything that its two callbacks capture, until it closes.
class Stream {
 public:
  virtual ~Stream() = default;
  virtual void Send(std::string_view bytes) = 0;
  virtual void Close() = 0;              // after sending what is pending; nothing more is received
  virtual void Abort() = 0;              // at once; the peer sees a connection reset
  virtual uint32_t Address() const = 0;  // the peer's IPv4 address, as in Datagrams::Sender
  virtual bool IsLocal() const = 0;      // whether the peer is on this machine

  std::function<void(std::string_view)> onReceived;
  std::function<void()> onClosed;  // called once, whichever side closed it
  bool isKnown = false;            // has sent a valid message; others are dropped first when file handles run out
};

// A UDP port. Senders are identified by address and port.
class Datagrams {
 public:
  struct Sender {
    uint32_t address = 0;
    uint16_t port = 0;
    auto operator<=>(const Sender&) const = default;
  };
  virtual ~Datagrams() = default;
  virtual void Send(Sender to, std::span<const uint8_t> bytes) = 0;
  virtual uint16_t Port() const = 0;
};

struct PortTaken : std::runtime_error {
  using std::runtime_error::runtime_error;
};

class Network {
 public:
  enum class Time { Real, Manual };  // Manual: advances only through Advance

  explicit Network(Time time);
  ~Network();

  // Port 0 lets the system choose. Returns the port in use. Throws PortTaken.
  uint16_t Listen(const std::string& address, uint16_t port, std::function<void(Stream&)> accept);
  Datagrams& ListenForDatagrams(const std::string& address, uint16_t port,
                                std::function<void(Datagrams::Sender, std::span<const uint8_t>)> onReceived);
  // Called after every event, before anything sent during that event leaves: whatever clients are told has been stored.
  std::function<void(bool wasDatagram)> beforeSending;

  void OnFailure(std::function<void(const std::string& what)> report);  // reports exceptions that callbacks throw
  void Start();
  void Stop();  // closes everything; no callback runs afterwards

  // Only on the servers' thread.
  double Now() const;  // seconds since the start
  bool IsTimeManual() const { return time == Time::Manual; }
  void After(double seconds, std::function<void()> call);
  void Every(double seconds, std::function<void()> call);    // continues even if a call throws
  void RunGuarded(const std::function<void()>& call) const;  // catches and reports exceptions
  // Runs slow work on a background thread and passes its result to `then` on the servers' thread.
  template <class Work, class Then>
  void RunInBackground(Work work, Then then) {
    PostToBackground([this, work = std::move(work), then = std::move(then)]() mutable {
      Run([this, found = work(), then = std::move(then)]() mutable { RunGuarded([&] { then(std::move(found)); }); });
    });
  }
  struct Traffic {
    bool idle = false;                // nothing to read and nothing to send
    uint64_t received = 0, sent = 0;  // TCP bytes since the start
    size_t connections = 0;           // currently open
  };
  Traffic GetTraffic() const;

  // For other threads, while the servers run. Blocks until the servers' thread has run `question`.
  template <class Question>
  auto Ask(Question question) -> std::invoke_result_t<Question> {
    std::packaged_task<std::invoke_result_t<Question>()> task(std::move(question));
    auto answer = task.get_future();
    Run([&task] { task(); });
    return answer.get();
  }
  bool Advance(double seconds);  // false = nothing was sent or received since the last call

 private:
  struct Sockets;
  void Run(std::function<void()> call);
  void PostToBackground(std::function<void()> work);
  void RunLoop();
  bool RunDueTimers();  // false = nothing was due

  std::unique_ptr<Sockets> sockets;
  std::multimap<double, std::function<void()>> timers;
  Time time;
  double manualTime = 0;
  std::chrono::steady_clock::time_point startTime = std::chrono::steady_clock::now();
  std::thread thread;
};

}  // namespace servers
