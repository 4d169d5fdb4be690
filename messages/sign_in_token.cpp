#include "messages/sign_in_token.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>

#include <nlohmann/json.hpp>
#include <vector>

using Json = nlohmann::json;

namespace {

constexpr std::string_view alphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";

std::string ToBase64(std::string_view bytes) {
  std::string text;
  uint32_t bits = 0;
  int count = 0;
  for (const char c : bytes) {
    bits = bits << 8 | uint8_t(c);
    for (count += 8; count >= 6; count -= 6) text += alphabet[bits >> (count - 6) & 63];
  }
  if (count) text += alphabet[bits << (6 - count) & 63];
  return text;
}
std::optional<std::string> FromBase64(std::string_view text) {
  std::string bytes;
  uint32_t bits = 0;
  int count = 0;
  for (const char c : text) {
    const size_t value = alphabet.find(c);
    if (value == alphabet.npos) return {};
    bits = bits << 6 | uint32_t(value);
    if ((count += 6) >= 8) bytes += char(bits >> (count -= 8));
  }
  return bytes;
}

std::string SignatureOf(std::string_view text, const std::string& secret, const EVP_MD* hash) {
  unsigned char bytes[EVP_MAX_MD_SIZE];
  unsigned length = 0;
  HMAC(hash, secret.data(), int(secret.size()), reinterpret_cast<const unsigned char*>(text.data()), text.size(), bytes,
       &length);
  return {reinterpret_cast<char*>(bytes), length};
}
Json Object(std::string_view part) {
  const auto text = FromBase64(part);
  Json read = text ? Json::parse(*text, nullptr, false) : Json();
  return read.is_object() ? read : Json::object();
}
std::string TextIn(const Json& object, const char* key) {
  const auto found = object.find(key);
  return found != object.end() && found->is_string() ? found->get<std::string>() : "";
}
const EVP_MD* HashNamed(const std::string& name) {  // null for others, such as "none"
  return name == "HS256" ? EVP_sha256() : name == "HS384" ? EVP_sha384() : name == "HS512" ? EVP_sha512() : nullptr;
}

}  // namespace

std::string VarnIDLoginInfo::Sign(const std::string& secret) const {
  const std::string signedPart =
      ToBase64(R"({"alg":"HS256","typ":"JWT"})") + "." + ToBase64(Json{{"sub", sub}, {"exp", exp}}.dump());
  return signedPart + "." + ToBase64(SignatureOf(signedPart, secret, EVP_sha256()));
}

std::optional<VarnIDLoginInfo> VarnIDLoginInfo::Read(std::string_view token, const std::string& secret) {
  const size_t payload = token.find('.') + 1, signature = token.find('.', payload) + 1;
  if (!payload || !signature) return {};
  const EVP_MD* hash = HashNamed(TextIn(Object(token.substr(0, payload - 1)), "alg"));
  const auto given = FromBase64(token.substr(signature));
  if (!hash || !given) return {};
  const std::string expected = SignatureOf(token.substr(0, signature - 1), secret, hash);
  if (given->size() != expected.size() || CRYPTO_memcmp(given->data(), expected.data(), expected.size()) != 0)
    return {};

  const Json claims = Object(token.substr(payload, signature - 1 - payload));
  VarnIDLoginInfo info{TextIn(claims, "sub")};
  if (info.sub.empty()) return {};
  const auto expiry = claims.find("exp");
  const bool isDate = expiry != claims.end() && expiry->is_number() && expiry->get<double>() > 0;
  if (isDate) info.exp = int64_t(std::min(expiry->get<double>(), 1e15));
  return info;
}
