#pragma once

// Match rules shared by client, servers and bots, in metres and seconds. Rules that depend on the mode are in modes.h.
namespace MatchRules {
constexpr float gunReach = 100, bladeReach = 3;

constexpr int grenadesCarried = 2;               // per life
constexpr float fuse = 3;                        // of a grenade
constexpr float burstReach = 7, burstHarm = 50;  // damage for each metre inside that radius
constexpr float monkeyReach = 9.1f;              // largest explosion radius in the event mode
constexpr int poison = 3;                        // damage of the event mode's poison cloud, ten times a second

constexpr float secondsDead = 5;      // respawn delay in modes without rounds
constexpr int pointsOfAKill = 5;      // in modes that count points
constexpr int secondsToExplode = 45;  // of a planted charge
}  // namespace MatchRules
