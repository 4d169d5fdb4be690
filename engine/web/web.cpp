/*
 * Runs HTTPS requests in the background and hands their replies to the game. Post fills a
 * WebTransfer, shares it between the returned request and the worker, and wakes the worker's
 * thread, which runs the curl transfers. That thread writes the reply and then sets `done`; the
 * request reads the reply only after that. Dropping all copies of a request cancels it, because
 * the worker then holds the last reference.
 */
#include "web.h"

#include <curl/curl.h>
#include <fmt/format.h>

#include <algorithm>
#include <atomic>
#include <charconv>
#include <cstdlib>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/core/time.h"

namespace engine {
namespace {
constexpr double timeout = 20;  // seconds for a complete reply
constexpr size_t maxBytes = 16 << 20;
constexpr const char* protocols = "https";
}  // namespace

struct WebTransfer {
  std::string address, certificate, form, language;
  double deadline = Time::realNow + timeout;  // on the game's clock, which tests may drive
  std::atomic<bool> done = false;             // until then, the fields below belong to the worker thread
  long status = 0;
  std::string text, error, finalAddress;
  CURL* handle = nullptr;
  curl_slist* headers = nullptr;
};

namespace {
using Transfer = std::shared_ptr<WebTransfer>;

// Whether the host is an IP address. Such servers are on this machine or the local network, out of reach for proxies.
bool HasIpAddress(const std::string& url) {
  // A host of digits and dots ends at a port, a path or the end of the text; a name stops the
  // search at its first letter.
  const size_t end = url.find_first_not_of("0123456789.", std::string_view("https://").size());
  return end == url.npos || url[end] == ':' || url[end] == '/';
}

size_t Receive(char* bytes, size_t size, size_t count, void* to) {
  auto& text = *static_cast<std::string*>(to);
  // Returning less than was received makes curl abort the transfer, which Finish then records as
  // an error.
  if (text.size() + size * count > maxBytes) return 0;
  text.append(bytes, size * count);
  return size * count;
}

// Runs all transfers on one thread of its own, because checking a certificate would hold up a frame.
class Worker {
 public:
  Worker() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    multi = curl_multi_init();
    thread = std::thread([this] { Work(); });
  }
  ~Worker() {
    ending = true;
    curl_multi_wakeup(multi);
    thread.join();
    // After the join no other thread uses the list, so no lock is needed. The handles must leave
    // the multi handle before its cleanup.
    for (Transfer& t : transfers) Release(t);
    curl_multi_cleanup(multi);
  }
  void Add(Transfer transfer) {
    {
      std::lock_guard lock(mutex);
      transfers.push_back(std::move(transfer));
    }
    curl_multi_wakeup(multi);
  }
  int PendingCount() {
    std::lock_guard lock(mutex);
    // The list itself holds one reference, so a count above 1 means that a request still waits. A
    // dropped one counts until its handle is released.
    return int(std::count_if(transfers.begin(), transfers.end(),
                             [](const Transfer& t) { return !t->done && (t.use_count() > 1 || t->handle); }));
  }

