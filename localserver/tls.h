// Encrypted connections, with a certificate from an authority that exists only as long as the servers run.
#pragma once
#include <memory>
#include <string>

#include "localserver/network.h"

struct ssl_ctx_st;

namespace localserver {

class Authority {
 public:
  explicit Authority(const std::string& address);  // the address that clients will ask for

  const std::string& Certificate() const { return certificate; }  // PEM: what clients must trust

  // The plain side of an encrypted connection. It lives as long as the connection.
  Stream& Secure(Stream& connection) const;

 private:
  std::string certificate;
  std::shared_ptr<ssl_ctx_st> context;
};

}  // namespace localserver
