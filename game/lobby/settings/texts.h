#pragma once

// Text ids of the settings, the account and support requests.
namespace Texts {
constexpr int logOut = 1722, wantToLogOut = 1727, deleteAccount = 5349, accountNotDeleted = 5356;

constexpr int saved = 25, layoutSaved = 1203;  // layout of a match's touch buttons

constexpr int support = 2701, letterSent = 2708, letterNotSent = 2709, enterDate = 2710, enterAmount = 2711,
              describeProblem = 2713, enterOrder = 2717;
}  // namespace Texts
