// Asks the servers of all regions at once, and takes the first good answer.
#pragma once

#include "Sources/game/Server/Login/AuthenticationRequest.h"

namespace Ortavia::Velodash {

class AuthenticationProcess final : public engine::Object {
 public:
  using ILogger = RiruzuraVozav::Base::ILogger;

  AuthenticationProcess(ServerConfig::LoginSettingsData settings, engine::Ref<ILogger> logger)
      : _settings(std::move(settings)), _logger(std::move(logger)) {}

  /// None when there is no server to ask. Throws Cancelled.
  engine::Task<std::optional<VQ::Remote::CombinedAuthorizationData>> ConnectAsync(
      AuthenticationRequest::AuthenticationData data, engine::CancelToken token);
  /// Whose answer it was.
  const std::optional<HostInfo>& ConnectedHost() const { return connectedHost_; }
  /// How often the busiest server was asked.
  int AttemptsPerformed() const { return attemptsPerformed_; }

 private:
  const ServerConfig::LoginSettingsData _settings;
  const engine::Ref<ILogger> _logger;
  std::optional<HostInfo> connectedHost_;
  int attemptsPerformed_ = 0;
};

struct DeviceIdValidator {
  /// Some devices answer with zeros or dashes for an id that they don't have.
  static bool Validate(const std::string& id);
};

}  // namespace Ortavia::Velodash
