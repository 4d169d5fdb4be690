#include "far_games.h"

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
#include "online_game.h"

using namespace engine;

namespace {

// Messages between the processes: a command, a frame that passes, or the reply.
enum class Saying : char { Gone, Question, Frame, Answer };
struct Word {
  Saying kind = Saying::Gone;
  std::string text;
};
void Say(int line, const Word& word) {
  const size_t size = word.text.size();
  std::string all(1, char(word.kind));
  all.append(reinterpret_cast<const char*>(&size), sizeof size) += word.text;
  for (size_t at = 0; at < all.size();) {
    const ssize_t sent = ::send(line, all.data() + at, all.size() - at, MSG_NOSIGNAL);
    if (sent <= 0) return;
    at += size_t(sent);
  }
}
Word Hear(int line) {
  const auto take = [line](void* to, size_t size) {
    return size == 0 || ::recv(line, to, size, MSG_WAITALL) == ssize_t(size);
  };
  Word word;
  size_t size = 0;
  if (!take(&word.kind, 1) || !take(&size, sizeof size)) return {};
  word.text.resize(size);
  return take(word.text.data(), size) ? word : Word{};
}

// The client's side.
class FarGame {
 public:
  FarGame(int line, const FarGames::Client& client) : line(line), client(client) {}

  [[noreturn]] void Live() {
    const std::string certificate = Hear(line).text;
    Begin begin;
    std::istringstream settings(Hear(line).text);
    for (std::string one; std::getline(settings, one);) begin.set.push_back(one);
    Clock::UseSteps();
    Clock::Drive([this](double) { return Next(); });
    Clock::WaitFor("pages", [] { return Web::Open() > 0; });
    ShowTitle(begin, certificate);
    for (Word word = Hear(line); word.kind != Saying::Gone; word = Hear(line)) {
      leads = word.kind == Saying::Question;
      std::string answer = leads ? Answer(word.text) : "";
      if (!leads) App::Frame();
      Rest();
      Say(line, {Saying::Answer, answer});
    }
    std::filesystem::remove_all(DataFolder());
    _exit(0);
  }

 private:
  // While this client runs a command, the others advance with it.
  bool Next() {
    if (rests) return false;
    if (leads) {
      Rest();
      Say(line, {Saying::Frame});
      if (Hear(line).kind == Saying::Gone) _exit(1);
    }
    client.live();
    return true;
  }
  void Rest() {  // until everything it has sent is out
    rests = true;
    Clock::Next();
    rests = false;
  }
  std::string Answer(const std::string& question) const {
    if (question == "faults") return Faults::All().empty() ? "" : Faults::All().front();
    const std::string own = client.answer(question);
    return own.empty() ? Console::Run(question) : own;
  }

  int line;
  const FarGames::Client& client;
  bool leads = false, rests = false;
};

}  // namespace

FarGames::FarGames(size_t count, const Client& client) {
  for (size_t i = 0; i < count; ++i) {
    int ends[2];
    if (::socketpair(AF_UNIX, SOCK_STREAM, 0, ends) != 0) throw std::runtime_error("no line to another process");
    const int process = fork();
    if (process == 0) {
      ::close(ends[0]);
      for (const Game& other : games) ::close(other.line);
      FarGame(ends[1], client).Live();
    }
    ::close(ends[1]);
    games.push_back({process, ends[0]});
  }
  servers = std::make_unique<servers::Servers>(servers::Options::ForTests(CONTENT_FOLDER));
  std::string settings;
  for (auto& [name, value] : servers->ClientSettings()) settings += name + "=" + value + "\n";
  for (const Game& game : games)
    for (const std::string& text : {servers->TrustedCertificate(), settings}) Say(game.line, {Saying::Question, text});
}
FarGames::~FarGames() {
  for (size_t i = 0; i < games.size(); ++i) EXPECT_EQ(Ask(i, "faults"), "") << "game " << i;
  for (const Game& game : games) ::close(game.line);
  for (const Game& game : games) ::waitpid(game.process, nullptr, 0);
}

void FarGames::WaitForServers() {
  while (!servers->Look().idle) ::usleep(10);
}
// Clients advance one after the other, so that a match is reproducible.
void FarGames::PassFrame(size_t leader) {
  WaitForServers();
  servers->Advance(Clock::step);
  WaitForServers();
  for (size_t i = 0; i < games.size(); ++i) {
    if (i == leader) continue;
    Say(games[i].line, {Saying::Frame});
    Hear(games[i].line);
    WaitForServers();
  }
}
void FarGames::Pass(int frames) {
  for (int i = 0; i < frames; ++i) PassFrame(games.size());
}
std::string FarGames::Ask(size_t game, const std::string& line) {
  Say(games[game].line, {Saying::Question, line});
  for (;;) {
    const Word word = Hear(games[game].line);
    if (word.kind == Saying::Gone) return "it has died";
    if (word.kind == Saying::Answer) return word.text;
    PassFrame(game);
    Say(games[game].line, {Saying::Frame});
  }
}
void FarGames::Do(size_t game, const std::string& commands) {
  std::istringstream lines(commands);
  for (std::string line; std::getline(lines, line);)
    if (const std::string answer = Ask(game, line); answer != "ok")
      ADD_FAILURE() << "game " << game << ": " << line << ": " << answer;
}
