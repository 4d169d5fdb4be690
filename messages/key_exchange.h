#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

// The client's key pair: RSA with 1024 bits, texts padded by PKCS#1 v1.5.
class ClientKey {
 public:
  ClientKey();  // takes about 20 ms: not within a frame

  std::vector<uint8_t> PublicKey() const;  // as sent in ConnectionReq, always 140 bytes

  // What somebody enciphered with the public key. A damaged text gives nothing or, with newer libraries, random bytes.
  std::optional<std::vector<uint8_t>> Decipher(const std::vector<uint8_t>& enciphered) const;

 private:
  std::shared_ptr<struct evp_pkey_st> key;
};

// The server's side; nothing if the public key is none or the text is too long for it.
std::optional<std::vector<uint8_t>> Encipher(const std::vector<uint8_t>& text, const std::vector<uint8_t>& publicKey);
