// saltyard_servers: runs the local servers as a program.
#include <arpa/inet.h>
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

#include "servers/app/lock_file.h"
#include "servers/app/servers.h"

namespace {

using servers::Options;

constexpr int portsTakenCode = 3;

const char* const usage = R"(saltyard_servers: runs everything that a client connects to on this machine

  --address A           of the session server and the web services (127.0.0.1). With another address, the only game
                        server runs there, too
  --game-addresses A,B  one game server on each (127.0.0.2,127.0.0.3,127.0.0.4)
  --session-port N      (27930)
  --game-port N         (27931)
  --web-port N          (27932; pages for any browser are two ports higher)
  --match-port N        (27933)
                        0 = chosen by the system. Without any of these options, the next free ports are used
  --certificate FILE    where clients find the certificate to trust (in the user's data folder)
  --accounts FILE       where accounts are stored (beside the certificate, as servers.accounts); "" stores nothing.
                        To reset all accounts, stop the servers and delete the file. Players' letters to the support
                        are beside it (servers.letters)
  --date "Y-M-D H:M"    date and time at the start, in UTC (now)
  --content FOLDER      with the game's tables (content)
  --break WHAT:HOW      simulates a fault; may be given several times
                        WHAT: session, game, match, manager, identity, store, pages, or a request such as login
                        HOW:
                          slow     replies three seconds late
                          full     says that everything is full
                          refuse   refuses the request
                          cut      disconnects in the middle of a reply
                          silent   doesn't reply, so that the client's request times out
                          rubbish  replies with random bytes
                          lossy    loses, duplicates and reorders datagrams (match only)
                          dead     lets nothing through, but keeps connections open (game and match only)
  --no-bots             no bots; by default some host rooms and others join yours
  --lend-accounts       the prepared accounts can be used from other machines, too, by anybody who can reach the servers
  --main-weapon CODE    main weapon of new accounts, such as A0210, the rifle for sniper matches
  --clans A,B           new accounts join these clans in turn
  --until-idle SECONDS  stops this long after the last client has disconnected
  --quiet               writes no log

Prints the prepared accounts and the settings that a client needs, then runs until it is interrupted. If your servers
are already running, it prints their settings and exits. Exit code 3: the requested ports are in use.
)";

struct Arguments {
  Options options;
  std::filesystem::path certificate;
  std::optional<std::string> accounts;
  std::vector<std::string> faults;
  double untilIdle = 0;
  bool quiet = false;
  bool hasFixedPorts = false;    // use these ports and no others
  bool needsNewServers = false;  // has options that running servers can't adopt
};

[[noreturn]] void Fail(const std::string& why) {
  std::cerr << "saltyard_servers: " << why << "\n";
  std::exit(2);
}

template <class Number>
Number ToNumber(const std::string& text) {
  Number number{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) Fail("not a number: " + text);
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
      arguments.hasFixedPorts = true;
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
      {"--break", [&](auto& value) { arguments.faults.push_back(value); }},
      {"--main-weapon", text(options.mainWeapon)},
      {"--clans", list(options.clans)},
      {"--until-idle", [&](auto& value) { arguments.untilIdle = ToNumber<double>(value); }},
  };
}

Arguments ParseArguments(int argc, char** argv) {
  // Servers that are already running can't adopt these.
  const std::set<std::string_view> needsNewServers = {"--address", "--game-addresses", "--date",    "--break",
                                                      "--clans",   "--main-weapon",    "--no-bots", "--lend-accounts"};
  Arguments arguments;
  const auto known = OptionsOf(arguments);
  for (int i = 1; i < argc; ++i) {
    const std::string word = argv[i];
    if (needsNewServers.contains(word)) arguments.needsNewServers = true;
    if (word == "--help") {
      std::cout << usage;
      std::exit(0);
    } else if (word == "--no-bots") {
      arguments.options.bots = false;
    } else if (word == "--lend-accounts") {
      arguments.options.lendAccounts = true;
    } else if (word == "--quiet") {
      arguments.quiet = true;
    } else if (auto option = known.find(word); option != known.end() && i + 1 < argc) {
      option->second(argv[++i]);
    } else {
      Fail("unknown option or missing value: " + word + " (see --help)");
    }
  }
  return arguments;
}

// Clients are told to connect to these addresses, so "all addresses" (0.0.0.0) won't do.
void CheckAddresses(const Options& options) {
  constexpr uint32_t firstMulticast = 0xE0000000;  // from here on, addresses belong to no single machine
  std::vector<std::string> addresses = options.gameAddresses;
  addresses.insert(addresses.begin(), options.address);
  for (const std::string& address : addresses) {
    in_addr parsed{};
    const bool isValid = inet_pton(AF_INET, address.c_str(), &parsed) == 1;
    if (!isValid || parsed.s_addr == INADDR_ANY || ntohl(parsed.s_addr) >= firstMulticast)
      Fail("players can't connect to the address \"" + address +
           "\". Use an IPv4 address of this machine; hostname -I lists them");
  }
}

void FillInDefaults(Arguments& arguments) {
  Options& options = arguments.options;
  const Options defaults;  // its game servers can only be reached from this machine
  if (options.address != defaults.address && options.gameAddresses == defaults.gameAddresses)
    options.gameAddresses = {options.address};
  if (arguments.certificate.empty()) {
    const std::string port = arguments.hasFixedPorts ? "-" + std::to_string(options.sessionPort) : "";
    arguments.certificate = DataFolder() / ("servers" + port + ".pem");
  }
  options.accounts =
      arguments.accounts.value_or(std::filesystem::path(arguments.certificate).replace_extension("accounts"));
  if (!options.accounts.empty()) options.letters = std::filesystem::path(options.accounts).replace_extension("letters");
  options.authority = arguments.certificate.parent_path() / "servers.authority";
}

