#include "game/start/legacy/trials.h"

#include <openssl/evp.h>

#include <glm/gtc/constants.hpp>
#include <nlohmann/json.hpp>
#include <numeric>

#include "game/common/scenes/util.h"
#include "messages/numbers.h"

std::vector<int> TestScean() {
  std::vector<int> list(100);
  std::iota(list.begin(), list.end(), 1);
  int front = 0;
  for (const int from : {30, 15, 40}) {
    std::rotate(list.begin() + front, list.begin() + from, list.begin() + from + 1);
    ++front;
  }
  return list;
}

double webViewTest(std::string_view version) {
  const size_t dot = version.find('.'), second = dot == version.npos ? dot : version.find('.', dot + 1);
  return ReadNumber<double>(version.substr(0, second)).value_or(0);
}

std::string GetLanguageText(const std::string& source) {
  std::vector<std::string> args;
  int id = 0;
  if (source.starts_with("$$")) {
    for (size_t at = 2, end; at < source.size(); at = end + 2) {
      end = std::min(source.find("$$", at), source.size());
      if (end > at) args.push_back(source.substr(at, end - at));
    }
    if (args.empty()) return source;
    id = ReadNumber<int>(args[0]).value_or(0);
    args.erase(args.begin());
  } else if (const auto key = nlohmann::json::parse(source, nullptr, false);
             key.is_object() && key.contains("index") && key["index"].is_number_integer()) {
    id = key["index"];
    for (const auto& arg : key.value("args", nlohmann::json::array()))
      args.push_back(arg.is_string() ? arg.get<std::string>() : arg.dump());
  }
  return id > 0 ? UIUtil::GetLanguageText(id, args) : source;
}

std::string Rijndael(std::string text, std::string key, bool encrypts) {
  constexpr size_t block = 16;
  text.resize((text.size() + block - 1) / block * block);
  key.resize(block);
  const auto bytes = reinterpret_cast<unsigned char*>(text.data());
  EVP_CIPHER_CTX* cipher = EVP_CIPHER_CTX_new();
  EVP_CipherInit_ex(cipher, EVP_aes_128_ecb(), nullptr, reinterpret_cast<unsigned char*>(key.data()), nullptr,
                    encrypts);
  EVP_CIPHER_CTX_set_padding(cipher, 0);
  int size = 0;
  EVP_CipherUpdate(cipher, bytes, &size, bytes, int(text.size()));
  EVP_CIPHER_CTX_free(cipher);
  return text;
}

static float Angle(glm::vec3 a, glm::vec3 b) {
  if (glm::length(a) == 0 || glm::length(b) == 0) return 0;
  return glm::degrees(std::acos(std::clamp(glm::dot(glm::normalize(a), glm::normalize(b)), -1.f, 1.f)));
}

varnidSDKPlugin::varnidSDKPlugin(const Eye& eye, glm::vec3 object) {
  constexpr float range = 3;
  const glm::vec3 high = eye.up * glm::dot(glm::vec3(0, 2, 0), eye.up);  // two units up, along the camera's up axis
  const auto onPlane = [&](glm::vec3 point) {
    const glm::vec3 way = point - eye.position;
    return eye.position + way * (range / glm::dot(way, eye.forward));
  };
  const auto seen = [&](glm::vec3 point) { return glm::vec3(glm::dot(point, eye.right), glm::dot(point, eye.up), 0); };
  if (glm::dot(object - eye.position, eye.forward) <= 0) return;  // not visible behind the camera

  // Corners of the box: bottom right, bottom left, top left, top right.
  const std::array around = {onPlane(object + eye.right), onPlane(object - eye.right),
                             onPlane(object - eye.right + high), onPlane(object + eye.right + high)};
  for (size_t i = 0; i < around.size(); ++i) {
    const glm::vec3 before = around[i], corner = around[(i + 1) % 4], after = around[(i + 2) % 4];
    corners[i] = fmt::format("{:.1f} : {:.1f}", Angle(seen(corner) - seen(before), seen(after) - seen(corner)),
                             Angle(corner - before, after - corner));
  }
  const glm::vec3 min = seen(around[1]), max = seen(around[3]), centre = seen(eye.position + eye.forward * range);
  inTarget = centre.x > min.x && centre.y > min.y && centre.x < max.x && centre.y < max.y;
}
