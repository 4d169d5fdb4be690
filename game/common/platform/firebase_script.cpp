/*
 * Runs each request to the cloud services as a routine that polls for the answer, so the game goes
 * on even if none arrives. Callers aren't told about the end; they look at CF and DynamicLink,
 * which a failure leaves as they were.
 */
#include "game/common/platform/firebase_script.h"

#include "engine/app/settings.h"
#include "game/common/platform/cloud_services.h"

COMPONENT(FirebaseScript, Component)

static const Setting shortLinks{"short_links", "https://saltyard.example/i/",
                                "base URL of short links to the game; empty = requests for them fail"};

Routine FirebaseScript::Connect() {
  const auto available = CloudServices::Get().Start();
  co_await Until([&] { return available.IsReady(); });
  if (!*available) co_return;
  CF = true;
  Log::Detail("Firebase Connected!");
  for (const char* topic : {"All", "LIVE", "AOS"}) CloudServices::Get().Subscribe(topic);
}
Routine FirebaseScript::RequestLink() {
  const auto link = CloudServices::Get().Shorten(
      {.page = Settings::Text("store_page"), .domain = shortLinks.Text(), .package = "example.saltyard"});
  co_await Until([&] { return link.IsReady(); });
  // After a failed request, an earlier link remains usable for invitations.
  if (!link->empty()) DynamicLink = *link;
}
Routine FirebaseScript::FetchVersion() {
  const auto version = CloudServices::Get().Configuration("android_latest_version");
  co_await Until([&] { return version.IsReady(); });
  if (!version->empty()) Log::Line("android_latest_version: {}", *version);
}
