/*
 * Tests signing in through the identity service, mostly with real web requests to running servers.
 * A name and the MD5 of a password give a code, the code gives a token, and the token gives the
 * profile. Requests after the first step carry the server's time and a hash over their values and
 * a secret, so Hash must join the same values in the same order as the service does. Errors are
 * read from the JSON answers, where an empty errormsg means success.
 */
#include <gtest/gtest.h>

#include "messages/md5.h"
#include "servers/accounts/accounts.h"
#include "servers/server/game_server.h"
#include "servers/sign_in/identity.h"
#include "sign_in.h"

using namespace servers;

namespace {

// The value of a key, anywhere in the text.
std::string Value(const std::string& json, const std::string& key) {
  // The key may span several levels: code":{"code finds the inner code in {"code":{"code":"x"}}.
  // The 3 added below skips the two quotes and the colon around the key.
  size_t at = json.find("\"" + key + "\":");
  if (at == json.npos) return "";
  at += key.size() + 3;
  // Text ends at the next quote, so escaped quotes aren't supported. Other values end at a comma
  // or brace.
  if (json[at] == '"') return json.substr(at + 1, json.find('"', at + 1) - at - 1);
  return json.substr(at, json.find_first_of(",}", at) - at);
}

struct Identity : testing::Test {
  std::string Ask(const std::string& path) {
    return WebGet(Setting(servers, "identity_url") + path, servers.TrustedCertificate());
  }
  // For the values a|10 this is the MD5 of a|10|secret.
  std::string Hash(const std::string& values) { return Md5Text(values + "|" + Setting(servers, "identity_secret")); }
  // The name is put into the address as it is, so callers have to write a space as %20.
  std::string Code(const std::string& name, const std::string& password) {
    return Ask("/WCF_VNH_Platform_V2_Authentication/WCF_VNH_Platform_V2_Authentication.svc/json?username=" + name +
               "&passwordMD5=" + Md5Text(password) + "&email=&toappID=10&userIP=127.0.0.1");
  }

  Servers servers{Options::ForTests(CONTENT_FOLDER)};
};

}  // namespace

TEST_F(Identity, APasswordLeadsToTokenAndAccount) {
  std::string time = Value(Ask("/platformtools/v1.0/get/UNIXTimeNow?p=12345671234567"), "UNIXTime");
  std::string code = Value(Code("veteran", "play"), "code\":{\"code");
  // The device is d%201 in the address but "d 1" in the hash, because the hash covers the decoded
  // values.
  std::string token =
      Value(Ask("/platform/v2/get_token/client?code=" + code + "&appid=10&deviceid=d%201&unixtime=" + time +
                "&hashvalue=" + Hash(code + "|10|d 1|" + time)),
            "token");
  std::string profile = Ask("/platform/v2/get_profile/full/client?appid=10&token=" + token + "&unixtime=" + time +
                            "&hashvalue=" + Hash(token + "|10|" + time));
  EXPECT_NE(profile.find("\"AppID\":\"10\",\"RefName\":\"veteran\""), profile.npos) << profile;
  EXPECT_TRUE(servers.Complaints().empty());
}

TEST_F(Identity, WrongPasswordsAndHashesAreReported) {
  EXPECT_EQ(Value(Code("veteran", "guess"), "errormsg"), "Password is wrong");
  // The first password typed for a new name becomes its password, so the next, different one is
  // wrong.
  EXPECT_EQ(Value(Code("ann", "her own"), "errormsg"), "");
  EXPECT_EQ(Value(Code("ann", "another"), "errormsg"), "Password is wrong");
  RawClient phone(Setting(servers, "session_address"), Port(servers, "session_port"));
  phone.Ask<PlatformLoginAck>(PlatformLoginReq{.platformId = "eve@mail"});
  servers.Change("eve@mail", [](Account& account) { account.password.clear(); });  // as older servers stored it
  // Typing the phone's id as a name must not open the phone's account, even though that has no
  // password. It makes a new account, which takes this password.
  EXPECT_EQ(Value(Code("eve@mail", "her own"), "errormsg"), "");
  EXPECT_NE(PlatformIdOf(servers, "eve@mail"), "eve@mail") << "the phone's account is a separate one";
  std::string time = Value(Ask("/platformtools/v1.0/get/UNIXTimeNow?p=12345671234567"), "UNIXTime");
  // The smallest 64-bit number has no positive counterpart, so a careless difference or absolute
  // value would overflow. The service has to give a normal answer to it.
  for (const std::string& timestamp : {time, std::string("-9223372036854775808")}) {
    const std::string answer = Ask("/platform/v2/validate_token/client?token=&appid=10&unixtime=" + timestamp +
                                   "&hashvalue=" + Hash("10||" + timestamp));
    EXPECT_EQ(Value(answer, "isvalid"), "false") << timestamp;
  }
  EXPECT_EQ(servers.Complaints().size(), 2u);
}

