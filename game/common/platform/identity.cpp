/*
 * Signs players in at the identity service through web requests with JSON replies. SignIn
 * exchanges a name and password digest for a code and the code for a token; AutoLogin starts with
 * a stored token and renews it if necessary. Both end in OwnerOf, which finds the uid that belongs
 * to the token. Most requests go through AskSigned, which first fetches the service's time and
 * then adds a hash. Failed requests yield an empty object, whose values read as empty or false, so
 * that callers need no separate error path. Alternatively, a web page signs the player in, and
 * UserFromPage reads its token.
 */
#include "game/common/platform/identity.h"

#include <nlohmann/json.hpp>

#include "engine/app/settings.h"
#include "engine/web/web.h"
#include "game/common/data/calendar.h"
#include "game/common/platform/java_plugin.h"
#include "messages/md5.h"
#include "messages/sign_in_token.h"

static const Setting identityUrl{"identity_url", "https://127.0.0.1:27932", "URL of the identity service"};
static const Setting identitySecret{"identity_secret", "5d8e7e8c1f79313884706bdb93e35fc6",
                                    "secret that signs requests to the identity service"};
static const Setting accountUrl{"account_url", "", "URL of the sign-in page; empty = identity_url"};
static const Setting landingUrl{"landing_url", "", "URL of the page after a sign-in; empty = identity_url"};

