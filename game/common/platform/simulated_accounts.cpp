/*
 * Simulates the sign-in services of a phone. Each service hands its request to the one
 * SimulatedAccounts component, whose routine takes the account from the preferences, a setting,
 * the proof's token or a window, and then sets the AsyncResult that the caller already holds. The
 * preferences keep the signed-in account until SignOut. All services share one routine handle, so
 * a new request or a sign-out ends the pending one, whichever service it belongs to.
 */
#include "game/common/platform/simulated_accounts.h"

#include <thread>

#include "engine/app/preferences.h"
#include "engine/app/settings.h"
#include "engine/core/text.h"
#include "game/common/data/language.h"
#include "game/common/platform/texts.h"

COMPONENT(SimulatedAccounts, Component)
COMPONENT(AccountWindow, PhoneWindow, title, account)

static const Setting googleAccount{"google_account", "", "email address that the phone's account window proposes"};
static const Setting facebookAccount{"facebook_account", "", "the same for the social network"};
static const Setting appleAccount{"apple_account", "", "the same for an iPhone"};
static const Setting answers{
    "account_answers", "",
    "simulated answers without windows, such as \"google=yes facebook=cancel apple=refuse firebase=silent\""};
static const Setting delay{"account_delay", 0, 0, 3600, "seconds until an account service answers"};

AccountServices AccountServices::Get() {
  using Service = SimulatedAccounts::Service;
  // Static because the returned struct is used after this call and running routines keep pointers
  // to the services.
  static Service google("google", "google_account", Texts::phoneAccount),
      facebook("facebook", "facebook_account", Texts::socialAccount),
      apple("apple", "apple_account", Texts::phoneAccount), firebase("firebase", "", 0);
  return {google, facebook, apple, firebase};
}

// ---- the signed-in accounts, which the phone remembers, not the game

static std::string KeyOf(const SimulatedAccounts::Service& service) { return std::string("phone's ") + service.name; }

std::string SimulatedAccounts::Service::SignedInAs() const { return Preferences::Text(KeyOf(*this)); }
void SimulatedAccounts::Service::SignOut() {
  // Otherwise a pending sign-in could store its account again after the deletion below.
  Instance()->asking.Stop();
  Preferences::Delete(KeyOf(*this));
  Preferences::Save();
}
void SimulatedAccounts::Service::SetName(const std::string&) { Log::Detail(fmt::format("{}: new name ***", name)); }
void SimulatedAccounts::Service::Activate() { Log::Detail(fmt::format("{}: the game is being used", name)); }
AsyncResult<AccountService::Answer> SimulatedAccounts::Service::SignIn(const Proof& proof) {
  if (!proof.permissions.empty()) Log::Detail(fmt::format("{}: requested permissions: {}", name, proof.permissions));
  AsyncResult<Answer> answer;
  SimulatedAccounts& all = *Instance();
  // The caller of a request that is stopped here gets no answer any more.
  all.asking.Stop();
  all.asking = all.Run(all.SignIn(this, proof, answer));
  return answer;
}

static std::string PlannedAnswer(std::string_view name) {
  // For "facebook" in "google=yes facebook=cancel", the first round cuts off "google=yes" and
  // finds another name; the second leaves "cancel" in one, which is returned. An empty result
  // means that nothing is planned.
  for (std::string_view rest = answers.Text(); !rest.empty();) {
    std::string_view one = NextPart(rest, " ");
    if (NextPart(one, "=") == name) return std::string(one);
  }
  return "";
}
// An account that isn't an email address stands for a player who keeps the address private.
static AccountService::Answer As(const std::string& account) {
  // "kim@home" becomes the email address, with "kim" as the last value. Plain "kim" has no email
  // address, and substr up to npos keeps it whole.
  const size_t at = account.find('@');
  const bool isMail = at != account.npos;
  return {AccountService::Answer::SignedIn, account, isMail ? account : "", account, account.substr(0, at)};
}

Routine SimulatedAccounts::SignIn(Service* service, AccountService::Proof proof, AsyncResult<Answer> answer) {
  // A service without a setting never asks the player but takes the account from the proof's
  // token.
  const bool asksPlayer = *service->setting;
  const std::string planned = PlannedAnswer(service->name);
  std::string account = asksPlayer ? service->SignedInAs() : proof.token;
  const bool isSignedIn = !account.empty();
  // A remembered account comes first; the setting is only a proposal for the window.
  if (!isSignedIn && asksPlayer) account = Settings::Text(service->setting);
  Answer given = As(account);
  // Any other planned word, such as "yes", accepts the account found above without a window.
  if (planned == "cancel") given = {Answer::Cancelled};
  else if (planned == "refuse") given = {Answer::Refused};
  else if (planned.empty() && !isSignedIn) given = co_await AskPlayer(service, account);
  co_await Seconds(delay.Number());
  // The result stays unset, so callers can be tested against a service that never answers.
  if (planned == "silent") co_return;
  // Stored before the answer is set, so that SignedInAs is already right for code that reacts to
  // it.
  if (asksPlayer && given.kind == Answer::SignedIn) Preferences::SetText(KeyOf(*service), given.id);
  std::thread([&] { answer.Set(given); }).join();  // phones call back on their own threads
}
RoutineOf<AccountService::Answer> SimulatedAccounts::AskPlayer(Service* service, std::string proposed) {
  const Ref<AccountWindow> window = PhoneWindow::Open<AccountWindow>("Core/AccountWindow");
  window->title->SetText(GetText(service->title, true));
  window->account->SetText(proposed);
  const PhoneWindow::Answer answer = co_await PhoneWindow::Answered(window);
  // Closing the window is a cancellation, whereas failing or confirming an empty account counts as
  // a refusal.
  if (answer == PhoneWindow::Cancel) co_return Answer{Answer::Cancelled};
  const std::string account = window ? std::string(Trim(window->account->text)) : "";
  if (answer != PhoneWindow::Yes || account.empty()) co_return Answer{Answer::Refused};
  co_return As(account);
}
