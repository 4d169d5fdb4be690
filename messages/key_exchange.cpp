#include "messages/key_exchange.h"

#include <openssl/evp.h>
#include <openssl/rsa.h>
#include <openssl/x509.h>

namespace {
using Key = std::shared_ptr<EVP_PKEY>;

// Encrypts or decrypts, depending on the two functions.
std::optional<std::vector<uint8_t>> Crypt(const Key& key, const std::vector<uint8_t>& text, auto init, auto process) {
  std::unique_ptr<EVP_PKEY_CTX, decltype(&EVP_PKEY_CTX_free)> context(
      key ? EVP_PKEY_CTX_new(key.get(), nullptr) : nullptr, EVP_PKEY_CTX_free);
  if (!context || init(context.get()) <= 0 || EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING) <= 0)
    return {};
  std::vector<uint8_t> result(EVP_PKEY_get_size(key.get()));
  size_t size = result.size();
  if (process(context.get(), result.data(), &size, text.data(), text.size()) <= 0) return {};
  result.resize(size);
  return result;
}
}  // namespace

ClientKey::ClientKey() : key(EVP_RSA_gen(1024), EVP_PKEY_free) {}

std::vector<uint8_t> ClientKey::PublicKey() const {
  std::vector<uint8_t> bytes(i2d_PublicKey(key.get(), nullptr));
  uint8_t* at = bytes.data();
  i2d_PublicKey(key.get(), &at);
  return bytes;
}

std::optional<std::vector<uint8_t>> ClientKey::Decrypt(const std::vector<uint8_t>& enciphered) const {
  return Crypt(key, enciphered, EVP_PKEY_decrypt_init, EVP_PKEY_decrypt);
}

std::optional<std::vector<uint8_t>> Encrypt(const std::vector<uint8_t>& text, const std::vector<uint8_t>& publicKey) {
  const uint8_t* at = publicKey.data();
  Key key(d2i_PublicKey(EVP_PKEY_RSA, nullptr, &at, long(publicKey.size())), EVP_PKEY_free);
  return Crypt(key, text, EVP_PKEY_encrypt_init, EVP_PKEY_encrypt);
}
