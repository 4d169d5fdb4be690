/*
 * Gives the tests a plain blocking client for the servers' TCP messages and a small web client.
 * RawClient feeds received bytes into frames and takes whole packets out, so a packet may arrive
 * in pieces or together with others. WebGet sends one request over a BIO, with or without TLS, and
 * reads until the announced length has arrived.
 */
#include "raw_client.h"

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <openssl/ssl.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

RawClient::RawClient(const std::string& address, uint16_t port) : socket(::socket(AF_INET, SOCK_STREAM, 0)) {
  sockaddr_in endpoint{};
  endpoint.sin_family = AF_INET;
  endpoint.sin_port = htons(port);
  inet_pton(AF_INET, address.c_str(), &endpoint.sin_addr);
  if (connect(socket, reinterpret_cast<sockaddr*>(&endpoint), sizeof endpoint) != 0)
    throw std::runtime_error("cannot connect to " + address);
  const int atOnce = 1;  // as the game does; otherwise a second message may still be queued when the servers seem idle
  setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &atOnce, sizeof atOnce);
}

RawClient::~RawClient() {
  if (socket >= 0) close(socket);
}

// MSG_NOSIGNAL turns writing to a closed connection into an error; otherwise SIGPIPE would end the
// whole test process.
void RawClient::SendBytes(const std::vector<uint8_t>& bytes) { send(socket, bytes.data(), bytes.size(), MSG_NOSIGNAL); }

// Packets with another id are dropped on the way, so callers must ask for packets in the order of
// arrival. Those behind the match stay in frames for the next call. The time limit applies to each
// wait, not to the whole call, and a timeout, a closed connection and an error all give an empty
// result.
std::optional<Packet> RawClient::Receive(uint16_t id, int milliseconds) {
  while (true) {
    while (auto packet = frames.Next())
      if (packet->id == id) return packet;
    uint8_t bytes[4096];
    pollfd readable{socket, POLLIN, 0};
    ssize_t count = poll(&readable, 1, milliseconds) > 0 ? recv(socket, bytes, sizeof bytes, 0) : 0;
    if (count <= 0) return {};
    frames.Feed({bytes, size_t(count)});
  }
}

// Reads and discards data until recv reports the end or an error; silence for the given time means
// that the connection is still open.
bool RawClient::Closed(int milliseconds) {
  uint8_t bytes[4096];
  pollfd readable{socket, POLLIN, 0};
  while (poll(&readable, 1, milliseconds) > 0)
    if (recv(socket, bytes, sizeof bytes, 0) <= 0) return true;
  return false;
}

std::string Setting(const servers::Servers& servers, const std::string& name) {
  for (auto& [key, value] : servers.ClientSettings())
    if (key == name) return value;
  throw std::runtime_error("no setting " + name);
}

static std::shared_ptr<BIO> ConnectSecurely(const std::string& host, const std::string& trustedCertificate) {
  std::shared_ptr<SSL_CTX> context(SSL_CTX_new(TLS_client_method()), SSL_CTX_free);
  // The length -1 makes OpenSSL read up to the terminating zero, which std::string provides.
  std::shared_ptr<BIO> text(BIO_new_mem_buf(trustedCertificate.data(), -1), BIO_free);
  std::shared_ptr<X509> trusted(PEM_read_bio_X509(text.get(), nullptr, nullptr, nullptr), X509_free);
  X509_STORE_add_cert(SSL_CTX_get_cert_store(context.get()), trusted.get());
  SSL_CTX_set_verify(context.get(), SSL_VERIFY_PEER, nullptr);

  std::shared_ptr<BIO> connection(BIO_new_ssl_connect(context.get()), BIO_free_all);
  SSL* ssl;
  BIO_get_ssl(connection.get(), &ssl);
  // The certificate has to be valid for this IP address, which is the host without its port. The
  // handshake runs only with the first write, so a mismatch shows up in WebGet as an empty answer.
  X509_VERIFY_PARAM_set1_ip_asc(SSL_get0_param(ssl), host.substr(0, host.find(':')).c_str());
  BIO_set_conn_hostname(connection.get(), host.c_str());
  return connection;
}
// The URL needs a slash after the host, since the path starts there. A failed connection or an
// incomplete answer gives an empty string.
std::string WebGet(const std::string& url, const std::string& trustedCertificate) {
  std::string rest = url.substr(url.find("//") + 2), host = rest.substr(0, rest.find('/'));
  const auto connection = url.starts_with("https") ? ConnectSecurely(host, trustedCertificate)
                                                   : std::shared_ptr<BIO>(BIO_new_connect(host.c_str()), BIO_free_all);
  std::string request = "GET " + rest.substr(rest.find('/')) + " HTTP/1.1\r\nHost: " + host + "\r\n\r\n", answer;
  if (BIO_write(connection.get(), request.data(), int(request.size())) <= 0) return "";

  size_t body = 0, length = 0;
  while (!body || answer.size() < body + length) {
    char bytes[4096];
    int count = BIO_read(connection.get(), bytes, sizeof bytes);
    if (count <= 0) return "";
    answer.append(bytes, count);
    // The body starts 4 characters after the start of the blank line's mark, and 16 is the length
    // of the header name with its colon and space. As body is no longer 0, an announced length of
    // 0 ends the loop at once.
    if (size_t end = answer.find("\r\n\r\n"); !body && end != answer.npos) {
      body = end + 4;
      length = std::stoul(answer.substr(answer.find("Content-Length: ") + 16));
    }
  }
  return answer.substr(body);
}
