#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

// The client's key pair: 1024-bit RSA with PKCS#1 v1.5 padding.
class ClientKey {
 public:
  ClientKey();  // takes about 20 ms, too long for a frame

  std::vector<uint8_t> PublicKey() const;  // as sent in ConnectionReq, always 140 bytes

  // Decrypts what was encrypted with the public key. Damaged data gives nullopt or, with newer OpenSSL versions, random
  // bytes.
  std::optional<std::vector<uint8_t>> Decrypt(const std::vector<uint8_t>& enciphered) const;

 private:
  std::shared_ptr<struct evp_pkey_st> key;
};

// The server's side. Returns nullopt if the public key is invalid or the text is too long for it.
std::optional<std::vector<uint8_t>> Encrypt(const std::vector<uint8_t>& text, const std::vector<uint8_t>& publicKey);
