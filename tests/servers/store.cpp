#include "servers/base/store.h"
#include "servers/accounts/accounts.h"

#include <gtest/gtest.h>
#include <sqlite3.h>
#include <sys/resource.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>

#include "messages/account.h"
#include "messages/bills.h"
#include "messages/clans.h"
#include "messages/friends.h"
#include "messages/lobby.h"
#include "messages/profile.h"
#include "messages/shop.h"
#include "servers/base/secrets.h"
#include "servers/clans/clans.h"
#include "sign_in.h"

using namespace servers;

namespace {

struct Storage : testing::Test {
  Storage() { std::filesystem::create_directories(folder); }
  ~Storage() override { std::filesystem::remove_all(folder); }

  Options With(const std::string& file) const {
    Options options = Options::ForTests(CONTENT_FOLDER);
    options.accounts = folder / file;
    return options;
  }
  // Copies the files as the next servers would find them if these were killed now.
  void CopyAsIfKilled(const std::string& from, const std::string& to) const {
    for (const char* part : {"", "-wal"}) std::filesystem::copy(folder / (from + part), folder / (to + part));
  }
  void WaitForCopyOf(const std::string& file) const {
    while (std::filesystem::exists(folder / (file + ".copy.new"))) std::this_thread::yield();
  }
  void Run(const std::string& file, const std::string& sql) const {
    sqlite3* database = nullptr;
    ASSERT_EQ(sqlite3_open((folder / file).c_str(), &database), SQLITE_OK);
    EXPECT_EQ(sqlite3_exec(database, sql.c_str(), nullptr, nullptr, nullptr), SQLITE_OK) << sqlite3_errmsg(database);
    sqlite3_close(database);
  }

  const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("saltyard-store-" + RandomText(8));
};

struct Words {
  std::string first, last;
  void Parts(auto&& part) {
    part("first", first);
    part("last", last);
  }
};

UserDataInDbNotice UserOf(const std::string& account, Servers& servers) {
  UserDataInDbNotice user;
  servers.Change(account, [&](const Account& found) { user = found.user; });
  return user;
}

}  // namespace

TEST_F(Storage, LettersToTheSupportAreInATextFile) {
  Options options = Options::ForTests(CONTENT_FOLDER);
  options.letters = folder / "letters";
  Servers servers(options);
  const auto isReceived = [&](const std::string& reason) {
    servers.Ask("ann", PlatformInquiryReq{.reason = reason});
    return Unpack<PlatformInquiryAck>(servers.TakeReceived("ann").back().payload).result ==
           PlatformInquiryAck::Received;
  };
  EXPECT_TRUE(isReceived("I'm stuck.\n\033[2JHelp!"));
  EXPECT_FALSE(isReceived(std::string(100000, 'x')));
  const std::string file(std::istreambuf_iterator<char>(std::ifstream(options.letters).rdbuf()), {});
  EXPECT_NE(file.find(" bug report\n  from ann (ann), device \n  I'm stuck.\n  ?[2JHelp!\n\n"), file.npos) << file;
  int received = 0;
  for (int i = 0; i < 20; ++i) received += isReceived("spam");
  EXPECT_LT(received, 10);
}

TEST_F(Storage, ConfirmedChangesSurviveAKill) {
  Servers first(With("first"));
  RawClient client = ConnectToGame(first, "somebody");
  const std::string odd = "\"\\{é\n";
  first.Change("somebody", [&](Account& account) {
    account.mail.letters.push_back({.gifts = {{.kind = Gift::Item, .code = "A0150", .days = 7}}, .message = odd});
    account.rentals["A0150"] = 1ll << 40;
  });
  ASSERT_TRUE(client.Ask<SaveNicknameAck>(SaveNicknameReq{"Solitary"}).saved);
  CopyAsIfKilled("first", "second");

  Servers second(With("second"));
  EXPECT_EQ(UserOf("somebody", second).nick, "Solitary");
  EXPECT_EQ(UserOf("veteran", second).nick, "Veteran");
  second.Change("somebody", [&](const Account& account) {
    ASSERT_EQ(account.mail.letters.size(), 1u);
    EXPECT_EQ(account.mail.letters[0].message, odd);
    EXPECT_EQ(account.mail.letters[0].gifts.at(0).code, "A0150");
    EXPECT_EQ(account.rentals.at("A0150"), 1ll << 40);
    EXPECT_EQ(account.items.items.size(), 7u);
  });
  EXPECT_TRUE(second.Warnings().empty());
}

