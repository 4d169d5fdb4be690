#pragma once
#include <string>

#include "engine/ui/widgets.h"
#include "game/common/platform/phone_window.h"

// Lets the player share a text. Here it can be copied.
struct AndroidShare {
  static void Share(const std::string& subject, const std::string& body);
};

struct ShareWindow : PhoneWindow {
  Ref<Label> subject, body;
};
