#pragma once
#include <string>

void ShowProfile(const std::string& nickname);    // anybody's card, once it has come
void SearchProfile(const std::string& nickname);  // the same for a name that somebody typed
