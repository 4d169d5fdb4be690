#include "localserver/ciphers.h"

#include <openssl/evp.h>
#include <openssl/rand.h>
#include <openssl/rsa.h>

#include <array>
#include <memory>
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

std::vector<uint8_t> EncipheredKey(const std::vector<uint8_t>& publicKey) {
  const unsigned char* der = publicKey.data();
  std::shared_ptr<EVP_PKEY> owner(d2i_PublicKey(EVP_PKEY_RSA, nullptr, &der, static_cast<long>(publicKey.size())), EVP_PKEY_free);
  if (!owner) return {};
  std::shared_ptr<EVP_PKEY_CTX> context(EVP_PKEY_CTX_new(owner.get(), nullptr), EVP_PKEY_CTX_free);
  EVP_PKEY_encrypt_init(context.get());
  EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING);

  std::array<uint8_t, 16> key;
  RAND_bytes(key.data(), key.size());
  std::vector<uint8_t> enciphered(EVP_PKEY_get_size(owner.get()));
  size_t size = enciphered.size();
  if (EVP_PKEY_encrypt(context.get(), enciphered.data(), &size, key.data(), key.size()) <= 0) return {};
  return enciphered;
}

}  // namespace localserver
