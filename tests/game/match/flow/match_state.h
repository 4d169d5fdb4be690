// The state of a match and its room as one client or the servers know it, as text that tests can compare.
#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "servers/app/servers.h"

struct Place {
  float x = 0, y = 0, z = 0;
  FIELDS(x, y, z)
};
using Places = std::map<uint16_t, Place>;  // by player

// On this client, which must be in a match except for the last two.
std::string ScoreOnClient();    // with the health, the weapon and the stance of all players
std::string DetailsOnClient();  // what the servers don't know: the round, the mission and the names of the weapons
std::string PlacesOnClient();
std::string RoomOnClient();
std::string AccountOnClient();

std::string ScoreOnServers(const servers::Match& match);
Places PlacesOnServers(const servers::Match& match);
std::string RoomOnServers(const servers::Room& room);
std::string AccountOnServers(const servers::Account& account);
