#pragma once

// Text ids of the HUD.
namespace Texts {
constexpr int noMainWeapon = 5726, firstTo = 5744;
constexpr int toAll = 2721, toTeam = 2722;  // shown before the sender's name
}  // namespace Texts