TEST_F(Storage, OlderFilesGetDefaultsForNewFields) {
  { Servers servers(With("file")); }
  Run("file",
      "delete from parts where name = 'purse';"
      "insert into parts select owner, 'gone', '[1]' from parts where name = 'name';"
      "update parts set text = json_set(json_remove(text, '$.cash'), '$.rank', 'high', '$.nick', 'Old') "
      "where name = 'user' and text like '%\"Veteran\"%'");
  Servers servers(With("file"));
  EXPECT_EQ(UserOf("veteran", servers).nick, "Old");
  EXPECT_EQ(UserOf("veteran", servers).cash, 0);
  EXPECT_EQ(UserOf("veteran", servers).rank, 0);
  EXPECT_EQ(UserOf("veteran", servers).salary, 1234567);
}

TEST_F(Storage, ADamagedFileIsMovedAsideAndReported) {
  std::ofstream(folder / "rubbish") << std::string(10000, 'x');
  { Servers servers(With("holes")); }
  std::fstream(folder / "holes", std::ios::in | std::ios::out).seekp(5000) << std::string(9000, 'x');
  for (const std::string file : {"rubbish", "holes"}) {
    Servers servers(With(file));
    ASSERT_EQ(servers.Warnings().size(), 1u) << file;
    EXPECT_EQ(UserOf("veteran", servers).nick, "Veteran");
    const auto aside = [&](const auto& one) {
      return one.path().string().find(file + ".damaged-") != std::string::npos;
    };
    const std::filesystem::directory_iterator files(folder);
    EXPECT_EQ(std::count_if(begin(files), end(files), aside), 1) << file;
  }
}

TEST_F(Storage, ADamagedFileIsReplacedByTheLastCopy) {
  const auto pay = [](Servers& servers, int32_t cash) {
    servers.Change("veteran", [&](Account& account) { account.user.cash = cash; });
  };
  {
    Servers servers(With("file"));
    pay(servers, 1);
  }
  {
    Servers servers(With("file"));
    pay(servers, 2);
    servers.Advance(601);
    WaitForCopyOf("file");
    pay(servers, 3);
    std::filesystem::copy(folder / "file.copy", folder / "killed.copy");
    CopyAsIfKilled("file", "killed");
  }
  for (const auto& [file, cash] : {std::pair("file", 3), {"killed", 2}}) {
    std::filesystem::remove(folder / (std::string(file) + "-wal"));
    std::fstream(folder / file, std::ios::in | std::ios::out).seekp(5000) << std::string(9000, 'x');
    Servers servers(With(file));
    EXPECT_EQ(UserOf("veteran", servers).cash, cash);
    ASSERT_EQ(servers.Warnings().size(), 1u);
    EXPECT_NE(servers.Warnings()[0].find(" UTC"), std::string::npos) << servers.Warnings()[0];
  }
}

// The copy is made in steps, between which others can write.
TEST_F(Storage, ACopyIncludesChangesMadeMeanwhile) {
  Words owned{std::string(2 << 20, 'a'), std::string(2 << 20, 'a')};
  const auto fail = [](const std::string& line) { ADD_FAILURE() << line; };
  Store store(folder / "file", fail);
  Network network(Network::Time::Manual);
  const auto keep = [&] {
    store.Write(1, owned);
    EXPECT_TRUE(store.Commit());
  };
  network.Start();
  network.Ask([&] {
    keep();
    store.CopyInSteps(network);
    owned.first = owned.last = "b";
    keep();
  });
  EXPECT_TRUE(std::filesystem::exists(folder / "file.copy.new"));
  network.Advance(10);
  WaitForCopyOf("file");
  Words copied;
  Store(folder / "file.copy", fail).Read(1, copied);
  EXPECT_EQ(copied.first + copied.last, "bb");
}

TEST_F(Storage, EmptyOrUnreadableDataIsRestoredFromTheLastCopy) {
  for (const std::string file : {"emptied", "unreadable"}) {
    {
      Servers(With(file)).Change("veteran", [](Account& account) { account.user.cash = 7; });
    }
    if (file == "emptied") std::filesystem::resize_file(folder / file, 0);
    else Run(file, "update parts set text = '{\"ni' where name = 'user'");
    for (const bool isTold : {true, false}) {
      Servers servers(With(file));
      EXPECT_EQ(UserOf("veteran", servers).cash, 7) << file;
      EXPECT_NE(servers.Warnings().empty(), isTold) << file;
    }
  }
}

