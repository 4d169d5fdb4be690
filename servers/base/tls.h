// Encrypted connections, with a certificate from an authority of our own.
#pragma once
#include <memory>
#include <string>

#include "servers/base/network.h"

struct ssl_ctx_st;

namespace servers {

class Authority {
 public:
  // The address that clients will ask for; and the file that keeps the authority, so that who trusts it still does
  // after the next start.
  Authority(const std::string& address, const std::string& file);

  const std::string& Certificate() const { return certificate; }  // PEM: what clients must trust

  // The plain side of an encrypted connection. It lives as long as the connection.
  Stream& Secure(Stream& connection) const;

 private:
  std::string certificate;
  std::shared_ptr<ssl_ctx_st> context;
};

}  // namespace servers
