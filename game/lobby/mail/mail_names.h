#pragma once
#include <string>

#include "game/ground/ui/ui_base.h"
#include "messages/mail.h"

// What a mail brings. Its title says in which tables that stands.
std::string NameOf(const XQ_MAILBOX& mail);
Asset<Picture> PictureOfGift(std::string name);  // as "Petrel (7 Days)", "Supply Key x2", "500 SP"
