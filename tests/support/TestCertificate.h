#pragma once

#include <openssl/ssl.h>

#include <memory>
#include <string>

/// The certificate of a server on this machine, signed by an authority that is made for it and known to
/// nobody.
struct TestCertificate {
  enum class Fault { None, OtherHost, Expired };
  explicit TestCertificate(Fault fault = Fault::None);

  std::string authority;  // PEM
  std::unique_ptr<SSL_CTX, void (*)(SSL_CTX*)> context{SSL_CTX_new(TLS_server_method()), SSL_CTX_free};
};
