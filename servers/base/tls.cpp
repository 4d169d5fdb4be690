/*
 * Keeps a certificate authority that can outlive restarts, signs a server certificate with it and
 * wraps connections in TLS. The Authority constructor loads the stored authority or makes and
 * saves a new one, then puts a new server key and certificate into the SSL_CTX that Secure hands
 * to each SecureStream. OpenSSL never sees a socket: Receive feeds encrypted bytes into one memory
 * buffer, and Flush sends what OpenSSL has left in the other.
 */
#include "servers/base/tls.h"

#include <fcntl.h>
#include <openssl/err.h>
#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>
#include <unistd.h>

#include <cstdio>
#include <ctime>
#include <stdexcept>

namespace servers {

namespace {

template <auto free>
struct Free {
  void operator()(auto* thing) const { free(thing); }
};
constexpr long day = 24 * 3600;
constexpr long authorityLife = 20 * 365 * day;
constexpr long serverLife = 820 * day;  // some clients refuse more than 825
constexpr long clockError = 30 * day;   // certificates start this long ago, for machines whose clock is slow

using Key = std::unique_ptr<EVP_PKEY, Free<EVP_PKEY_free>>;
using OwnedCertificate = std::unique_ptr<X509, Free<X509_free>>;

// Null and 0 both count as failure, which covers functions that return a pointer, a 1 or, like
// X509_sign, a size. The message shows the oldest error in the thread's queue.
template <class Result>
Result Checked(Result result) {
  if (!result) throw std::runtime_error(std::string("OpenSSL: ") + ERR_error_string(ERR_get_error(), nullptr));
  return result;
}

// Values such as "hash" and "keyid" are computed from the two certificates in the context, so the
// certificate's public key has to be set already, and the issuer's key identifier too.
// X509_add_ext stores a copy; the original is freed here.
void AddExtension(X509* certificate, X509* issuer, int extension, const std::string& value) {
  X509V3_CTX context;
  X509V3_set_ctx_nodb(&context);
  X509V3_set_ctx(&context, issuer, certificate, nullptr, nullptr, 0);
  std::unique_ptr<X509_EXTENSION, Free<X509_EXTENSION_free>> created(
      Checked(X509V3_EXT_conf_nid(nullptr, &context, extension, value.c_str())));
  Checked(X509_add_ext(certificate, created.get(), -1));
}

// The result has no issuer, extensions or signature yet. Callers sign last, because the signature
// covers all the rest.
OwnedCertificate NewCertificate(const char* name, EVP_PKEY* key, long life) {
  OwnedCertificate created(Checked(X509_new()));
  X509_set_version(created.get(), X509_VERSION_3);
  ASN1_INTEGER_set_uint64(X509_get_serialNumber(created.get()), 1 + std::hash<std::string>()(name));
  X509_gmtime_adj(X509_getm_notBefore(created.get()), -clockError);
  // The end moves back along with the start, so the whole span stays `life`: a server certificate
  // begins 30 days ago and ends in 790 days, 820 in all.
  X509_gmtime_adj(X509_getm_notAfter(created.get()), life - clockError);
  X509_NAME_add_entry_by_txt(X509_get_subject_name(created.get()), "CN", MBSTRING_UTF8,
                             reinterpret_cast<const unsigned char*>(name), -1, -1, 0);
  X509_set_pubkey(created.get(), key);
  return created;
}

std::string ToPem(X509* certificate) {
  std::unique_ptr<BIO, Free<BIO_free_all>> memory(Checked(BIO_new(BIO_s_mem())));
  Checked(PEM_write_bio_X509(memory.get(), certificate));
  char* bytes;
  long size = BIO_get_mem_data(memory.get(), &bytes);
  return {bytes, size_t(size)};
}

// Moves data between OpenSSL's two memory buffers and the underlying connection.
class SecureStream : public Stream {
 public:
  SecureStream(Stream& connection, SSL_CTX* context) : connection(connection), ssl(Checked(SSL_new(context))) {
    incoming = BIO_new(BIO_s_mem());
    outgoing = BIO_new(BIO_s_mem());
    SSL_set_bio(ssl.get(), incoming, outgoing);
    // No call starts the handshake: SSL_read does it as the client's bytes come in.
    SSL_set_accept_state(ssl.get());
  }

  void Receive(std::string_view bytes) {
    BIO_write(incoming, bytes.data(), int(bytes.size()));
    char plain[16384];
    int count;
    while ((count = SSL_read(ssl.get(), plain, sizeof plain)) > 0)
      if (onReceived) onReceived({plain, size_t(count)});
    // Has to follow the last SSL_read directly, because it also looks at the thread's error queue.
    const int error = SSL_get_error(ssl.get(), count);
    // Even a failed read can leave handshake data or an alert to send, so this comes before
    // closing.
    Flush();
    // The queue is shared by the thread's connections; a leftover would spoil the next one's
    // SSL_get_error.
    ERR_clear_error();
    if (error != SSL_ERROR_WANT_READ) connection.Close();
  }

  void Send(std::string_view bytes) override {
    if (!bytes.empty()) SSL_write(ssl.get(), bytes.data(), int(bytes.size()));
    Flush();
  }

  void Close() override {
    SSL_shutdown(ssl.get());
    // Sends the closing message that SSL_shutdown has just put into the outgoing buffer.
    Flush();
    connection.Close();
  }

