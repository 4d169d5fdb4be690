/*
 * Wraps OpenSSL for random numbers, fingerprints, signatures and password hashes, giving all but
 * plain numbers as lower-case hexadecimal text. A password hash carries its own cost and salt, so
 * checking a password means reading those two back and hashing the candidate the same way.
 */
#include "servers/base/secrets.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>
#include <openssl/sha.h>

#include <cstring>
#include <sstream>
#include <stdexcept>

namespace servers {

namespace {

void Randomize(void* bytes, size_t size) {
  if (RAND_bytes(static_cast<unsigned char*>(bytes), int(size)) != 1)
    throw std::runtime_error("can't get random numbers");
}

std::string Digits(const unsigned char* bytes, size_t size) {
  constexpr char digits[] = "0123456789abcdef";
  std::string text;
  for (size_t i = 0; i < size; ++i) {
    text += digits[bytes[i] >> 4];
    text += digits[bytes[i] & 15];
  }
  return text;
}

std::string Hash(const std::string& password, const std::string& salt, uint32_t cost) {
  // scrypt needs about 128 * cost * blocks bytes, which is 16 MiB at a cost of 1 << 14. From 1 <<
  // 16 on, that exceeds maxMemory and the call fails.
  constexpr uint64_t blocks = 8, parallel = 1, maxMemory = 64 << 20;
  unsigned char hash[32];
  if (EVP_PBE_scrypt(password.data(), password.size(), reinterpret_cast<const unsigned char*>(salt.data()), salt.size(),
                     cost, blocks, parallel, maxMemory, hash, sizeof hash) != 1)
    throw std::runtime_error("can't hash a password at a cost of " + std::to_string(cost));
  return std::to_string(cost) + " " + salt + " " + Digits(hash, sizeof hash);
}

}  // namespace

int32_t RandomNumber() {
  uint32_t number = 0;
  while (number == 0) {
    Randomize(&number, sizeof number);
    // Clears the sign bit so that the result fits int32_t. Both 0 and 0x80000000 end up as 0 and
    // are drawn again.
    number &= 0x7fffffff;
  }
  return int32_t(number);
}

std::string RandomText(size_t bytes) {
  std::string random(bytes, 0);
  Randomize(random.data(), bytes);
  return Digits(reinterpret_cast<const unsigned char*>(random.data()), bytes);
}

std::string Fingerprint(const std::string& text) {
  unsigned char hash[SHA256_DIGEST_LENGTH];
  SHA256(reinterpret_cast<const unsigned char*>(text.data()), text.size(), hash);
  return Digits(hash, sizeof hash);
}

std::string Sign(const std::string& text, const std::string& key) {
  unsigned char signature[SHA256_DIGEST_LENGTH];
  HMAC(EVP_sha256(), key.data(), int(key.size()), reinterpret_cast<const unsigned char*>(text.data()), text.size(),
       signature, nullptr);
  return Digits(signature, sizeof signature);
}

std::string HashPassword(const std::string& password, uint32_t cost) { return Hash(password, RandomText(16), cost); }

bool IsPassword(const std::string& password, const std::string& hash) {
  uint32_t cost = 0;
  std::string salt;
  // Hash writes cost, salt and digits separated by spaces, and a hexadecimal salt contains none,
  // so two extractions get both back.
  if (!(std::istringstream(hash) >> cost >> salt)) return false;
  const std::string own = Hash(password, salt, cost);
  // CRYPTO_memcmp takes equally long wherever the texts differ, but it needs equal lengths, hence
  // the size check first.
  return own.size() == hash.size() && CRYPTO_memcmp(own.data(), hash.data(), own.size()) == 0;
}

}  // namespace servers
