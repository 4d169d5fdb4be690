#pragma once
#include <memory>
#include <string>
#include <string_view>

namespace engine {

struct WebTransfer;

// A request that goes on beside the frames; step routines look whether it is done. Forgetting it ends it.
class WebRequest {
 public:
  bool IsDone() const;
  bool Failed() const;          // no answer, or one that reports an error
  int Status() const;           // 200, 404...; 0 without an answer
  std::string Text() const;     // of the answer, whatever its status; "" until it is done
  std::string Error() const;    // why there is no answer
  std::string Address() const;  // whose answer it is: perhaps another one than was asked

 private:
  friend struct Web;

  std::shared_ptr<WebTransfer> transfer;
};

struct Web {
  static WebRequest Get(const std::string& address);                            // only https://
  static WebRequest Post(const std::string& address, const std::string& form);  // NAME=VALUE&..., escaped
  static std::string Escape(std::string_view text);                             // for a part of an address
  static std::string Unescape(std::string_view part);
  static void Speak(const std::string& language);     // "th": servers may answer in it
  static void Trust(const std::string& certificate);  // an authority (PEM) beside those of the system
  static int Open();                                  // requests that have no answer yet
};

}  // namespace engine
