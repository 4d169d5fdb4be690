#pragma once
#include <string>

#include "engine/ui/widgets.h"
#include "game/ground/platform/phone_window.h"

// Lets the player choose with whom to share something. Here he can copy it.
struct AndroidShare {
  static void Share(const std::string& subject, const std::string& body);
};

struct ShareWindow : PhoneWindow {
  Ref<Label> subject, body;
};
