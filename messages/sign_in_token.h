#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// The sign-in token (JWT) that the identity service's page passes to the game: the user's ID and the expiry time.
struct VarnIDLoginInfo {
  std::string sub;
  int64_t exp = 0;  // Unix time in seconds

  std::string Sign(const std::string& secret) const;
  // nullopt unless the token is signed with that secret.
  static std::optional<VarnIDLoginInfo> Read(std::string_view token, const std::string& secret);
};
