#pragma once

#include <string>

/// The certificate of a server on this machine, signed by an authority that is made for it and known to
/// nobody. All of it is PEM.
struct TestCertificate {
  enum class Fault { None, OtherHost, Expired };
  explicit TestCertificate(Fault fault = Fault::None);

  std::string authority, certificate, key;
};
