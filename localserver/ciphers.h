#pragma once
#include <string>
#include <string_view>

namespace localserver {

std::string Md5(std::string_view bytes);      // 16 bytes
std::string Md5Text(std::string_view bytes);  // 32 lower-case hexadecimal digits

// A game server's address as the session server sends it: the first character plain, the others behind a key stream.
std::string HiddenAddress(const std::string& address, const std::string& password);

}  // namespace localserver
