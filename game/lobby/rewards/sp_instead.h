// SP in place of prizes that the player already owns permanently. The servers send the amount before the prize.
#pragma once
#include <string>

// "You have this already: 500 SP instead", for the screen that shows the prize. Empty for other prizes, and after the
// first call.
std::string TakeSpInsteadText();
