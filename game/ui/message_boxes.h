#pragma once
#include "game/ui/ui_manager.h"

struct Label;  // of engine/ui

ENUM(TextUIType, int, Netwrok = 10, None)
ENUM(LoadingType, int, Network, Loading, Login)

using ButtonCallback = std::function<void(bool isOK)>;

// The message box. There is one; a new message replaces the old, except a lost connection's, which stays until it is
// answered. The buttons close the box first and call back then, so that the answer may open the next.
void OpenTextUI(Text title, Text text);
void OpenTextUI(Text title, Text text, TextUIType type, ButtonCallback answer);
void OpenTextUI(Text title, Text text, Text yes, Text no, ButtonCallback answer);

// The spinner that covers the screen until a reply comes. `Loading` gives up after 10 seconds with a message.
void OpenLoadingUI(LoadingType type);  // also when it is open already
void ShowLoading();                    // unless it is open
void CloseLoading();

void OpenNoticeUI(Text title, Text text);
