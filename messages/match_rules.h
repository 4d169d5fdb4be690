#pragma once

// Match rules shared by client, servers and bots, in metres and seconds. Rules that depend on the mode are in modes.h.
namespace MatchRules {
constexpr float gunRange = 100, meleeRange = 3;

constexpr int maxGrenades = 2;  // per life
constexpr float grenadeFuse = 3;
constexpr float explosionRadius = 7, explosionDamagePerMetre = 50;  // damage for each metre inside that radius
constexpr float maxEventExplosionRadius = 9.1f;                     // largest explosion radius in the event mode
constexpr int poisonDamage = 3;  // damage of the event mode's poison cloud, ten times a second

constexpr float respawnDelay = 5;     // in modes without rounds
constexpr int pointsPerKill = 5;      // in modes that count points
constexpr int secondsToExplode = 45;  // of a planted bomb
}  // namespace MatchRules
