// Cryptographic random numbers, hashes and signatures.
#pragma once
#include <cstddef>
#include <cstdint>
#include <string>

namespace servers {

int32_t RandomNumber();                            // greater than 0
std::string RandomText(size_t bytes);              // `bytes` random bytes in hexadecimal
std::string Fingerprint(const std::string& text);  // SHA-256 in hexadecimal

std::string Sign(const std::string& text, const std::string& key);  // HMAC-SHA256 in hexadecimal

// A salted scrypt hash, deliberately slow (some hundredths of a second). `cost` is a power of two.
std::string HashPassword(const std::string& password, uint32_t cost);
bool IsPassword(const std::string& password, const std::string& hash);

}  // namespace servers
