#include "localserver/ciphers.h"

#include <openssl/evp.h>

#include <array>
#include <cstdint>
#include <numeric>

namespace localserver {

namespace {

std::string Rc4(std::string_view key, std::string text) {
  std::array<uint8_t, 256> state;
  std::iota(state.begin(), state.end(), 0);
  for (int i = 0, j = 0; i < 256; i++) {
    j = (j + state[i] + static_cast<uint8_t>(key[i % key.size()])) & 255;
    std::swap(state[i], state[j]);
  }
  int i = 0, j = 0;
  for (char& letter : text) {
    i = (i + 1) & 255;
    j = (j + state[i]) & 255;
    std::swap(state[i], state[j]);
    letter = static_cast<char>(letter ^ state[(state[i] + state[j]) & 255]);
  }
  return text;
}

}  // namespace

std::string Md5(std::string_view bytes) {
  std::string digest(16, 0);
  EVP_Digest(bytes.data(), bytes.size(), reinterpret_cast<unsigned char*>(digest.data()), nullptr, EVP_md5(), nullptr);
  return digest;
}

std::string Md5Text(std::string_view bytes) {
  std::string text;
  for (unsigned char byte : Md5(bytes)) {
    text += "0123456789abcdef"[byte >> 4];
    text += "0123456789abcdef"[byte & 15];
  }
  return text;
}

std::string HiddenAddress(const std::string& address, const std::string& password) {
  return address.substr(0, 1) + Rc4(Md5(password), address.substr(1));
}

}  // namespace localserver
