#pragma once

// What client, servers and bots reckon with alike in a match, in metres and seconds. What depends on the mode stands in
// modes.h.
namespace MatchRules {
constexpr float gunReach = 100, bladeReach = 3;

constexpr int grenadesCarried = 2;               // in each life
constexpr float fuse = 3;                        // of a grenade
constexpr float burstReach = 7, burstHarm = 50;  // for each metre nearer than that
constexpr float monkeyReach = 9.1f;              // of the event's widest burst
constexpr int poison = 3;                        // of the event's cloud, ten times a second

constexpr float secondsDead = 5;      // where there are no rounds
constexpr int pointsOfAKill = 5;      // where points are counted
constexpr int secondsToExplode = 45;  // for a planted charge
}  // namespace MatchRules
