#pragma once
#include <string>

#include "game/common/ui/ui_base.h"
#include "messages/mail.h"

// The name of what a mail contains. The mail's title decides which tables are searched.
std::string NameOf(const XQ_MAILBOX& mail);
Asset<Picture> PictureOfGift(std::string name);  // accepts "Petrel (7 Days)", "Supply Key x2", "500 SP"
