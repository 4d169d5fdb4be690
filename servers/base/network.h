// Sockets and time of the local servers. One thread does everything; who is outside asks it with Ask.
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

// One connection that somebody made to us. The network keeps it until it closes, and with it whatever its two callbacks
// hold.
class Stream {
 public:
  virtual ~Stream() = default;
  virtual void Send(std::string_view bytes) = 0;
  virtual void Close() = 0;              // once all that was sent is out; nothing more arrives
  virtual void Abort() = 0;              // at once; the other side sees a broken connection
  virtual uint32_t Address() const = 0;  // of the other side, as a Datagrams::Sender has it

  std::function<void(std::string_view)> onReceived;
  std::function<void()> onClosed;  // called once, whoever closed it
  bool isKnown = false;            // has said something sensible: others give way when there is no place
};

// A port for datagrams. Who sends one is known by his address.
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
  enum class Time { Real, Handed };  // handed: it passes only through Advance

  explicit Network(Time time);
  ~Network();

  // Port 0 lets the system choose; the answer is the port in use. Throws PortTaken.
  uint16_t Listen(const std::string& address, uint16_t port, std::function<void(Stream&)> accept);
  Datagrams& ListenForDatagrams(const std::string& address, uint16_t port,
                                std::function<void(Datagrams::Sender, std::span<const uint8_t>)> heard);
  // Called after whatever happened here, and before what was sent meanwhile leaves: who is told something may rely on
  // it.
  std::function<void(bool wasDatagram)> beforeSending;

  void OnFailure(std::function<void(const std::string& what)> tell);  // of what was to end alone
  void Start();
  void Stop();  // closes everything; nothing is called afterwards

  // For the servers themselves, on their thread.
  double Now() const;  // seconds since the beginning
  bool IsTimeHanded() const { return time == Time::Handed; }
  void After(double seconds, std::function<void()> call);
  void Every(double seconds, std::function<void()> call);  // the next turn comes even if one fails
  void Alone(const std::function<void()>& call) const;     // what fails in it ends it, and nothing else
  // Slow work is done aside, and what it found comes back here.
  template <class Work, class Then>
  void Aside(Work work, Then then) {
    RunAside([this, work = std::move(work), then = std::move(then)]() mutable {
      Run([found = work(), then = std::move(then)]() mutable { then(std::move(found)); });
    });
  }
  struct Traffic {
    bool idle = false;                // nothing waits to be read, and nothing waits to be sent
    uint64_t received = 0, sent = 0;  // bytes of all connections since the start
    size_t connections = 0;           // open now
  };
  Traffic Look() const;

  // For everybody else, while it runs.
  template <class Question>
  auto Ask(Question question) -> std::invoke_result_t<Question> {
    std::packaged_task<std::invoke_result_t<Question>()> task(std::move(question));
    auto answer = task.get_future();
    Run([&task] { task(); });
    return answer.get();
  }
  bool Advance(double seconds);  // false: nothing was sent or received since the last time

 private:
  struct Sockets;
  void Run(std::function<void()> call);
  void RunAside(std::function<void()> work);
  void Work();
  bool CallWhatIsDue();  // false: nothing was

  std::unique_ptr<Sockets> sockets;
  std::multimap<double, std::function<void()>> later;
  Time time;
  double handed = 0;
  std::chrono::steady_clock::time_point began = std::chrono::steady_clock::now();
  std::thread thread;
};

}  // namespace servers