TEST_F(Identity, LimitsThePasswordsFromOneAddress) {
  const auto tryPassword = [&](const std::string& password) { return Value(Code("veteran", password), "errormsg"); };
  // With the one below that makes 50 wrong guesses, all answered normally. The 51st attempt is
  // turned down although its password is right.
  for (int i = 0; i < 49; ++i) tryPassword("guess");
  EXPECT_EQ(tryPassword("guess"), "Password is wrong");
  EXPECT_EQ(tryPassword("play"), "Too many attempts");
  servers.Advance(1);
  EXPECT_EQ(tryPassword("play"), "");
}

// Their passwords are in the README.
TEST(PreparedAccounts, AreForThisMachineUnlessTheyAreLent) {
  for (const bool areLent : {false, true}) {
    // The option has to be set before Shared is built from it, which is why this test doesn't use
    // the fixture.
    Options options = Options::ForTests(CONTENT_FOLDER);
    options.lendAccounts = areLent;
    Shared shared(options);
    IdentityService identity(shared);
    const auto isRefused = [&](bool isLocal, const std::string& name) {
      return !identity.WhyRefused(WebRequest{.isLocal = isLocal}, name).empty();
    };
    // The capital and the trailing space must not hide that this is a prepared account. Such
    // accounts are refused to other machines unless they are lent, while ann is an ordinary name
    // and is let in from anywhere.
    EXPECT_EQ(isRefused(false, "Veteran "), !areLent);
    EXPECT_FALSE(isRefused(true, "veteran"));
    EXPECT_FALSE(isRefused(false, "ann"));
  }
}

TEST_F(Identity, AccountNamesIgnoreCaseAndSpaces) {
  EXPECT_EQ(Value(Code("ann", "her own"), "errormsg"), "");
  for (const char* typed : {"Ann", "ann%20", "%20ANN"})
    EXPECT_EQ(Value(Code(typed, "another"), "errormsg"), "Password is wrong") << typed;
  // Only spaces leave no name at all, which must be an error and not an account with an empty
  // name.
  EXPECT_NE(Value(Code("%20", "x"), "errormsg"), "");
}

TEST_F(Identity, PhoneAccountsCannotBeClaimedByTypingTheirName) {
  // Nobody has used this name before, yet the first password doesn't claim it, unlike with
  // ordinary names. What is accepted is the id and the secret, so the MD5 that is sent equals
  // Hash("ann@mail").
  EXPECT_EQ(Value(Code("ann@mail@goo", "a guess"), "errormsg"), "Password is wrong");
  const std::string proof = "ann@mail|" + Setting(servers, "identity_secret");
  EXPECT_EQ(Value(Code("ann@mail@goo", proof), "errormsg"), "");
}

TEST_F(Identity, ConnectionsWithoutARequestAreClosed) {
  const std::string url = Setting(servers, "identity_url");
  // The port follows the last colon; stoi stops at the first character that isn't a digit.
  RawClient silent(Setting(servers, "session_address"), uint16_t(std::stoi(url.substr(url.rfind(':') + 1))));
  silent.SendBytes({0x16, 3, 1, 2, 0, 1});  // the start of a TLS handshake
  Settle(servers);
  // Still open after 29 seconds and closed after 31, so the limit lies in between.
  servers.Advance(29);
  EXPECT_FALSE(silent.Closed(10));
  servers.Advance(2);
  EXPECT_TRUE(silent.Closed());
  // The silent client must not have kept the service from answering others.
  EXPECT_EQ(Value(Code("veteran", "play"), "errormsg"), "");
}

// Answering many at once would keep other clients waiting.
TEST_F(Identity, WebClientsMustWaitForEachAnswer) {
  const std::string url = Setting(servers, "documents");  // http://127.0.0.1:PORT/
  RawClient greedy("127.0.0.1", uint16_t(std::stoi(url.substr(url.rfind(':') + 1))));
  std::string requests;
  // All requests are sent at once, without reading an answer in between, which has to end the
  // connection.
  for (int i = 0; i < 20; ++i) requests += "GET / HTTP/1.1\r\n\r\n";
  greedy.SendBytes({requests.begin(), requests.end()});
  EXPECT_TRUE(greedy.Closed());
}
