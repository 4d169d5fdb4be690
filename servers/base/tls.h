// Encrypted connections, with a certificate from our own authority.
#pragma once
#include <memory>
#include <string>

#include "servers/base/network.h"

struct ssl_ctx_st;

namespace servers {

class Authority {
 public:
  // `address` is where clients connect. `file` stores the authority, so that clients still trust it after a restart.
  Authority(const std::string& address, const std::string& file);

  const std::string& Certificate() const { return certificate; }  // in PEM format, for clients to trust

  // Returns the decrypted side of a connection. It lives as long as the connection.
  Stream& Secure(Stream& connection) const;

 private:
  std::string certificate;
  std::shared_ptr<ssl_ctx_st> context;
};

}  // namespace servers
