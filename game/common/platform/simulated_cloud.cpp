/*
 * Stands in for a phone's cloud services on machines without any. Start gives a result that
 * becomes true after a configurable delay; short links and configuration values are answered
 * immediately, the latter from the game's own settings.
 */
#include "engine/app/settings.h"
#include "game/common/data/singleton.h"
#include "game/common/platform/cloud_services.h"
#include "messages/nonce.h"

static const Setting delay{"platform_delay", 0, 0, 1e9, "seconds after the start until the phone's services are ready"};
static const Setting latestVersion{"android_latest_version", "1.0",
                                   "newest version for Android phones, from the remote configuration"};

namespace {

// Cloud services for machines without any.
struct SimulatedCloud : MonoSingleTon<SimulatedCloud>, CloudServices {
  AsyncResult<bool> Start() override {
    AsyncResult<bool> available;
    Run(Prepare(available));
    return available;
  }
  void Subscribe(const std::string& topic) override { Log::Detail("subscribed to the push messages for " + topic); }
  AsyncResult<std::string> Shorten(const Link& link) override {
    // Without a domain the link is empty, which lets callers meet a failure. Otherwise 17
    // characters of a fresh nonce make it differ from call to call.
    return Answer(link.domain.empty() ? "" : link.domain + NewNonce().hashed.substr(0, 17));
  }
  AsyncResult<std::string> Configuration(const std::string& key) override { return Answer(Settings::Text(key)); }

 private:
  static Routine Prepare(AsyncResult<bool> available) {
    // Counted from the start of the game, not from this call, so a late call may not wait at all.
    co_await Until([] { return Time::realNow >= delay.Number(); });
    available.Set(true);
  }
  static AsyncResult<std::string> Answer(const std::string& text) {
    AsyncResult<std::string> answer;
    // Already set when the caller receives it, so callers must also cope with results that are
    // complete from the beginning.
    answer.Set(text);
    return answer;
  }
};
COMPONENT(SimulatedCloud, Component)

}  // namespace

CloudServices& CloudServices::Get() { return *SimulatedCloud::Instance(); }
