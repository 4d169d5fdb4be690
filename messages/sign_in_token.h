#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// What the identity service's page hands to the game: who has signed in there, and until when that counts.
struct VarnIDLoginInfo {
  std::string sub;
  int32_t exp = 0;  // seconds since 1970

  std::string Sign(const std::string& secret) const;
  // None unless it is signed with that secret, whatever else it claims.
  static std::optional<VarnIDLoginInfo> Read(std::string_view token, const std::string& secret);
};
