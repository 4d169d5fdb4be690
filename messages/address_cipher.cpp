#include "messages/address_cipher.h"

#include <algorithm>
#include <numeric>

#include "messages/md5.h"
#include "messages/utf8.h"

namespace {
// Encrypts or decrypts all characters but the first with RC4, which is symmetric.
void ApplyRc4(std::string& address, std::string_view password) {
  std::array<uint8_t, 16> key = Md5(password);
  std::array<uint8_t, 256> state;
  std::iota(state.begin(), state.end(), 0);
  for (uint8_t i = 0, j = 0;; ++i) {
    j += state[i] + key[i % key.size()];
    std::swap(state[i], state[j]);
    if (i == 255) break;
  }
  uint8_t i = 0, j = 0;
  for (size_t at = 1; at < address.size(); ++at) {
    j += state[++i];
    std::swap(state[i], state[j]);
    address[at] ^= state[uint8_t(state[i] + state[j])];
  }
}
}  // namespace

std::vector<uint8_t> EncryptAddress(std::string_view address, std::string_view password) {
  std::string text(address);
  ApplyRc4(text, password);
  std::vector<uint8_t> sent(text.begin(), text.end());
  sent.push_back(0);
  return sent;
}

std::string DecryptAddress(const std::vector<uint8_t>& sent, std::string_view password) {
  if (sent.empty()) return {};
  std::string address(sent.begin(), sent.end() - 1);  // the last byte is the terminating zero, which isn't encrypted
  ApplyRc4(address, password);
  std::erase(address, '\0');
  return ValidUtf8(address);
}
