#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace localserver {

std::string Md5(std::string_view bytes);      // 16 bytes
std::string Md5Text(std::string_view bytes);  // 32 lower-case hexadecimal digits

// A game server's address as the session server sends it: the first character plain, the others behind a key stream.
std::string HiddenAddress(const std::string& address, const std::string& password);

// A new key that only the owner of this public key can read; empty if it isn't one.
std::vector<uint8_t> EncipheredKey(const std::vector<uint8_t>& publicKey);

}  // namespace localserver
