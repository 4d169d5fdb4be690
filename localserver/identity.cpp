#include "localserver/identity.h"

#include <algorithm>
#include <cstdlib>
#include <ctime>
#include <nlohmann/json.hpp>

#include "game/messages/md5.h"

namespace localserver {

using Json = nlohmann::ordered_json;

namespace {

constexpr int tokenMinutes = 30 * 24 * 60;
constexpr int64_t clockTolerance = 300;
constexpr int emailKey = 12, codeNameKey = 7;

WebAnswer Reply(const Json& json) { return {json.dump(), "application/json; charset=utf-8"}; }

WebAnswer Refusal(const std::string& why) { return Reply({{"result", false}, {"remark", why}}); }

// Some replies wrap their result.
WebAnswer Wrapped(const std::string& why, const Json& data) {
  return Reply({{"response", {{"result", why.empty()}, {"remark", why}}}, {"data", data}});
}

}  // namespace

IdentityService::IdentityService(World& world) : world(world), started(std::time(nullptr)) {}

void IdentityService::Open(WebServer& web) {
  auto on = [&](const std::string& path, const std::string& name,
                WebAnswer (IdentityService::*answer)(const WebRequest&)) {
    web.On(path, "identity", name, [this, answer](const WebRequest& request) { return (this->*answer)(request); });
  };
  web.On("/platformtools/v1.0/get/UserIP", "identity", "userip", [](const WebRequest&) {
    return Reply({{"IP", "127.0.0.1"}});
  });
  web.On("/platformtools/v1.0/get/UNIXTimeNow", "identity", "unixtime", [this](const WebRequest&) {
    return Reply({{"UNIXTime", UnixTime()}});
  });
  on("/WCF_VNH_Platform_V2_Authentication/WCF_VNH_Platform_V2_Authentication.svc/json", "authentication",
     &IdentityService::Authenticate);
  on("/platform/v2/get_token/client", "get_token", &IdentityService::GiveToken);
  on("/platform/v2/get_profile/full/client", "get_profile", &IdentityService::GiveProfile);
  on("/platform/v2/get_userprofile/client", "get_userprofile", &IdentityService::GiveUserProfile);
  on("/platform/v2/validate_token/client", "validate_token", &IdentityService::ValidateToken);
  on("/platform/v2/renew_platform_token/client", "renew_token", &IdentityService::RenewToken);
  on("/platform/v2/force_expire_platform_token/client", "expire_token", &IdentityService::ExpireToken);
}

WebAnswer IdentityService::Authenticate(const WebRequest& request) {
  auto answer = [](const std::string& why, const std::string& code) {
    return Reply(
        {{"result", {{"result", why.empty()}, {"method", ""}, {"errorcode", why.empty() ? 0 : 1}, {"errormsg", why}}},
         {"code", {{"code", code}}}});
  };
  if (std::string wrong = WhatIsWrong(request, {"username", "passwordMD5", "email", "toappID", "userIP"}, {});
      !wrong.empty()) {
    return answer(wrong, "");
  }
  if (request["username"].empty()) return answer("Username is missing", "");
  Account& account = world.accounts.ByName(request["username"]);
  if (account.passwordMd5.empty()) account.passwordMd5 = request["passwordMD5"];
  if (account.passwordMd5 != request["passwordMD5"]) return answer("Password is wrong", "");
  if (!request["email"].empty()) account.email = request["email"];
  std::string code = NewTicket(account);
  codes[code] = &account;
  return answer("", code);
}

WebAnswer IdentityService::GiveToken(const WebRequest& request) {
  std::string wrong = WhatIsWrong(request, {"code", "appid", "deviceid", "unixtime", "hashvalue"},
                                  {"code", "appid", "deviceid", "unixtime"});
  auto code = codes.find(request["code"]);
  if (wrong.empty() && code == codes.end()) wrong = "unknown code";
  if (!wrong.empty()) return Refusal(wrong);
  std::string token = NewTicket(*code->second);
  tokens[token] = code->second;
  codes.erase(code);  // good for one token
  return Reply({{"result", true}, {"remark", ""}, {"data", {{"app_id", request["appid"]}, {"token", token}}}});
}

WebAnswer IdentityService::GiveProfile(const WebRequest& request) {
  std::string wrong = WhatIsWrong(request, {"appid", "token", "unixtime", "hashvalue"}, {"token", "appid", "unixtime"});
  Account* account = Owner(request);
  if (wrong.empty() && !account) wrong = "unknown token";
  if (!wrong.empty()) return Refusal(wrong);
  Json other = {{"UID", "1"}, {"RefID", "1"}, {"AppID", "1"}, {"RefName", "another game"}};
  Json own = {{"UID", account->id}, {"RefID", account->id}, {"AppID", request["appid"]}, {"RefName", account->name}};
  return Reply({{"result", true}, {"remark", ""}, {"data", {other, own}}});
}

WebAnswer IdentityService::GiveUserProfile(const WebRequest& request) {
  std::string wrong = WhatIsWrong(request, {"token", "appid", "profileid", "userip", "unixtime", "hashvalue"},
                                  {"token", "appid", "profileid", "userip", "unixtime"});
  Account* account = Owner(request);
  if (wrong.empty() && !account) wrong = "unknown token";
  if (!wrong.empty()) return Refusal(wrong);
  Json name = {{"ProfileKeyID", codeNameKey}, {"ProfileName", "CodeName"}, {"ProfileValue", account->name}};
  Json email = {{"ProfileKeyID", emailKey}, {"ProfileName", "Email"}, {"ProfileValue", account->email}};
  return Reply({{"result", true}, {"remark", ""}, {"data", {name, email}}});
}

WebAnswer IdentityService::ValidateToken(const WebRequest& request) {
  std::string wrong = WhatIsWrong(request, {"token", "appid", "unixtime", "hashvalue"}, {"token", "appid", "unixtime"});
  bool valid = wrong.empty() && Owner(request);
  return Wrapped(wrong, {{"isvalid", valid}, {"RemainMinute", valid ? tokenMinutes : 0}});
}

WebAnswer IdentityService::RenewToken(const WebRequest& request) {
  std::string wrong = WhatIsWrong(request, {"token", "appid", "userip", "renewby", "unixtime", "hashvalue"},
                                  {"token", "appid", "userip", "renewby", "unixtime"});
  Account* account = Owner(request);
  if (wrong.empty() && !account) wrong = "unknown token";
  if (!wrong.empty()) return Refusal(wrong);
  std::string token = NewTicket(*account);
  tokens.erase(request["token"]);
  tokens[token] = account;
  return Reply({{"result", true}, {"remark", ""}, {"data", {{"app_id", request["appid"]}, {"token", token}}}});
}

WebAnswer IdentityService::ExpireToken(const WebRequest& request) {
  std::string wrong = WhatIsWrong(request, {"token", "appid", "userip", "expireby", "unixtime", "hashvalue"},
                                  {"token", "appid", "userip", "expireby", "unixtime"});
  if (wrong.empty()) tokens.erase(request["token"]);
  return Wrapped(wrong, {{"expire_result", wrong.empty()}});
}

std::string IdentityService::WhatIsWrong(const WebRequest& request, const std::vector<std::string>& keys,
                                         const std::vector<std::string>& hashed) {
  std::string wrong;
  bool sameKeys = std::equal(keys.begin(), keys.end(), request.query.begin(), request.query.end(),
                             [](const std::string& key, auto& pair) { return key == pair.first; });
  if (!sameKeys) wrong = "other query keys than expected";
  if (wrong.empty() && !hashed.empty()) {
    std::vector<std::string> fields;
    for (const std::string& key : hashed) fields.push_back(request[key]);
    fields.push_back(world.options.identitySecret);
    if (RequestHash(fields) != request["hashvalue"]) wrong = "hashvalue doesn't fit";
    if (std::abs(std::atoll(request["unixtime"].c_str()) - UnixTime()) > clockTolerance) wrong = "unixtime is too old";
  }
  if (!wrong.empty()) world.journal.Complain("identity " + request.path + ": " + wrong);
  return wrong;
}

Account* IdentityService::Owner(const WebRequest& request) {
  auto found = tokens.find(request["token"]);
  return found == tokens.end() ? nullptr : found->second;
}

std::string IdentityService::NewTicket(Account& account) {
  return Md5Text(world.options.identitySecret + account.name + std::to_string(++tickets));
}

int64_t IdentityService::UnixTime() const { return started + int64_t(world.network.Now()); }

}  // namespace localserver
