// Requests as texts, for the debug log.
#pragma once

#include <string>
#include <string_view>

namespace engine {
class HttpRequest;
}

struct NetworkExtensions {
  /// The request line, the headers and the body. Credentials, cookies, and parameters and members of the body
  /// whose names speak of secrets are masked.
  static std::string ToStringDetailed(const engine::HttpRequest& request);
  /// A body, JSON or a form, for the log.
  static std::string WithoutSecrets(const std::string& body);
  /// "my%20car" for "my car": a value in an address.
  static std::string EscapeParameter(std::string_view value);
};