// Tries the next ports if somebody else's servers use the default ones.
std::unique_ptr<servers::Servers> Start(Options options, bool hasFixedPorts) {
  constexpr int attempts = 20, distance = 10;
  for (int attempt = 1;; ++attempt) {
    try {
      return std::make_unique<servers::Servers>(options);
    } catch (const servers::PortTaken&) {
      if (hasFixedPorts || attempt == attempts) throw;
      for (uint16_t* port : {&options.sessionPort, &options.gamePort, &options.webPort, &options.matchPort})
        *port += distance;
    }
  }
}

std::string ClientNotice(servers::Servers& servers, const std::filesystem::path& certificate) {
  std::string lines;
  for (auto& [name, value] : servers.ClientSettings()) {
    const bool secret = name == "identity_secret" || name == "address_password";  // clients have them by default
    if (!secret) lines += "--set " + name + "=" + value + "\n";
  }
  for (const char* account : {"google_account=phone@localhost", "facebook_account=social@localhost",
                              "social_friends=Suda=Suda;Jun=Jun;Tita=Tita", "apple_account=phone@localhost"})
    lines += std::string("--set ") + account + "\n";
  for (const std::string& account : servers::preparedAccounts) lines += "account " + account + "\n";
  for (const std::string& warning : servers.Warnings()) lines += "warning " + warning + "\n";
  return lines + "--set trusted_certificate=" + certificate.string() + "\n";
}

// Players' names may contain control characters, which could change what a terminal shows.
void PrintLogLine(std::string_view line) {
  std::string harmless(line);
  std::replace_if(
      harmless.begin(), harmless.end(), [](char letter) { return std::iscntrl(uint8_t(letter)); }, '?');
  std::cerr << harmless << std::endl;
}

// Each connection takes a file handle, and the default limit is about a thousand.
void RaiseFileLimit() {
  rlimit files{};
  if (getrlimit(RLIMIT_NOFILE, &files)) return;
  files.rlim_cur = files.rlim_max;
  setrlimit(RLIMIT_NOFILE, &files);
}

// Whether the program or a table has changed since the running servers were started.
bool AreOutdated(const Arguments& arguments) {
  std::error_code ignored;
  const auto start = std::filesystem::last_write_time(arguments.certificate, ignored);
  const std::filesystem::directory_iterator tables(arguments.options.content + "/CSV", ignored);
  return std::filesystem::last_write_time("/proc/self/exe", ignored) > start ||
         std::any_of(begin(tables), end(tables),
                     [&](const auto& table) { return table.last_write_time(ignored) > start; });
}

// Returns when interrupted, or when the last client has been gone for `untilIdle` seconds (0 = never).
void Wait(servers::Servers& servers, const sigset_t& endSignals, double untilIdle) {
  constexpr double untilFirstClient = 60;  // the client may have to be built first
  const timespec second = {1, 0};
  double idle = std::min(0.0, untilIdle - untilFirstClient);
  for (uint64_t sent = 0; sigtimedwait(&endSignals, nullptr, &second) < 0;) {
    if (untilIdle <= 0) continue;
    const auto now = servers.GetActivity();
    idle = now.connections || now.sent != sent ? 0 : idle + 1;  // `sent` shows clients that came and went in between
    sent = now.sent;
    if (idle >= untilIdle) return;
  }
}

}  // namespace

int main(int argc, char** argv) {
  sigset_t endSignals;  // blocked before other threads start, so that only Wait receives them
  sigemptyset(&endSignals);
  for (int signal : {SIGINT, SIGTERM, SIGHUP}) sigaddset(&endSignals, signal);
  pthread_sigmask(SIG_BLOCK, &endSignals, nullptr);

  Arguments arguments = ParseArguments(argc, argv);
  FillInDefaults(arguments);
  CheckAddresses(arguments.options);
  RaiseFileLimit();
  if (!arguments.quiet) arguments.options.log = PrintLogLine;
  try {
    servers::LockFile lockFile(arguments.certificate);  // programs that read certificates skip the text before them
    if (lockFile.IsTaken()) {
      if (arguments.needsNewServers)
        Fail("your servers are already running with other options. Those of ./play stop a minute after the last game");
      if (AreOutdated(arguments))
        std::cout << "warning the running servers lack your latest changes. They stop a minute after the last game\n";
      const std::string notice = lockFile.Read();
      std::cout << notice.substr(0, notice.find("-----BEGIN")) << std::flush;
      return 0;
    }
    const auto servers = Start(arguments.options, arguments.hasFixedPorts);
    for (const std::string& rule : arguments.faults)
      if (!servers->Break(rule)) Fail("unknown fault: " + rule);
    const std::string lines = ClientNotice(*servers, arguments.certificate);
    lockFile.Write(lines + servers->TrustedCertificate());
    std::cout << lines << std::flush;
    Wait(*servers, endSignals, arguments.untilIdle);
  } catch (const servers::PortTaken& taken) {
    std::cerr << "saltyard_servers: " << taken.what() << "\n";
    return portsTakenCode;
  } catch (const std::exception& error) {
    Fail(error.what());
  }
}