TEST_F(Storage, LostDataIsReplacedByThatOfANewPlayer) {
  { Servers servers(With("file")); }
  std::filesystem::remove(folder / "file.copy");
  Run("file", "update parts set text = '{\"ch' where name in ('characters', 'lastSerial')");
  Servers servers(With("file"));
  EXPECT_FALSE(servers.Warnings().empty());
  servers.Change("recruit", [](Account& account) {
    ASSERT_TRUE(account.MainCharacter());
    EXPECT_EQ(account.user.salary, 50000);
    const int32_t bought = account.AddItem("A0130").iasn;
    EXPECT_EQ(account.FindItem(bought)->itemcode, "A0130") << "a new serial";
  });
}

TEST_F(Storage, PlayersAndBotsWithTheSameNameAreSeparate) {
  const std::string names[] = {"Jun", "Suda", "Mali", "Tala", "Kiet", "Datu", "Lek", "Fah"};
  Options options = With("file");
  const auto signIn = [](Servers& servers, const std::string& name, const std::string& password) {
    const std::string answer = WebGet(Setting(servers, "identity_url") +
                                          "/WCF_VNH_Platform_V2_Authentication/WCF_VNH_Platform_V2_Authentication.svc/"
                                          "json?username=" +
                                          name + "&passwordMD5=" + password + "&email=&toappID=10&userIP=127.0.0.1",
                                      servers.TrustedCertificate());
    return nlohmann::json::parse(answer)["result"]["result"] == true;
  };
  {
    Servers servers(options);
    for (const std::string& name : names) {
      EXPECT_TRUE(signIn(servers, name, "own"));
      servers.Change(name, [&](Account& account) { account.user.nick = name; });
    }
  }
  options.bots = true;
  for (int start = 0; start < 2; ++start) {  // the second start finds both in the file
    Servers servers(options);
    for (const std::string& name : names) {
      EXPECT_TRUE(signIn(servers, name, "own")) << name;
      EXPECT_FALSE(signIn(servers, name, "another's")) << name;
      servers.Change(name, [&](const Account& account) { EXPECT_FALSE(HasClan(account)) << name; });
    }
    RawClient client = InLobby(servers, "veteran");
    client.Send(UserProfileReq{.nickname = "Jun"});
    EXPECT_EQ(client.Receive<UserProfileInfoNotice>()->round, 0u) << "the player's card, without matches";
  }
}

// An account's possessions are only loaded when needed.
TEST_F(Storage, AccountsThatAreNotLoadedYetAreVisibleToOthers) {
  Servers(With("file")).Change("ann", [](Account& account) {
    account.user.nick = "Ann";
    account.clan = {"Dockers", "Dockers", GradeInClan::GRADE_REGULAR};
    account.characters.characters.at(0).exp = 1 << 30;
    account.record.matches = 1;
    account.AddItem("A0150");
  });
  {
    Servers servers(With("file"));
    RawClient veteran = InLobby(servers, "veteran");
    EXPECT_EQ(veteran.Ask<PlatformRankingListAck>(PlatformRankingListReq{RankingType::Points}).points.at(0).nickName,
              "Ann");
    EXPECT_EQ(veteran.Ask<OwnClanNotice>(ClanInfoReq{}).clan_member_count, 2u);
    EXPECT_TRUE(veteran.Ask<CheckOverlapNicknameAck>(CheckOverlapNicknameReq{"ANN"}).taken);
    EXPECT_TRUE(veteran.Ask<MessengerExProposeFriendAck>(MessengerExProposeFriendReq{"Ann"}).result);
  }
  Servers servers(With("file"));
  servers.Change("ann", [](const Account& account) {
    EXPECT_EQ(account.messenger.requests.size(), 1u);
    EXPECT_TRUE(account.FindItemOf("A0150"));
  });
}

TEST_F(Storage, ServersWarnAndRunIfNothingCanBeWritten) {
  std::ofstream(folder / "no folder");
  Servers servers(With("no folder/file"));
  EXPECT_EQ(servers.Warnings().size(), 1u);
  EXPECT_EQ(UserOf("veteran", servers).nick, "Veteran");
}

TEST_F(Storage, ChangesMadeWhileTheDiskIsFullAreStoredLater) {
  std::signal(SIGXFSZ, SIG_IGN);  // writes fail instead
  rlimit unlimited{};
  ASSERT_EQ(::getrlimit(RLIMIT_FSIZE, &unlimited), 0);
  const rlimit full{1, unlimited.rlim_max};

  Servers first(With("first"));
  ASSERT_EQ(::setrlimit(RLIMIT_FSIZE, &full), 0);
  first.Change("veteran", [](Account& account) { account.user.cash = 1; });
  const size_t warnings = first.Warnings().size();
  ::setrlimit(RLIMIT_FSIZE, &unlimited);
  EXPECT_EQ(warnings, 1u);
  first.Warnings();                        // every request is followed by another attempt
  EXPECT_EQ(first.Warnings().size(), 2u);  // "stored again"
  CopyAsIfKilled("first", "second");

  Servers second(With("second"));
  EXPECT_EQ(UserOf("veteran", second).cash, 1);
}

