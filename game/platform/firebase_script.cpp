#include "game/platform/firebase_script.h"

#include "engine/app/settings.h"
#include "engine/core/time.h"

using namespace engine;

static const Setting delay{"platform_delay", 0, 0, 1e9, "seconds after the start until the phone's services are ready"};

bool FirebaseScript::CF() { return Time::realNow >= delay.Number(); }
