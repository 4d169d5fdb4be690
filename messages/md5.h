#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

std::array<uint8_t, 16> Md5(std::string_view bytes);
std::string Md5Text(std::string_view bytes);  // 32 lower-case hexadecimal digits

// Signs a request to the identity service: the fields in the order of the request, then the application's secret.
std::string RequestHash(const std::vector<std::string>& fields);
