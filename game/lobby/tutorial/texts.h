#pragma once

namespace Texts {
// The instructor's texts.
constexpr int welcome = 1650, chooseCharacter = 1651, needsCharacter = 1652, chooseWeapon = 1653, needsWeapon = 1654,
              getsEmblem = 1655, hasEmblem = 1656, getsTitle = 1657, hasTitle = 1658, practise = 1659, wellDone = 1667;

constexpr int stopTutorial = 1669, stoppingCosts = 1670;
}  // namespace Texts
