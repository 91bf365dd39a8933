// How an HTTP connection becomes a WebSocket. For this folder's own use.
#pragma once

#include <string>
#include <string_view>

namespace engine {

class Upgrade {
 public:
  /// For an address that begins with "http"; one that makes no sense is left to curl.
  explicit Upgrade(const std::string& address);

  const std::string& Request() const { return request_; }
  /// Why the server's answer, up to its empty line, is no consent; empty when it is one.
  std::string Refusal(std::string_view answer) const;

  /// What a server that knows the protocol answers to the key of a request.
  static std::string Consent(std::string key);

 private:
  std::string request_;
  std::string consent_;
};

}  // namespace engine