 private:
  void Begin(WebTransfer& t) {
    t.handle = curl_easy_init();
    curl_easy_setopt(t.handle, CURLOPT_URL, t.address.c_str());
    if (HasIpAddress(t.address)) curl_easy_setopt(t.handle, CURLOPT_PROXY, "");  // ignores those of the environment
    curl_easy_setopt(t.handle, CURLOPT_PROTOCOLS_STR, protocols);
    curl_easy_setopt(t.handle, CURLOPT_REDIR_PROTOCOLS_STR, protocols);
    curl_easy_setopt(t.handle, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(t.handle, CURLOPT_MAXREDIRS, 5L);
    curl_easy_setopt(t.handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(t.handle, CURLOPT_QUICK_EXIT, 1L);  // doesn't wait for the DNS lookup of a cancelled request
    curl_easy_setopt(t.handle, CURLOPT_TIMEOUT_MS, long(timeout * 1000));
    curl_easy_setopt(t.handle, CURLOPT_WRITEFUNCTION, Receive);
    curl_easy_setopt(t.handle, CURLOPT_WRITEDATA, &t.text);
    curl_easy_setopt(t.handle, CURLOPT_PRIVATE, &t);
    if (!t.language.empty()) t.headers = curl_slist_append(nullptr, ("Accept-Language: " + t.language).c_str());
    curl_easy_setopt(t.handle, CURLOPT_HTTPHEADER, t.headers);
    // curl doesn't copy the form, so it has to stay unchanged in the transfer until Release.
    // Setting it also turns the GET into a POST.
    if (!t.form.empty()) curl_easy_setopt(t.handle, CURLOPT_POSTFIELDS, t.form.c_str());
    if (!t.certificate.empty()) {
      curl_blob certificate{t.certificate.data(), t.certificate.size(), CURL_BLOB_NOCOPY};
      curl_easy_setopt(t.handle, CURLOPT_CAINFO_BLOB, &certificate);
    }
    curl_multi_add_handle(multi, t.handle);
  }
  void Release(const Transfer& t) {
    if (!t->handle) return;
    curl_multi_remove_handle(multi, t->handle);
    curl_easy_cleanup(t->handle);
    // Freed after the handle, because curl uses the list without copying it.
    curl_slist_free_all(t->headers);
    t->handle = nullptr;
  }
  void Finish(CURL* handle, CURLcode result) {
    WebTransfer* t = nullptr;
    curl_easy_getinfo(handle, CURLINFO_PRIVATE, &t);
    // CURLE_OK means that a reply arrived, whatever its status: a 404 ends up here too, with an
    // empty error.
    if (result == CURLE_OK) {
      curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &t->status);
      const char* address = nullptr;
      if (!curl_easy_getinfo(handle, CURLINFO_EFFECTIVE_URL, &address) && address) t->finalAddress = address;
    } else {
      t->error = curl_easy_strerror(result);
    }
    // Must come last: from here on, the game's thread may read the other fields.
    t->done = true;
  }
  void Work() {
    while (!ending) {
      {
        std::lock_guard lock(mutex);
        std::erase_if(transfers, [this](const Transfer& t) {
          // With a count of 1, only this list refers to the transfer, so no request can take it up
          // again while it is released.
          const bool isOver = t->done || t.use_count() == 1;
          if (isOver) Release(t);
          else if (!t->handle) Begin(*t);
          return isOver;
        });
      }
      int running = 0, left = 0;
      curl_multi_perform(multi, &running);
      while (CURLMsg* message = curl_multi_info_read(multi, &left))
        if (message->msg == CURLMSG_DONE) Finish(message->easy_handle, message->data.result);
      // Waits for network activity, a wakeup or one second. Dropping a request sends no wakeup, so
      // cancelling it can take that long.
      curl_multi_poll(multi, nullptr, 0, 1000, nullptr);
    }
  }

  CURLM* multi = nullptr;
  std::mutex mutex;  // guards `transfers`
  std::vector<Transfer> transfers;
  std::atomic<bool> ending = false;
  std::thread thread;
};
std::unique_ptr<Worker> worker;  // null until the first request

std::string trustedCertificate, preferredLanguage;
}  // namespace

bool WebRequest::IsDone() const { return !transfer || transfer->done || Time::realNow > transfer->deadline; }
bool WebRequest::Failed() const { return IsDone() && (Status() < 200 || Status() > 299); }
// Tests `done` and not the deadline, because after a timeout the worker may still be writing the
// reply. Text and Address rely on this: a status of 0 keeps them from reading it.
int WebRequest::Status() const { return transfer && transfer->done ? int(transfer->status) : 0; }
std::string WebRequest::Text() const { return Status() ? transfer->text : ""; }
std::string WebRequest::Error() const {
  return !transfer ? "" : transfer->done ? transfer->error : IsDone() ? "timed out" : "";
}
std::string WebRequest::Address() const { return Status() ? transfer->finalAddress : ""; }

WebRequest Web::Get(const std::string& address) { return Post(address, ""); }
WebRequest Web::Post(const std::string& address, const std::string& form) {
  WebRequest request;
  request.transfer = std::make_shared<WebTransfer>();
  request.transfer->address = address;
  request.transfer->form = form;
  request.transfer->language = preferredLanguage;
  request.transfer->certificate = trustedCertificate;
  if (!worker) {
    worker = std::make_unique<Worker>();
    // Registered after the Worker has initialised curl, because exit handlers run in reverse
    // order.
    [[maybe_unused]] static const int registered = std::atexit(End);  // runs before OpenSSL's own cleanup
  }
  // Last, because the worker thread may begin the transfer immediately.
  worker->Add(request.transfer);
  return request;
}
std::string Web::Escape(std::string_view text) {
  std::string escaped;
  // As unsigned char, bytes above 127 stay valid for isalnum. Slashes are escaped too, so this
  // suits single values, not whole addresses: `a b/c` becomes `a%20b%2Fc`.
  for (unsigned char c : text) {
    if (std::isalnum(c) || std::string_view("-._~").find(char(c)) != std::string_view::npos) escaped += char(c);
    else escaped += fmt::format("%{:02X}", c);
  }
  return escaped;
}
std::string Web::Unescape(std::string_view part) {
  std::string text;
  for (size_t i = 0; i < part.size(); ++i) {
    unsigned code = 0;
    const char* digits = part.data() + i + 1;
    // Both digits must be hexadecimal, otherwise the percent sign stays as it is: `a%20b%zz`
    // becomes `a b%zz`.
    const bool escaped =
        part[i] == '%' && i + 2 < part.size() && std::from_chars(digits, digits + 2, code, 16).ptr == digits + 2;
    text += escaped ? char(code) : part[i] == '+' ? ' ' : part[i];
    if (escaped) i += 2;
  }
  return text;
}
// Post copies the language and the certificate into each transfer, so a change affects later
// requests only, and the worker thread never reads these globals.
void Web::SetLanguage(const std::string& language) { preferredLanguage = language; }
void Web::Trust(const std::string& certificate) { trustedCertificate = certificate; }
int Web::PendingCount() { return worker ? worker->PendingCount() : 0; }
void Web::End() { worker = nullptr; }
}  // namespace engine
