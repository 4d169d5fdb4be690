#include "multi_client_game.h"

#include <gtest/gtest.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <sstream>

#include "engine/app/app.h"
#include "engine/app/clock.h"
#include "engine/app/console.h"
#include "engine/core/faults.h"
#include "engine/web/web.h"
#include "servers/base/random.h"

using namespace engine;

namespace {

// Messages between the processes: a command, a frame that passes, or the reply.
enum class MessageKind : char { Closed, Command, Frame, Answer };
struct Message {
  MessageKind kind = MessageKind::Closed;
  std::string text;
};
void Send(int line, const Message& message) {
  const size_t size = message.text.size();
  std::string all(1, char(message.kind));
  all.append(reinterpret_cast<const char*>(&size), sizeof size) += message.text;
  for (size_t at = 0; at < all.size();) {
    const ssize_t sent = ::send(line, all.data() + at, all.size() - at, MSG_NOSIGNAL);
    if (sent <= 0) return;
    at += size_t(sent);
  }
}
Message Receive(int line) {
  const auto take = [line](void* to, size_t size) {
    return size == 0 || ::recv(line, to, size, MSG_WAITALL) == ssize_t(size);
  };
  Message message;
  size_t size = 0;
  if (!take(&message.kind, 1) || !take(&size, sizeof size)) return {};
  message.text.resize(size);
  return take(message.text.data(), size) ? message : Message{};
}

// The client's side.
class ClientProcess {
 public:
  ClientProcess(int line, const MultiClientGame::Client& client) : line(line), client(client) {}

  // Returns true if the player has quit.
  bool Run(const StartOptions& begin, const std::string& certificate, bool isRestart) {
    Clock::UseSteps(begin.frameLength);
    Clock::OnStep([this](double seconds) { return Next(seconds); });
    Clock::WaitFor("pages", [] { return Web::PendingCount() > 0; });
    ShowTitle(begin, certificate);
    if (isRestart) Send(line, {MessageKind::Answer, "ok"});  // to the command that has ended the previous game
    for (Message message = Receive(line); message.kind != MessageKind::Closed; message = Receive(line)) {
      isLeading = message.kind == MessageKind::Command;
      std::string answer = isLeading ? Answer(message.text) : "";
      if (Application::IsQuitting()) {
        App::End();
        return true;
      }
      if (!isLeading) FollowClock();
      Settle();
      Send(line, {MessageKind::Answer, answer});
    }
    return false;
  }

 private:
  // While this client runs a command, the others advance with it.
  bool Next(double seconds) {
    if (isSettling) return false;
    for (ahead += seconds; isLeading && ahead > Clock::step / 2; ahead -= Clock::step) {
      Settle();
      Send(line, {MessageKind::Frame});
      if (Receive(line).kind == MessageKind::Closed) _exit(1);
    }
    client.update();
    return true;
  }
  void FollowClock() {
    ahead -= Clock::step;
    while (ahead < -Clock::step / 2) App::Frame();  // none during a long frame
  }
  void Settle() {  // until everything it has sent is out
    isSettling = true;
    Clock::Next();
    isSettling = false;
  }
  std::string Answer(const std::string& command) const {
    if (command == "faults") return Faults::All().empty() ? "" : Faults::All().front();
    const std::string own = client.answer(command);
    return own.empty() ? Console::Run(command) : own;
  }

  int line;
  const MultiClientGame::Client& client;
  bool isLeading = false, isSettling = false;
  double ahead = 0;  // of the shared clock, in seconds; frames may be longer or shorter than its steps
};

// Starts the client, and starts it again whenever the player has quit, each time in a new process.
[[noreturn]] void RunClient(int line, const MultiClientGame::Client& client) {
  constexpr int hasQuit = 100;
  const std::string certificate = Receive(line).text;
  StartOptions begin = client.begin;
  std::istringstream settings(Receive(line).text);
  for (std::string one; std::getline(settings, one);) begin.set.push_back(one);
  for (bool isRestart = false;; isRestart = true) {
    const int process = fork();
    if (process == 0) {
      const bool quits = ClientProcess(line, client).Run(begin, certificate, isRestart);
      std::filesystem::remove_all(DataFolder());
      _exit(quits ? hasQuit : 0);
    }
    int status = 0;
    ::waitpid(process, &status, 0);
    if (!WIFEXITED(status) || WEXITSTATUS(status) != hasQuit) _exit(0);
  }
}

}  // namespace

MultiClientGame::MultiClientGame(size_t count, const Client& client, const servers::Options& options) {
  RandomEngine().seed();
  for (size_t i = 0; i < count; ++i) {
    int ends[2];
    if (::socketpair(AF_UNIX, SOCK_STREAM, 0, ends) != 0) throw std::runtime_error("cannot create a socket pair");
    const int process = fork();
    if (process == 0) {
      ::close(ends[0]);
      for (const Game& other : games) ::close(other.line);
      Random::Seed(i);
      RunClient(ends[1], client);
    }
    ::close(ends[1]);
    games.push_back({process, ends[0]});
  }
  servers = std::make_unique<servers::Servers>(options);
  std::string settings;
  for (auto& [name, value] : servers->ClientSettings()) settings += name + "=" + value + "\n";
  for (const Game& game : games)
    for (const std::string& text : {servers->TrustedCertificate(), settings})
      Send(game.line, {MessageKind::Command, text});
}
MultiClientGame::~MultiClientGame() {
  for (size_t i = 0; i < games.size(); ++i) EXPECT_EQ(Ask(i, "faults"), "") << "game " << i;
  for (const Game& game : games) ::close(game.line);
  for (const Game& game : games) ::waitpid(game.process, nullptr, 0);
}

void MultiClientGame::WaitForServers() {
  while (!servers->GetActivity().idle) ::usleep(10);
}
// Clients advance one after the other, so that a match is reproducible.
void MultiClientGame::PassFrame(size_t leader) {
  WaitForServers();
  servers->Advance(Clock::step);
  WaitForServers();
  for (size_t i = 0; i < games.size(); ++i) {
    if (i == leader) continue;
    Send(games[i].line, {MessageKind::Frame});
    Receive(games[i].line);
    WaitForServers();
  }
}
void MultiClientGame::Pass(int frames) {
  for (int i = 0; i < frames; ++i) PassFrame(games.size());
}
std::string MultiClientGame::Ask(size_t game, const std::string& line) {
  Send(games[game].line, {MessageKind::Command, line});
  for (;;) {
    const Message message = Receive(games[game].line);
    if (message.kind == MessageKind::Closed) return "the client has ended";
    if (message.kind == MessageKind::Answer) return message.text;
    PassFrame(game);
    Send(games[game].line, {MessageKind::Frame});
  }
}
void MultiClientGame::Do(size_t game, const std::string& commands) {
  std::istringstream lines(commands);
  for (std::string line; std::getline(lines, line);)
    if (const std::string answer = Ask(game, line); answer != "ok")
      ADD_FAILURE() << "game " << game << ": " << line << ": " << answer;
}
