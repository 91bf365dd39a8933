// Whom secure connections trust.
#pragma once

#include <string>

namespace engine {

/// Every connection checks the server's certificate and its name; nothing switches that off.
class Certificates {
 public:
  /// Trusts these authorities (PEM text) in place of the system's, for connections made from now on until the
  /// application ends. Empty: the system's again.
  static void SetAuthorities(std::string pem);
  static std::string Authorities();
};

}  // namespace engine
