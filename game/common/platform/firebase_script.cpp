#include "game/common/platform/firebase_script.h"

#include <utility>

#include "engine/app/settings.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "messages/nonce.h"

using namespace engine;

static const Setting delay{"platform_delay", 0, 0, 1e9, "seconds after the start until the phone's services are ready"};
static const Setting shortLinks{"short_links", "https://saltyard.example/i/", "base URL of short links to the game"};
static const Setting latestVersion{"android_latest_version", "1.0",
                                   "newest version for Android phones, from the remote configuration"};
static std::string shared;

bool FirebaseScript::CF() {
  static bool isLogged = false;
  const bool isReady = Time::realNow >= delay.Number();
  if (isReady && !std::exchange(isLogged, true)) Log::Line("Firebase Connected!");
  return isReady;
}
void FirebaseScript::DynamicLinksShare() { shared = shortLinks.Text() + NewNonce().hashed.substr(0, 17); }
const std::string& FirebaseScript::DynamicLink() { return shared.empty() ? Settings::Text("store_page") : shared; }
std::string FirebaseScript::RemoteConfig() { return latestVersion.Text(); }
