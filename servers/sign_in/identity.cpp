#include "servers/sign_in/identity.h"

#include <algorithm>
#include <cstdlib>
#include <nlohmann/json.hpp>

#include "messages/md5.h"
#include "servers/base/secrets.h"

namespace servers {

using Json = nlohmann::ordered_json;

namespace {

constexpr int tokenMinutes = 30 * 24 * 60, codeSeconds = 60;
constexpr int64_t clockTolerance = 300;
constexpr int emailKey = 12, codeNameKey = 7;
constexpr std::string_view pageSuffix = "@vid", phoneSuffix = "@goo", socialSuffix = "@fb";  // suffixes of such names

WebAnswer Reply(const Json& json) { return {json.dump(), "application/json; charset=utf-8"}; }

WebAnswer Refusal(const std::string& why) { return Reply({{"result", false}, {"remark", why}}); }

// Some replies have their result in an object of its own.
WebAnswer Wrapped(const std::string& why, const Json& data) {
  return Reply({{"response", {{"result", why.empty()}, {"remark", why}}}, {"data", data}});
}

}  // namespace

IdentityService::IdentityService(Shared& shared) : shared(shared) {}

void IdentityService::Open(WebServer& web) {
  const auto on = [&](const std::string& path, const std::string& name,
                      WebAnswer (IdentityService::*answer)(const WebRequest&)) {
    web.On(path, "identity", name, [this, answer](const WebRequest& request) { return (this->*answer)(request); });
  };
  web.On("/platformtools/v1.0/get/UserIP", "identity", "userip", [](const WebRequest&) {
    return Reply({{"IP", "127.0.0.1"}});
  });
  web.On("/platformtools/v1.0/get/UNIXTimeNow", "identity", "unixtime", [this](const WebRequest&) {
    return Reply({{"UNIXTime", shared.clock.Now()}});
  });
  web.OnDeferred("/WCF_VNH_Platform_V2_Authentication/WCF_VNH_Platform_V2_Authentication.svc/json", "identity",
                 "authentication",
                 [this](const WebRequest& request, const auto& reply) { Authenticate(request, reply); });
  on("/platform/v2/get_token/client", "get_token", &IdentityService::GiveToken);
  on("/platform/v2/get_profile/full/client", "get_profile", &IdentityService::GiveProfile);
  on("/platform/v2/get_userprofile/client", "get_userprofile", &IdentityService::GiveUserProfile);
  on("/platform/v2/validate_token/client", "validate_token", &IdentityService::ValidateToken);
  on("/platform/v2/renew_platform_token/client", "renew_token", &IdentityService::RenewToken);
  on("/platform/v2/force_expire_platform_token/client", "expire_token", &IdentityService::ExpireToken);
}

void IdentityService::Authenticate(const WebRequest& request, const WebServer::Reply& reply) {
  const auto answer = [reply](const std::string& why, const std::string& code) {
    reply(Reply(
        {{"result", {{"result", why.empty()}, {"method", ""}, {"errorcode", why.empty() ? 0 : 1}, {"errormsg", why}}},
         {"code", {{"code", code}}}}));
  };
  if (std::string error = Validate(request, {"username", "passwordMD5", "email", "toappID", "userIP"}, {});
      !error.empty()) {
    return answer(error, "");
  }
  if (request["username"].empty()) return answer("Username is missing", "");
  const auto enter = [this, email = request["email"], answer](const Account* found) {
    if (!found) return answer("Password is wrong", "");
    if (!email.empty() && email.size() <= maxAccountNameSize) shared.accounts.Find(found->usn)->email = email;
    const std::string code = RandomText(16);
    ownersOfCodes[code] = found->usn;
    shared.network.After(codeSeconds, [this, code] { ownersOfCodes.erase(code); });
    answer("", code);
  };
  if (request["username"].ends_with(pageSuffix)) return enter(FromPage(request));
  if (std::string why = WhyRefused(request, request["username"]); !why.empty()) return answer(why, "");
  CheckPassword(request.address, request["username"], request["passwordMD5"], enter);
}

static bool IsGenerated(const std::string& name) { return name.ends_with(phoneSuffix) || name.ends_with(socialSuffix); }

std::string IdentityService::AccountName(const std::string& typed) {
  return IsGenerated(typed) ? typed : shared.accounts.ResolveTypedName(typed);
}

// Clients show an unknown "Username" as such, and the others as "Please try again".
std::string IdentityService::WhyRefused(const WebRequest& request, const std::string& typed) {
  const double now = shared.network.Now();
  if (!attempts.Spend(request.address, now)) return "Too many attempts";  // checking a password takes long
  const std::string name = AccountName(typed);
  const Account* account = shared.accounts.FindTyped(name);
  if (account && !shared.accounts.IsOpenTo(*account, request.isLocal)) return "Username is unknown";
  return shared.accounts.MaySignIn(name, request.address, now) ? "" : "Too many new accounts";
}

void IdentityService::CheckPassword(uint32_t address, const std::string& typed, const std::string& digest,
                                    std::function<void(const Account*)> then) {
  // Otherwise anybody could use such a name first and lock its owner out.
  if (IsGenerated(typed) && digest != ProofOf(typed.substr(0, typed.rfind('@')))) return then(nullptr);
  const std::string name = AccountName(typed);
  if (name.empty() || name.size() > maxAccountNameSize) return then(nullptr);
  const Account& asked = shared.accounts.ByTypedName(name);
  const auto check = [digest, known = asked.password, cost = shared.options.passwordCost] {
    return known.empty() ? HashPassword(digest, cost) : IsPassword(digest, known) ? known : "";
  };
  checks.Add(address, check,
             [this, address, name, digest, then, usn = asked.usn, known = asked.password](std::string hash) {
               Account& account = *shared.accounts.Find(usn);
               if (account.password != known)
                 return CheckPassword(address, name, digest, then);  // another sign-in has changed it
               if (!hash.empty()) account.password = hash;
               then(hash.empty() ? nullptr : &account);
             });
}

// Replaces the password of generated names. Only the game can calculate it.
std::string IdentityService::ProofOf(const std::string& id) const {
  return RequestHash({id, shared.options.identitySecret});
}

// The name is "MAIL|ACCOUNT@vid", and the player has just signed in on the web page.
const Account* IdentityService::FromPage(const WebRequest& request) {
  const std::string name = request["username"], rest = name.substr(name.find('|') + 1),
                    sub = rest.substr(0, rest.size() - pageSuffix.size());
  const auto expected = pageSignInExpiry.extract(sub);
  const bool isValid = expected && expected.mapped() > shared.clock.Now() && request["passwordMD5"] == ProofOf(sub);
  return isValid ? &shared.accounts.ByTypedName(sub) : nullptr;
}

WebAnswer IdentityService::GiveToken(const WebRequest& request) {
  std::string error = Validate(request, {"code", "appid", "deviceid", "unixtime", "hashvalue"},
                               {"code", "appid", "deviceid", "unixtime"});
  auto code = ownersOfCodes.find(request["code"]);
  if (error.empty() && code == ownersOfCodes.end()) error = "unknown code";
  if (!error.empty()) return Refusal(error);
  const std::string token = NewToken(*shared.accounts.Find(code->second));
  ownersOfCodes.erase(code);  // valid once
  return Reply({{"result", true}, {"remark", ""}, {"data", {{"app_id", request["appid"]}, {"token", token}}}});
}

WebAnswer IdentityService::GiveProfile(const WebRequest& request) {
  std::string error = Validate(request, {"appid", "token", "unixtime", "hashvalue"}, {"token", "appid", "unixtime"});
  Account* account = Owner(request);
  if (error.empty() && !account) error = "unknown token";
  if (!error.empty()) return Refusal(error);
  Json other = {{"UID", "1"}, {"RefID", "1"}, {"AppID", "1"}, {"RefName", "another game"}};
  Json own = {{"UID", account->id}, {"RefID", account->id}, {"AppID", request["appid"]}, {"RefName", account->name}};
  return Reply({{"result", true}, {"remark", ""}, {"data", {other, own}}});
}

WebAnswer IdentityService::GiveUserProfile(const WebRequest& request) {
  std::string error = Validate(request, {"token", "appid", "profileid", "userip", "unixtime", "hashvalue"},
                               {"token", "appid", "profileid", "userip", "unixtime"});
  Account* account = Owner(request);
  if (error.empty() && !account) error = "unknown token";
  if (!error.empty()) return Refusal(error);
  Json name = {{"ProfileKeyID", codeNameKey}, {"ProfileName", "CodeName"}, {"ProfileValue", account->name}};
  Json email = {{"ProfileKeyID", emailKey}, {"ProfileName", "Email"}, {"ProfileValue", account->email}};
  return Reply({{"result", true}, {"remark", ""}, {"data", {name, email}}});
}

WebAnswer IdentityService::ValidateToken(const WebRequest& request) {
  const std::string error =
      Validate(request, {"token", "appid", "unixtime", "hashvalue"}, {"token", "appid", "unixtime"});
  const Account* account = error.empty() ? Owner(request) : nullptr;
  const int64_t left = account ? account->tokens.at(Fingerprint(request["token"])) - shared.clock.Now() : 0;
  return Wrapped(error, {{"isvalid", account != nullptr}, {"RemainMinute", left / 60}});
}

WebAnswer IdentityService::RenewToken(const WebRequest& request) {
  std::string error = Validate(request, {"token", "appid", "userip", "renewby", "unixtime", "hashvalue"},
                               {"token", "appid", "userip", "renewby", "unixtime"});
  Account* account = Owner(request);
  if (error.empty() && !account) error = "unknown token";
  if (!error.empty()) return Refusal(error);
  account->tokens.erase(Fingerprint(request["token"]));
  const std::string token = NewToken(*account);
  return Reply({{"result", true}, {"remark", ""}, {"data", {{"app_id", request["appid"]}, {"token", token}}}});
}

WebAnswer IdentityService::ExpireToken(const WebRequest& request) {
  const std::string error = Validate(request, {"token", "appid", "userip", "expireby", "unixtime", "hashvalue"},
                                     {"token", "appid", "userip", "expireby", "unixtime"});
  Account* account = error.empty() ? Owner(request) : nullptr;
  if (account) account->tokens.erase(Fingerprint(request["token"]));
  return Wrapped(error, {{"expire_result", error.empty()}});
}

std::string IdentityService::Validate(const WebRequest& request, const std::vector<std::string>& keys,
                                      const std::vector<std::string>& hashed) {
  std::string error;
  const bool sameKeys = std::equal(keys.begin(), keys.end(), request.query.begin(), request.query.end(),
                                   [](const std::string& key, auto& pair) { return key == pair.first; });
  if (!sameKeys) error = "unexpected query keys";
  if (error.empty() && !hashed.empty()) {
    std::vector<std::string> fields;
    for (const std::string& key : hashed) fields.push_back(request[key]);
    fields.push_back(shared.options.identitySecret);
    if (RequestHash(fields) != request["hashvalue"]) error = "wrong hashvalue";
    const int64_t sentTime = std::atoll(request["unixtime"].c_str()), now = shared.clock.Now();
    if (sentTime < now - clockTolerance || sentTime > now + clockTolerance) error = "unixtime is wrong";
  }
  if (!error.empty()) shared.journal.Complain("identity " + request.path + ": " + error);
  return error;
}

// A token begins with the account's number.
Account* IdentityService::Owner(const WebRequest& request) const {
  Account* account = shared.accounts.Find(std::atoi(request["token"].c_str()));
  if (!account || !shared.accounts.IsOpenTo(*account, request.isLocal)) return nullptr;
  const auto found = account->tokens.find(Fingerprint(request["token"]));
  return found != account->tokens.end() && found->second > shared.clock.Now() ? account : nullptr;
}

std::string IdentityService::NewToken(Account& account) const {
  constexpr size_t maxTokens = 20;  // more than a player has devices
  auto& tokens = account.tokens;
  const auto endsFirst = [](const auto& one, const auto& other) { return one.second < other.second; };
  if (tokens.size() >= maxTokens) tokens.erase(std::min_element(tokens.begin(), tokens.end(), endsFirst));
  const std::string token = std::to_string(account.usn) + "-" + RandomText(16);
  tokens[Fingerprint(token)] = shared.clock.Now() + tokenMinutes * 60;
  return token;
}

}  // namespace servers
