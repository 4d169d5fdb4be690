// saltyard_servers: runs the local servers as a program.
#include <sys/resource.h>
#include <unistd.h>

#include <algorithm>
#include <charconv>
#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <map>
#include <optional>
#include <set>
#include <thread>

#include "servers/app/notice_board.h"
#include "servers/app/servers.h"

namespace {

using servers::Options;

constexpr int portsTaken = 3;

const char* const usage = R"(saltyard_servers: everything a client needs to connect to, on this machine

  --address A           of session server and web services (127.0.0.1); another one is that of a game server, too
  --game-addresses A,B  one game server on each (127.0.0.2,127.0.0.3,127.0.0.4)
  --session-port N      (27930)
  --game-port N         (27931)
  --web-port N          (27932; two above it are the pages for any browser)
  --match-port N        (27933)
                        0: the system chooses. Without these options, the next free ones are taken
  --certificate FILE    where clients find the authority that they must trust (in the user's data folder)
  --accounts FILE       where they are kept (beside the certificate, as servers.accounts); "" forgets them at the end.
                        To begin anew, end the servers and delete the file
  --date "Y-M-D H:M"    it is then, in UTC, when they start
  --content FOLDER      with the tables of what there is to own (content)
  --break WHAT:HOW      WHAT: session, game, match, manager, identity, store, or a request such as login
                        HOW: slow, full, refuse, cut, silent, rubbish, lossy (match), dead (game, match: the line);
                        may be given several times
  --no-bots             nobody but clients: else a few bots keep rooms and come to yours
  --main-weapon CODE    new accounts have it in their hands, as A0210, the rifle of sniper matches
  --clans A,B           new accounts are members of these, in turns
  --until-idle SECONDS  ends when the last client has been gone that long
  --quiet               doesn't tell what happens

It prints the ready accounts and what a client must be told, then runs until it is interrupted. Where his servers run already,
it prints what a client must be told to use them, and ends. Exit code 3: the ports asked for are taken.
)";

struct Arguments {
  Options options;
  std::filesystem::path certificate;
  std::optional<std::string> accounts;
  std::vector<std::string> troubles;
  double untilIdle = 0;
  bool quiet = false;
  bool portsWanted = false;  // use these ports and no others
  bool special = false;      // has options that running servers can't adopt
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

// The options that take a value, each with a function that stores it.
std::map<std::string_view, std::function<void(const std::string&)>> OptionsOf(Arguments& arguments) {
  Options& options = arguments.options;
  const auto text = [](std::string& to) { return [&](const std::string& value) { to = value; }; };
  const auto list = [](std::vector<std::string>& to) { return [&](const std::string& value) { to = Split(value); }; };
  const auto port = [&](uint16_t& to) {
    return [&](const std::string& value) {
      to = ToNumber<uint16_t>(value);
      arguments.portsWanted = true;
    };
  };
  return {
      {"--address", text(options.address)},
      {"--game-addresses", list(options.gameAddresses)},
      {"--session-port", port(options.sessionPort)},
      {"--game-port", port(options.gamePort)},
      {"--web-port", port(options.webPort)},
      {"--match-port", port(options.matchPort)},
      {"--content", text(options.content)},
      {"--accounts", [&](auto& value) { arguments.accounts = value; }},
      {"--date", text(options.date)},
      {"--certificate", [&](auto& value) { arguments.certificate = value; }},
      {"--break", [&](auto& value) { arguments.troubles.push_back(value); }},
      {"--main-weapon", text(options.mainWeapon)},
      {"--clans", list(options.clans)},
      {"--until-idle", [&](auto& value) { arguments.untilIdle = ToNumber<double>(value); }},
  };
}

Arguments Parsed(int count, char** words) {
  // Servers that are already running can't adopt these.
  const std::set<std::string_view> special = {"--address", "--game-addresses", "--date",   "--break",
                                              "--clans",   "--main-weapon",    "--no-bots"};
  Arguments arguments;
  const auto known = OptionsOf(arguments);
  for (int i = 1; i < count; ++i) {
    const std::string word = words[i];
    if (special.contains(word)) arguments.special = true;
    if (word == "--help") {
      std::cout << usage;
      std::exit(0);
    } else if (word == "--no-bots") {
      arguments.options.bots = false;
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

void AddWhatFollows(Arguments& arguments) {
  Options& options = arguments.options;
  const Options plain;  // its game servers can only be reached from this machine
  if (options.address != plain.address && options.gameAddresses == plain.gameAddresses)
    options.gameAddresses = {options.address};
  if (arguments.certificate.empty()) {
    const std::string port = arguments.portsWanted ? "-" + std::to_string(options.sessionPort) : "";
    arguments.certificate = DataFolder() / ("servers" + port + ".pem");
  }
  options.accounts =
      arguments.accounts.value_or(std::filesystem::path(arguments.certificate).replace_extension("accounts"));
  options.authority = arguments.certificate.parent_path() / "servers.authority";
}

// Tries the next ports if somebody else's servers use the default ones.
std::unique_ptr<servers::Servers> Start(Options options, bool portsWanted) {
  constexpr int attempts = 20, distance = 10;
  for (int attempt = 1;; ++attempt) {
    try {
      return std::make_unique<servers::Servers>(options);
    } catch (const servers::PortTaken&) {
      if (portsWanted || attempt == attempts) throw;
      for (uint16_t* port : {&options.sessionPort, &options.gamePort, &options.webPort, &options.matchPort})
        *port += distance;
    }
  }
}

std::string WhatToTellClients(servers::Servers& servers, const std::filesystem::path& certificate) {
  std::string lines;
  for (auto& [name, value] : servers.ClientSettings()) {
    const bool secret = name == "identity_secret" || name == "address_password";  // clients have them by default
    if (!secret) lines += "--set " + name + "=" + value + "\n";
  }
  for (const char* account : {"google_account=phone@localhost", "facebook_account=social@localhost",
                              "social_friends=Suda=Suda;Jun=Jun;Tita=Tita", "apple_account=phone@localhost"})
    lines += std::string("--set ") + account + "\n";
  for (const std::string& account : servers::readyAccounts) lines += "account " + account + "\n";
  for (const std::string& warning : servers.Warnings()) lines += "warning " + warning + "\n";
  return lines + "--set trusted_certificate=" + certificate.string() + "\n";
}

// Each connection takes a file handle, and the default limit is about a thousand.
void TakeAsManyLinesAsAllowed() {
  rlimit files{};
  if (getrlimit(RLIMIT_NOFILE, &files)) return;
  files.rlim_cur = files.rlim_max;
  setrlimit(RLIMIT_NOFILE, &files);
}

// Returns when interrupted, or when the last client has been gone for `untilIdle` seconds (0 = never).
void Wait(servers::Servers& servers, const sigset_t& endings, double untilIdle) {
  constexpr double untilFirstClient = 60;  // the client may have to be built first
  const timespec second = {1, 0};
  double idle = std::min(0.0, untilIdle - untilFirstClient);
  for (uint64_t sent = 0; sigtimedwait(&endings, nullptr, &second) < 0;) {
    if (untilIdle <= 0) continue;
    const auto now = servers.Look();
    idle = now.connections || now.sent != sent ? 0 : idle + 1;  // `sent` shows clients that came and went in between
    sent = now.sent;
    if (idle >= untilIdle) return;
  }
}

}  // namespace

int main(int count, char** words) {
  sigset_t endings;  // blocked before other threads start, so that only Wait receives them
  sigemptyset(&endings);
  for (int signal : {SIGINT, SIGTERM, SIGHUP}) sigaddset(&endings, signal);
  pthread_sigmask(SIG_BLOCK, &endings, nullptr);

  Arguments arguments = Parsed(count, words);
  AddWhatFollows(arguments);
  TakeAsManyLinesAsAllowed();
  if (!arguments.quiet) arguments.options.log = [](std::string_view line) { std::cerr << line << std::endl; };
  try {
    servers::NoticeBoard board(arguments.certificate);  // programs that read certificates skip the text before them
    if (board.IsTaken()) {
      if (arguments.special)
        Fail("servers of yours run already, without these options. ./play's end a minute after the last game");
      const std::string notice = board.Read();
      std::cout << notice.substr(0, notice.find("-----BEGIN")) << std::flush;
      return 0;
    }
    const auto servers = Start(arguments.options, arguments.portsWanted);
    for (const std::string& rule : arguments.troubles)
      if (!servers->Break(rule)) Fail("no such trouble: " + rule);
    const std::string lines = WhatToTellClients(*servers, arguments.certificate);
    board.Write(lines + servers->TrustedCertificate());
    std::cout << lines << std::flush;
    Wait(*servers, endings, arguments.untilIdle);
  } catch (const servers::PortTaken& taken) {
    std::cerr << "saltyard_servers: " << taken.what() << "\n";
    return portsTaken;
  } catch (const std::exception& error) {
    Fail(error.what());
  }
}
