#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// The session server sends a game server's address (ServerIpAck) encrypted, except for its first character.
std::vector<uint8_t> EncryptAddress(std::string_view address, std::string_view password);
std::string DecryptAddress(const std::vector<uint8_t>& sent, std::string_view password);
