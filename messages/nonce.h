#pragma once
#include <string>

// Ties a sign-in token to the attempt it was requested for: the account provider gets the hash, the publisher's service
// the raw value.
struct Nonce {
  std::string raw, hashed;  // hashed: SHA-256, 64 lower-case hexadecimal digits
};
Nonce NewNonce();