  void Abort() override { connection.Abort(); }
  uint32_t Address() const override { return connection.Address(); }
  bool IsLocal() const override { return connection.IsLocal(); }

 private:
  void Flush() {
    char* bytes;
    long size = BIO_get_mem_data(outgoing, &bytes);
    if (size > 0) connection.Send({bytes, size_t(size)});
    BIO_reset(outgoing);
  }

  Stream& connection;
  std::unique_ptr<SSL, Free<SSL_free>> ssl;
  BIO *incoming, *outgoing;  // owned by ssl
};

OwnedCertificate NewAuthority(EVP_PKEY* key) {
  OwnedCertificate authority = NewCertificate("Saltyard local servers", key, authorityLife);
  X509_set_issuer_name(authority.get(), X509_get_subject_name(authority.get()));
  AddExtension(authority.get(), authority.get(), NID_basic_constraints, "critical,CA:TRUE");
  AddExtension(authority.get(), authority.get(), NID_key_usage, "critical,keyCertSign");
  AddExtension(authority.get(), authority.get(), NID_subject_key_identifier, "hash");
  Checked(X509_sign(authority.get(), key, EVP_sha256()));
  return authority;
}

struct KeyAndCertificate {
  Key key;
  OwnedCertificate certificate;
};

// Empty if the file is missing or damaged, or if its certificate isn't valid yet or expires within a month.
KeyAndCertificate LoadAuthority(const std::string& file) {
  std::unique_ptr<BIO, Free<BIO_free_all>> stream(file.empty() ? nullptr : BIO_new_file(file.c_str(), "r"));
  KeyAndCertificate loaded;
  if (stream) {
    // Same order as in SaveAuthority: the PEM reader skips blocks of other kinds, so a certificate
    // in front of the key would be lost.
    loaded.key.reset(PEM_read_bio_PrivateKey(stream.get(), nullptr, nullptr, nullptr));
    loaded.certificate.reset(PEM_read_bio_X509(stream.get(), nullptr, nullptr, nullptr));
  }
  ERR_clear_error();
  time_t nextMonth = std::time(nullptr) + 30 * day;
  // X509_cmp_time returns 0 for a date it can't read, which fails both comparisons.
  const bool isValid = loaded.key && loaded.certificate &&
                       X509_check_private_key(loaded.certificate.get(), loaded.key.get()) == 1 &&
                       X509_cmp_current_time(X509_get0_notBefore(loaded.certificate.get())) < 0 &&
                       X509_cmp_time(X509_get0_notAfter(loaded.certificate.get()), &nextMonth) > 0;
  return isValid ? std::move(loaded) : KeyAndCertificate{};
}

// Written to a temporary file and renamed, since other servers may start at the same time. Only the owner can read the
// key.
void SaveAuthority(EVP_PKEY* key, X509* certificate, const std::string& file) {
  const std::string temporaryFile = file + "." + std::to_string(::getpid());
  const int handle = ::open(temporaryFile.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
  if (handle < 0) return;  // the authority then lasts for this run only
  bool written;
  {
    std::unique_ptr<BIO, Free<BIO_free_all>> stream(Checked(BIO_new_fd(handle, BIO_CLOSE)));
    written = PEM_write_bio_PrivateKey(stream.get(), key, nullptr, nullptr, 0, nullptr, nullptr) &&
              PEM_write_bio_X509(stream.get(), certificate);
  }
  if (!written || std::rename(temporaryFile.c_str(), file.c_str())) std::remove(temporaryFile.c_str());
}

}  // namespace

Authority::Authority(const std::string& address, const std::string& file) {
  auto [authorityKey, authority] = LoadAuthority(file);
  if (!authority) {
    authorityKey.reset(Checked(EVP_EC_gen("P-256")));
    authority = NewAuthority(authorityKey.get());
    if (!file.empty()) SaveAuthority(authorityKey.get(), authority.get(), file);
  }

  Key serverKey(Checked(EVP_EC_gen("P-256")));

  OwnedCertificate server = NewCertificate("localhost", serverKey.get(), serverLife);
  X509_set_issuer_name(server.get(), X509_get_subject_name(authority.get()));
  // Clients match the host against these names. The address has to be a numeric one, since
  // OpenSSL's IP: takes no host names.
  AddExtension(server.get(), authority.get(), NID_subject_alt_name, "DNS:localhost,IP:" + address);
  AddExtension(server.get(), authority.get(), NID_authority_key_identifier, "keyid");
  Checked(X509_sign(server.get(), authorityKey.get(), EVP_sha256()));

  certificate = ToPem(authority.get());
  context.reset(Checked(SSL_CTX_new(TLS_server_method())), SSL_CTX_free);
  SSL_CTX_set_min_proto_version(context.get(), TLS1_2_VERSION);
  Checked(SSL_CTX_use_certificate(context.get(), server.get()));
  // Fails if the key doesn't belong to the certificate set above. The context holds its own
  // references, so both locals can go.
  Checked(SSL_CTX_use_PrivateKey(context.get(), serverKey.get()));
}

Stream& Authority::Secure(Stream& connection) const {
  // Only the two callbacks on the connection own the stream, so replacing both of them would
  // destroy it.
  const auto secure = std::make_shared<SecureStream>(connection, context.get());
  connection.onReceived = [secure](std::string_view bytes) { secure->Receive(bytes); };
  connection.onClosed = [secure] {
    if (secure->onClosed) secure->onClosed();
  };
  return *secure;
}

}  // namespace servers
