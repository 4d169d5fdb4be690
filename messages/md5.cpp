#include "messages/md5.h"

#include <fmt/ranges.h>
#include <openssl/evp.h>

std::array<uint8_t, 16> Md5(std::string_view bytes) {
  std::array<uint8_t, 16> digest = {};
  EVP_Digest(bytes.data(), bytes.size(), digest.data(), nullptr, EVP_md5(), nullptr);
  return digest;
}

std::string Md5Text(std::string_view bytes) { return fmt::format("{:02x}", fmt::join(Md5(bytes), "")); }

std::string RequestHash(const std::vector<std::string>& fields) {
  return Md5Text(fmt::format("{}", fmt::join(fields, "|")));
}
