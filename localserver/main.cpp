// saltyard_servers: the local servers as a program of their own.
#include <unistd.h>

#include <algorithm>
#include <charconv>
#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <thread>

#include "localserver/servers.h"

namespace {

using localserver::Options;

constexpr int portsTaken = 3;

const char* const usage = R"(saltyard_servers: everything a client needs to connect to, on this machine

  --address A           of the session server and the web services (127.0.0.1)
  --game-addresses A,B  one game server on each (127.0.0.2,127.0.0.3,127.0.0.4)
  --session-port N      (27930)
  --game-port N         (27931)
  --web-port N          (27932)
                        0: the system chooses
  --certificate FILE    where clients find the authority that they must trust (in the user's data folder)
  --content FOLDER      with the tables of what there is to own (content)
  --break WHAT:HOW      WHAT: session, game, manager, identity, or a request such as login or createroom
                        HOW: slow, full, refuse, cut, silent, rubbish; may be given several times
  --no-guests           nobody but clients: else a few players of the servers' own keep rooms and come to yours
  --until-idle SECONDS  ends when the last client has been gone that long
  --quiet               doesn't tell what happens

It prints the ready accounts and what a client must be told, then runs until it is interrupted. Exit code 3: the ports are taken,
most likely by another saltyard_servers.
)";

struct Arguments {
  Options options;
  std::filesystem::path certificate;
  std::vector<std::string> faults;
  double untilIdle = 0;
  bool quiet = false;
};

[[noreturn]] void Fail(const std::string& why) {
  std::cerr << "saltyard_servers: " << why << "\n";
  std::exit(2);
}

template <class Number>
Number ToNumber(const std::string& text) {
  Number number{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) Fail("not a number here: " + text);
  return number;
}

std::vector<std::string> Split(const std::string& text) {
  std::vector<std::string> parts(1);
  for (char letter : text) {
    if (letter == ',') parts.emplace_back();
    else parts.back() += letter;
  }
  return parts;
}

std::filesystem::path DataFolder() {
  if (const char* data = std::getenv("XDG_DATA_HOME")) return std::filesystem::path(data) / "saltyard";
  const char* home = std::getenv("HOME");
  return std::filesystem::path(home ? home : ".") / ".local/share/saltyard";
}

Arguments Parsed(int count, char** words) {
  Arguments arguments;
  arguments.certificate = DataFolder() / "servers.pem";
  Options& options = arguments.options;
  const std::map<std::string, std::function<void(const std::string&)>> known = {
      {"--address", [&](auto& value) { options.address = value; }},
      {"--game-addresses", [&](auto& value) { options.gameAddresses = Split(value); }},
      {"--session-port", [&](auto& value) { options.sessionPort = ToNumber<uint16_t>(value); }},
      {"--game-port", [&](auto& value) { options.gamePort = ToNumber<uint16_t>(value); }},
      {"--web-port", [&](auto& value) { options.webPort = ToNumber<uint16_t>(value); }},
      {"--content", [&](auto& value) { options.content = value; }},
      {"--certificate", [&](auto& value) { arguments.certificate = value; }},
      {"--break", [&](auto& value) { arguments.faults.push_back(value); }},
      {"--until-idle", [&](auto& value) { arguments.untilIdle = ToNumber<double>(value); }},
  };
  for (int i = 1; i < count; i++) {
    std::string word = words[i];
    if (word == "--help") {
      std::cout << usage;
      std::exit(0);
    } else if (word == "--no-guests") {
      options.guests = false;
    } else if (word == "--quiet") {
      arguments.quiet = true;
    } else if (auto option = known.find(word); option != known.end() && i + 1 < count) {
      option->second(words[++i]);
    } else {
      Fail("don't know what to do with " + word + "; see --help");
    }
  }
  return arguments;
}

void Write(const std::filesystem::path& file, const std::string& text) {
  std::error_code ignored;
  std::filesystem::create_directories(file.parent_path(), ignored);
  std::ofstream stream(file, std::ios::binary);
  if (!(stream << text) || !stream.flush()) Fail("cannot write " + file.string());
}

// Until somebody interrupts us, or the last client has been gone for long enough.
void Wait(localserver::Servers& servers, const sigset_t& endings, double untilIdle) {
  constexpr double untilFirstClient = 60;  // it may have to be built first
  const timespec second = {1, 0};
  double idle = std::min(0.0, untilIdle - untilFirstClient);
  for (uint64_t sent = 0; sigtimedwait(&endings, nullptr, &second) < 0;) {
    if (untilIdle <= 0) continue;
    auto now = servers.Look();
    idle = now.connections || now.sent != sent ? 0 : idle + 1;  // who came and went within the second counts too
    sent = now.sent;
    if (idle >= untilIdle) return;
  }
}

}  // namespace

int main(int count, char** words) {
  sigset_t endings;  // blocked before there is a second thread, so that only Wait sees them
  sigemptyset(&endings);
  for (int signal : {SIGINT, SIGTERM, SIGHUP}) sigaddset(&endings, signal);
  pthread_sigmask(SIG_BLOCK, &endings, nullptr);

  Arguments arguments = Parsed(count, words);
  if (!arguments.quiet) arguments.options.log = [](std::string_view line) { std::cerr << line << std::endl; };
  try {
    localserver::Servers servers(arguments.options);
    for (const std::string& rule : arguments.faults) {
      if (!servers.Break(rule)) Fail("no such fault: " + rule);
    }
    Write(arguments.certificate, servers.TrustedCertificate());
    for (auto& [name, value] : servers.ClientSettings()) std::cout << "--set " << name << "=" << value << "\n";
    for (const std::string& account : localserver::readyAccounts) std::cout << "account " << account << "\n";
    std::cout << "--set trusted_certificate=" << arguments.certificate.string() << std::endl;
    Wait(servers, endings, arguments.untilIdle);
  } catch (const localserver::PortTaken& taken) {
    std::cerr << "saltyard_servers: " << taken.what() << "\n";
    return portsTaken;
  }
}