TEST_F(Storage, FilesInUseOrFromNewerServersAreLeftAlone) {
  Servers first(With("used"));
  EXPECT_THROW(Servers(With("used")), std::runtime_error);
  Run("later", "pragma user_version = 1000");
  EXPECT_THROW(Servers(With("later")), std::runtime_error);
  EXPECT_TRUE(std::filesystem::exists(folder / "later"));
}

TEST_F(Storage, APurchaseIsSavedCompletelyOrNotAtAll) {
  const std::map<std::string, int> prices = {{"A0180", 1500}, {"A0150", 3000}, {"A0190", 3000}, {"A0130", 10000}};
  Servers first(With("first"));
  RawClient recruit = InLobby(first, "recruit");
  std::vector<std::pair<std::string, int>> killed;  // the file, and the price of what the client knows it has bought
  int confirmed = 0;
  const auto kill = [&] {
    killed.emplace_back("killed " + std::to_string(killed.size()), confirmed);
    CopyAsIfKilled("first", killed.back().first);
  };
  for (auto& [code, price] : prices) {
    recruit.Send(BuyArmsReq{300000 + 10 * std::stoi(code.substr(1))});
    kill();
    ASSERT_EQ(recruit.Receive<BuyArmsAck>()->result, Purchase::Done) << code;
    confirmed += price;
    kill();
  }
  for (auto& [file, atLeast] : killed) {
    Servers later(With(file));
    later.Change("recruit", [&, file = file, atLeast = atLeast](const Account& account) {
      int worth = 0;
      for (auto& [code, price] : prices) worth += account.FindItemOf(code) ? price : 0;
      EXPECT_EQ(50000 - account.user.salary, worth) << file;
      EXPECT_GE(worth, atLeast) << file;
    });
  }
}

TEST_F(Storage, StorePurchasesAreGrantedOnceEvenIfServersAreKilled) {
  using Json = nlohmann::json;
  const auto ask = [](Servers& servers, const std::string& what) {
    return Json::parse(WebGet(Setting(servers, "store_url") + what, servers.TrustedCertificate()));
  };
  const auto show = [](Servers& servers, const Json& payment) {
    const Json bill = Json::parse(Json::parse(payment["receipt"].get<std::string>())["Payload"].get<std::string>());
    RawClient client = ConnectToGame(servers, "somebody");
    return client.Ask<PlatformGoogleBillCheckAck>(
        PlatformGoogleBillCheckReq{.data = bill["json"], .signature = bill["signature"]});
  };
  Json paid;
  int32_t before = 0;
  std::string payer, other;
  {
    Servers servers(With("before"));
    before = UserOf("somebody", servers).cash;
    servers.Change("somebody", [&](const Account& account) { payer = "?account=" + std::to_string(account.usn); });
    servers.Change("veteran", [&](const Account& account) { other = "?account=" + std::to_string(account.usn); });
    EXPECT_EQ(ask(servers, "/unfinished" + payer), Json::array());
    paid = ask(servers, "/buy" + payer + "&product=cash_900");
    CopyAsIfKilled("before", "paid");
  }
  {
    Servers servers(With("paid"));
    EXPECT_EQ(ask(servers, "/unfinished" + payer), Json::array({paid}));
    EXPECT_EQ(ask(servers, "/unfinished" + other), Json::array());
    EXPECT_EQ(show(servers, paid).result, BillResult::Granted);
    CopyAsIfKilled("paid", "given");
  }
  {
    Servers servers(With("given"));
    EXPECT_EQ(UserOf("somebody", servers).cash, before + 900);
    EXPECT_EQ(ask(servers, "/unfinished" + payer), Json::array({paid}));
    EXPECT_EQ(show(servers, paid).result, BillResult::GrantedBefore);
    EXPECT_EQ(UserOf("somebody", servers).cash, before + 900);
    ask(servers, "/finish" + payer + "&order=" + paid["order"].get<std::string>());
    CopyAsIfKilled("given", "finished");
  }
  Servers servers(With("finished"));
  EXPECT_EQ(ask(servers, "/unfinished" + payer), Json::array());
}