namespace {

using Json = nlohmann::json;
using Query = std::vector<std::pair<std::string, std::string>>;

const std::string application = "10", client = "8214";

// Reads a value from a reply. If it is missing or has another type, the result is empty.
template <class T>
T Get(const Json& reply, const char* path) {
  const Json::json_pointer pointer(path);
  // This test must come first, because operator[] on a constant Json requires that the element
  // exists.
  if (!reply.contains(pointer)) return {};
  const Json& value = reply[pointer];
  // Numbers are compared as double before the conversion: as an int, 3000000000 would not fit and
  // therefore gives 0, as does 7.5, which isn't an integer.
  if constexpr (std::is_same_v<T, std::string>) return value.is_string() ? value.get<T>() : T{};
  else if constexpr (std::is_same_v<T, bool>) return value.is_boolean() && value.get<T>();
  else
    return value.is_number_integer() && std::abs(value.get<double>()) < double(std::numeric_limits<T>::max())
               ? value.get<T>()
               : T{};
}

// Returns an empty object if there is no valid answer.
RoutineOf<Json> Ask(std::string path, Query query, double timeout = 10) {
  std::string address = identityUrl.Text() + "/" + path;
  // The exchange yields '?' for the first parameter and '&' for the others, as in "?a=1&b=2".
  char separator = '?';
  for (auto& [key, value] : query) address += std::exchange(separator, '&') + key + "=" + Web::Escape(value);
  const WebRequest request = Web::Get(address);
  const double deadline = Time::realNow + timeout;
  co_await Until([&] { return request.IsDone() || Time::realNow > deadline; });
  // With false as the third argument, text that isn't JSON causes no exception but a discarded
  // value, which isn't an object.
  Json reply = Json::parse(request.Text(), nullptr, false);
  co_return reply.is_object() ? reply : Json::object();
}

// The service's time, in seconds since 1970. If it doesn't answer, the last one it gave.
RoutineOf<std::time_t> FetchTime() {
  static std::time_t last = 0;
  // Two random numbers of seven digits each make the address differ from call to call, so that no
  // cache answers with an old time.
  const auto digits = [] { return std::to_string(1000000 + Random::Below(7000000)); };
  const std::string uncached = digits() + digits();
  const Json reply = co_await Ask("platformtools/v1.0/get/UNIXTimeNow", {{"p", uncached}});
  const auto now = Get<std::time_t>(reply, "/UNIXTime");
  if (now) Calendar::Set(last = now);
  co_return last;
}

// The player's IP address as the service sees it; empty if the answer takes too long.
RoutineOf<std::string> FetchIpAddress() {
  static std::string ip;
  // An address is kept for the rest of the run, while a failure is tried again at the next call.
  // The wait is limited to 3 seconds because callers continue without the address.
  if (ip.empty()) ip = Get<std::string>(co_await Ask("platformtools/v1.0/get/UserIP", {}, 3), "/IP");
  co_return ip;
}

// Signed requests contain the time and a hash that requires the secret. Unless `hashed` is given, the hash covers the
// query's values in their order.
RoutineOf<Json> AskSigned(std::string path, Query query, std::vector<std::string> hashed = {}) {
  const std::string time = std::to_string(co_await FetchTime());
  // This must happen before unixtime joins the query, or the time would be hashed twice.
  if (hashed.empty())
    for (auto& [key, value] : query) hashed.push_back(value);
  // The time and the secret come last in the hash. Only the time is also added to the query; the
  // secret itself isn't sent.
  hashed.insert(hashed.end(), {time, identitySecret.Text()});
  query.insert(query.end(), {{"unixtime", time}, {"hashvalue", RequestHash(hashed)}});
  co_return co_await Ask(path, query);
}

// The profile can list several applications with a uid for each. AppID must be a string: for a
// number, Get returns "", which doesn't match.
std::string UserIdIn(const Json& profile) {
  if (!profile.contains("data")) return "";
  for (const Json& one : profile["data"])
    if (Get<std::string>(one, "/AppID") == application) return Get<std::string>(one, "/UID");
  return "";
}

std::string NewToken(const Json& reply) {
  return Get<bool>(reply, "/result") ? Get<std::string>(reply, "/data/token") : "";
}
// True in the token's last days, and on the first day after it has expired.
bool isRenewToken(int remainMinute) {
  constexpr int minutesADay = 24 * 60, RenewTokenRemainDay = 7;
  // The division rounds toward zero, so -1439 minutes still give day 0 and -1440 give -1. At the
  // other end, 11519 minutes give 7 days and renew the token, while 11520 give 8 and don't.
  const int days = remainMinute / minutesADay;
  return days >= 0 && days <= RenewTokenRemainDay;
}

RoutineOf<Identity::Account> OwnerOf(std::string token) {
  // NewToken returns "" after a failure, and callers pass that on unchecked. It ends here as an
  // empty account, without a request.
  if (token.empty()) co_return Identity::Account{};
  // The hash takes the token before the application, unlike the query, so its values are listed
  // separately.
  const Json reply = co_await AskSigned("platform/v2/get_profile/full/client",
                                        {{"appid", application}, {"token", token}}, {token, application});
  const std::string uid = UserIdIn(reply);
  if (!Get<bool>(reply, "/result") || uid.empty()) co_return Identity::Account{};
  co_return Identity::Account{token, uid};
}

}  // namespace

RoutineOf<Identity::Account> Identity::SignIn(std::string name, std::string passwordDigest, std::string email) {
  const std::string ip = co_await FetchIpAddress();
  Json reply = co_await Ask("WCF_VNH_Platform_V2_Authentication/WCF_VNH_Platform_V2_Authentication.svc/json",
                            {{"username", name},
                             {"passwordMD5", passwordDigest},
                             {"email", email},
                             {"toappID", application},
                             {"userIP", ip}});
  if (!Get<bool>(reply, "/result/result")) co_return Account{.error = Get<std::string>(reply, "/result/errormsg")};

  // The code is read from the first reply before the assignment replaces it.
  reply = co_await AskSigned("platform/v2/get_token/client", {{"code", Get<std::string>(reply, "/code/code")},
                                                              {"appid", application},
                                                              {"deviceid", JavaPlugin::GetUniqueIdntifier()}});
  co_return co_await OwnerOf(NewToken(reply));
}

