// Asks the server of one region who the player is.
#pragma once

#include "Sources/NetClient/AuthorizationModels.h"
#include "Sources/game/Server/Login/ServerConfig.h"
#include "Sources/game/Services/BaseUnityJsonWebRequest.h"

namespace Ortavia::Velodash {

class AuthenticationRequest final : public BaseUnityJsonWebRequest {
 public:
  struct AuthenticationData {
    std::string AppId, Version;
    int Revision = 0;
    std::string Platform;
    std::string UserId;  // a secret
  };

  AuthenticationRequest(HostInfo host, int timeoutMs, int retryDelayMs, engine::Ref<ILogger> logger);

  /// Once. Tries until there is an answer that holds, or the token is cancelled.
  engine::Task<> Send(AuthenticationData data, engine::CancelToken token);

  const HostInfo& Host() const { return host_; }
  int AttemptsPerformed() const { return attemptsPerformed_; }
  /// None before, and after the token was cancelled.
  const std::optional<VQ::Remote::CombinedAuthorizationData>& Result() const { return result_; }

 private:
  bool TryParseResponse(const engine::HttpRequest& request);

  const HostInfo host_;
  const int timeoutMs_, retryDelayMs_;
  int attemptsPerformed_ = 0;
  std::optional<VQ::Remote::CombinedAuthorizationData> result_;
};

}  // namespace Ortavia::Velodash
