/*
 * Reads HTTP requests from connections and answers them through the function registered for their
 * path. Listen gives a connection a Client that its callbacks share; Receive collects bytes until
 * a head and its form are complete, Answer picks the route, and Send applies a simulated fault or
 * writes the answer. Replies may come after the connection has closed, so code that runs later
 * checks Client::stream for null first.
 */
#include "servers/base/web_server.h"

#include "messages/utf8.h"

namespace servers {

namespace {

constexpr size_t maxRequestSize = 8 << 10;  // bytes of the head, and of the form

std::string DecodeUrl(std::string_view text) {
  std::string plain;
  for (size_t i = 0; i < text.size(); ++i) {
    // An escape needs two characters after the sign: "%41" gives "A", while a cut-off "%4" stays
    // as it is.
    if (text[i] == '%' && i + 2 < text.size()) {
      plain += char(std::strtol(std::string(text.substr(i + 1, 2)).c_str(), nullptr, 16));
      i += 2;
    } else {
      plain += text[i] == '+' ? ' ' : text[i];
    }
  }
  return ValidUtf8(plain);
}

WebRequest ParseAddress(std::string_view address) {
  // A missing separator counts as one at the end, and splitting comes before decoding, so an
  // escaped & or = stays in its value. "/a?x=1&y" gives the path "/a", x = "1" and an empty y.
  const size_t question = std::min(address.find('?'), address.size());
  WebRequest request{.path = DecodeUrl(address.substr(0, question))};
  for (size_t at = question + 1; at < address.size();) {
    const size_t end = std::min(address.find('&', at), address.size());
    const std::string_view pair = address.substr(at, end - at);
    const size_t equals = std::min(pair.find('='), pair.size());
    request.query.emplace_back(DecodeUrl(pair.substr(0, equals)),
                               equals < pair.size() ? DecodeUrl(pair.substr(equals + 1)) : "");
    at = end + 1;
  }
  return request;
}

std::string Header(const std::string& head, const std::string& name) {
  const std::string start = "\r\n" + name + ": ";
  const size_t at = head.find(start), from = at + start.size();
  // For the last header the second find returns npos, and substr then takes all that's left.
  return at == head.npos ? "" : head.substr(from, head.find("\r\n", from) - from);
}

std::string ToHttp(const WebAnswer& answer) {
  return "HTTP/1.1 " + std::to_string(answer.status) + (answer.status == 200 ? " OK" : " Error") +
         "\r\nContent-Type: " + answer.type + "\r\nContent-Length: " + std::to_string(answer.body.size()) + "\r\n\r\n" +
         answer.body;
}

}  // namespace

struct WebServer::Client {
  Stream* stream;  // null once closed
  std::string unread;
  int held = 0;
  bool hasAsked = false;  // since the last check
};

std::string WebRequest::operator[](std::string_view key) const {
  for (auto& [name, value] : query)
    if (name == key) return value;
  return "";
}

uint16_t WebServer::Listen(const std::string& address, uint16_t port) {
  return network.Listen(address, port, [this](Stream& connection) {
    Stream& stream = authority ? authority->Secure(connection) : connection;
    const auto client = std::make_shared<Client>(Client{&stream, "", 0});
    CloseIfIdle(client);
    stream.onReceived = [this, client](std::string_view bytes) { Receive(client, bytes); };
    stream.onClosed = [this, client] {
      client->stream = nullptr;
      // A slow answer still under way sees the null stream and leaves the counts alone, so nothing
      // is subtracted twice.
      held -= client->held;
    };
  });
}

// Closes connections that have been silent for a while, since the number of file handles is limited.
void WebServer::CloseIfIdle(const std::weak_ptr<Client>& of) {
  constexpr double timeout = 30;
  network.After(timeout, [this, of] {
    const auto client = of.lock();
    if (!client || !client->stream) return;
    // A complete request since the last check buys another 30 seconds: after one at second 1, the
    // check at 30 keeps the connection and the one at 60 aborts it. Held requests exempt it, so
    // simulated silence can last.
    if (!std::exchange(client->hasAsked, false) && !client->held) return client->stream->Abort();
    CloseIfIdle(client);
  });
}

void WebServer::OnDeferred(const std::string& path, const std::string& server, const std::string& request,
                           std::function<void(const WebRequest&, const Reply&)> answer) {
  routes[path] = {server, ShortName(request), std::move(answer)};
}

void WebServer::Receive(const std::shared_ptr<Client>& client, std::string_view bytes) {
  constexpr const char* endOfHead = "\r\n\r\n";
  client->unread += bytes;
  if (const size_t end = client->unread.find(endOfHead); client->stream && end != std::string::npos) {
    const std::string head = client->unread.substr(0, end);
    // "GET /a HTTP/1.1" has its spaces at 3 and 6, so the address is 2 characters from 4. A
    // missing Content-Length gives 0.
    const size_t from = head.find(' '), to = head.find(' ', from + 1),
                 length = std::strtoul(Header(head, "Content-Length").c_str(), nullptr, 10);
    const bool isKnown = head.starts_with("GET ") || head.starts_with("POST ");
    if (!isKnown || to == head.npos || length > maxRequestSize) return client->stream->Close();
    if (client->unread.size() < end + 4 + length) return;  // the rest of the form hasn't arrived yet
    std::string address = head.substr(from + 1, to - from - 1);
    // "/a?x=1" with the form "y=2" becomes "/a?x=1&y=2", so one parser handles both.
    if (length) address += (address.find('?') == address.npos ? "?" : "&") + client->unread.substr(end + 4, length);
    client->unread.erase(0, end + 4 + length);
    client->hasAsked = true;
    WebRequest request = ParseAddress(address);
    request.language = Header(head, "Accept-Language").substr(0, 2);
    request.address = client->stream->Address();
    request.isLocal = client->stream->IsLocal();
    Answer(client, request);
    // Clients wait for each answer. Many requests at once would keep others waiting.
    if (client->stream && client->unread.find(endOfHead) != std::string::npos) return client->stream->Close();
  }
  // Stops a head that never ends: 2 * 8192 = 16384 bytes.
  if (client->stream && client->unread.size() > 2 * maxRequestSize) client->stream->Close();
}

void WebServer::Answer(const std::shared_ptr<Client>& client, const WebRequest& request) {
  const auto route = routes.find(request.path);
  if (route == routes.end()) return client->stream->Send(ToHttp({"not found\n", "text/plain", 404}));
  // The reference stays valid for late replies: routes are never erased, and a std::map doesn't
  // move its entries.
  route->second.answer(request, [this, client, &of = route->second](const WebAnswer& answer) {
    if (client->stream) Send(client, of, answer);
  });
}

void WebServer::Send(const std::shared_ptr<Client>& client, const Route& route, WebAnswer answer) {
  switch (faults.Of(route.server, route.request)) {
    case SimulatedFault::Silent:
      // Stays counted until the connection closes, which also keeps CloseIfIdle away from it.
      CountHeld(*client, 1);
      return;
    case SimulatedFault::Slow:
      CountHeld(*client, 1);
      return network.After(slowSeconds, [this, client, text = ToHttp(answer)] {
        if (!client->stream) return;
        CountHeld(*client, -1);
        client->stream->Send(text);
      });
    case SimulatedFault::Cut: {
      const std::string text = ToHttp(answer);
      // Leaves out half the body and one byte more, so that even an empty body is cut: of 10
      // bytes, 4 are sent.
      client->stream->Send(text.substr(0, text.size() - answer.body.size() / 2 - 1));
      return client->stream->Close();
    }
    case SimulatedFault::Rubbish:
      answer.body = Rubbish(answer.body.size());
      break;
    case SimulatedFault::Full:
    case SimulatedFault::Refuse:
      answer = {"", "text/plain", 503};
      break;
    case SimulatedFault::Lossy:
    case SimulatedFault::Dead:
    case SimulatedFault::None:
      break;
  }
  client->stream->Send(ToHttp(answer));
}

// The client's own count lets onClosed take exactly its share off the total.
void WebServer::CountHeld(Client& client, int requests) {
  client.held += requests;
  held += requests;
}

}  // namespace servers
