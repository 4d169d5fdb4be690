#pragma once
#include <string>

// Joins the room where a friend is, also in another channel or on another server.
void JoinFriend(const std::string& nickname);
