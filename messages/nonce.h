#pragma once
#include <string>

// Ties an answer to the attempt that it is for: whoever vouches for the player is told the one, his account the other.
struct Nonce {
  std::string raw, hashed;  // SHA-256, 64 lower-case hexadecimal digits
};
Nonce NewNonce();
