#pragma once

// Text ids of accounts, web pages and ads.
namespace Texts {
constexpr int gameAccount = 5002, socialAccount = 5003, phoneAccount = 5004, phoneSignInFailed = 5009, noPage = 5028,
              websiteFailed = 5029, signIn = 5008, cancel = 5901;

constexpr int rewardIn = 5038, filmIsOver = 5039;
constexpr int signInFailed = 3435, socialSignInFailed = 3433, unknownAccount = 3437, wrongPassword = 3438;
}  // namespace Texts
