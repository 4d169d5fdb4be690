#include "messages/nonce.h"

#include <fmt/ranges.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <array>
#include <stdexcept>

Nonce NewNonce() {
  std::array<uint8_t, 16> random;
  if (RAND_bytes(random.data(), int(random.size())) != 1) throw std::runtime_error("no random numbers");
  random[6] = uint8_t((random[6] & 0x0f) | 0x40);  // marks a random UUID (version 4)
  random[8] = uint8_t((random[8] & 0x3f) | 0x80);
  Nonce nonce{fmt::format("{:02x}", fmt::join(random, "")), ""};
  for (size_t at : {8, 13, 18, 23}) nonce.raw.insert(at, "-");
  std::array<uint8_t, 32> hash;
  EVP_Digest(nonce.raw.data(), nonce.raw.size(), hash.data(), nullptr, EVP_sha256(), nullptr);
  nonce.hashed = fmt::format("{:02x}", fmt::join(hash, ""));
  return nonce;
}
