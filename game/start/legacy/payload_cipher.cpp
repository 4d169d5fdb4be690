#include "game/start/legacy/payload_cipher.h"

#include <openssl/evp.h>

#include <memory>

static std::string Apply(std::string text, std::string key, bool encrypts) {
  constexpr size_t block = 16;
  text.resize((text.size() + block - 1) / block * block);
  key.resize(block);
  const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(EVP_CIPHER_CTX_new(),
                                                                               EVP_CIPHER_CTX_free);
  const auto bytes = [](std::string& of) { return reinterpret_cast<unsigned char*>(of.data()); };
  EVP_CipherInit_ex(cipher.get(), EVP_aes_128_ecb(), nullptr, bytes(key), nullptr, encrypts);
  EVP_CIPHER_CTX_set_padding(cipher.get(), 0);
  std::string result(text.size(), '\0');
  int size = 0;
  EVP_CipherUpdate(cipher.get(), bytes(result), &size, bytes(text), int(text.size()));
  return result;
}
std::string RijndaelEncrypt(std::string text, std::string key) { return Apply(std::move(text), std::move(key), true); }
std::string RijndaelDecrypt(std::string encrypted, std::string key) {
  std::string text = Apply(std::move(encrypted), std::move(key), false);
  return text.substr(0, text.find_last_not_of('\0') + 1);
}
