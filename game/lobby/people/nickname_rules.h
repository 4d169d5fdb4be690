#pragma once
#include <string>
#include <string_view>

// Why a nickname isn't allowed, in the player's language; empty if it is allowed.
std::string CheckNickname(std::string_view nickname);
