// SP in place of prizes that the player already owns permanently. The servers send the amount before the prize.
#pragma once
#include <string>

// The amount for the latest prize. 0 for other prizes, and after the first call.
int TakeSpInstead();

// "You have this already: 500 SP instead", for the screen that shows the prize. Empty for 0.
std::string SpInsteadText(int sp);
