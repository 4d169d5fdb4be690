#pragma once
#include <string>
#include <string_view>

// Why nobody may be called so, in the player's language; empty when the name is a good one.
std::string WhatIsWrongWith(std::string_view nickname);