RoutineOf<Identity::Account> Identity::AutoLogin(std::string token) {
  Json reply = co_await AskSigned("platform/v2/validate_token/client", {{"token", token}, {"appid", application}});
  if (!Get<bool>(reply, "/response/result") || !Get<bool>(reply, "/data/isvalid"))
    co_return Account{.error = Get<std::string>(reply, "/response/remark")};
  // A missing RemainMinute reads as 0, so the token is renewed in that case too.
  if (isRenewToken(Get<int>(reply, "/data/RemainMinute"))) {
    const std::string ip = co_await FetchIpAddress();
    reply = co_await AskSigned(
        "platform/v2/renew_platform_token/client",
        {{"token", token}, {"appid", application}, {"userip", ip}, {"renewby", JavaPlugin::GetUniqueIdntifier()}});
    token = NewToken(reply);
  }
  co_return co_await OwnerOf(token);
}

// The time itself isn't needed here: FetchTime also sets the calendar.
Routine Identity::UpdateCalendar() { co_await FetchTime(); }

RoutineOf<Identity::Profile> Identity::RequestProfile(std::string token) {
  using P = Profile;
  static constexpr std::string P::*entries[] = {
      // in the order of their ProfileKeyID, from 1
      &P::FirstName,   &P::LastName, &P::Birthday, &P::Gender,  &P::TelNumber, &P::CitizenID, &P::CodeName,
      &P::Nationality, &P::Address,  &P::City,     &P::ZipCode, &P::Email,     &P::Avatar,    &P::AccoutType};
  const std::string ip = co_await FetchIpAddress(), everything = "0";
  const Json reply =
      co_await AskSigned("platform/v2/get_userprofile/client",
                         {{"token", token}, {"appid", application}, {"profileid", everything}, {"userip", ip}});
  Profile profile;
  if (!Get<bool>(reply, "/result") || !reply.contains("data")) co_return profile;
  for (const Json& one : reply["data"]) {
    const int key = Get<int>(one, "/ProfileKeyID");
    // Key 3 selects entries[2], the birthday. Keys outside 1 to 14 are skipped, and so is a
    // missing one, which reads as 0.
    if (key >= 1 && key <= int(std::size(entries))) profile.*entries[key - 1] = Get<std::string>(one, "/ProfileValue");
  }
  co_return profile;
}

// Takes a copy of the account, so the caller can clear its own while this routine still waits for
// replies.
Routine Identity::SignOut(Account ended) {
  const std::string ip = co_await FetchIpAddress();
  co_await AskSigned("platform/v2/force_expire_platform_token/client",
                     {{"token", ended.token}, {"appid", application}, {"userip", ip}, {"expireby", ended.uid}});
}

// A server with the same secret can compute this hash again to check the id.
std::string Identity::ProofOf(const std::string& id) { return RequestHash({id, identitySecret.Text()}); }

// The page ends an earlier session, asks the player to sign in, and passes the result to the game.
std::string Identity::SignInPage() {
  const std::string &account = accountUrl.Text().empty() ? identityUrl.Text() : accountUrl.Text(),
                    &landing = landingUrl.Text().empty() ? identityUrl.Text() : landingUrl.Text();
  const std::string form = account + "/signin?client_id=" + client + "&redirect_uri=" + landing +
                           "/authenticate_v3/VarnIDbyNative.aspx&state=" + application;
  // The form's address has a query of its own. Unescaped, its redirect_uri and state would become
  // parameters of the signout request.
  return account + "/signout?client_id=" + client + "&return_to=" + Web::Escape(form);
}
RoutineOf<Identity::PageUser> Identity::UserFromPage(std::string pageToken) {
  const auto info = VarnIDLoginInfo::Read(pageToken, identitySecret.Text());
  if (!info) co_return PageUser{.error = "Varn ID invalid token"};
  // The token ends at exp itself: with exp 1000, a time of 999 is accepted and 1000 isn't.
  if (co_await FetchTime() >= info->exp) co_return PageUser{.error = "Varn ID token expired"};
  co_return PageUser{info->sub};
}
