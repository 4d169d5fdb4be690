#pragma once
#include <memory>
#include <string>
#include <string_view>

namespace engine {

struct WebTransfer;

// A request that runs in the background; poll IsDone. Destroying the last copy cancels it.
class WebRequest {
 public:
  bool IsDone() const;
  bool Failed() const;          // no reply, or one that reports an error
  int Status() const;           // 200, 404...; 0 without a reply
  std::string Text() const;     // of the reply, whatever its status; "" until it is done
  std::string Error() const;    // why there is no reply
  std::string Address() const;  // of the reply; differs from the request's after a redirect

 private:
  friend struct Web;

  std::shared_ptr<WebTransfer> transfer;
};

struct Web {
  static WebRequest Get(const std::string& address);                            // https:// only
  static WebRequest Post(const std::string& address, const std::string& form);  // NAME=VALUE&..., escaped
  static std::string Escape(std::string_view text);                             // for a part of an address
  static std::string Unescape(std::string_view part);
  static void SetLanguage(const std::string& language);  // preferred language of replies: "th"
  static void Trust(const std::string& certificate);     // a certificate authority (PEM) in addition to the system's
  static int PendingCount();  // requests without a reply, also cancelled ones until their connection is closed
  static void End();          // cancels all requests
};

}  // namespace engine
