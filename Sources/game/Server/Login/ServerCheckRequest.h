// Asks whether the game server is closed for maintenance.
#pragma once

#include "Sources/game/Server/Login/ServerConfig.h"
#include "Sources/game/Services/BaseUnityJsonWebRequest.h"

namespace Ortavia::Velodash {

struct ServerCheckResponseModel {
  int WorkStatus = 0;  // 0: it works
  // In Unix seconds; 0: none is announced.
  int64_t NextStartDownTimeSec = 0, NextEndDownTimeSec = 0;
  REFLECTED(ServerCheckResponseModel);
};

class ServerCheckRequest final : public BaseUnityJsonWebRequest {
 public:
  ServerCheckRequest(engine::Ref<ILogger> logger, std::string_view serverId,
                     ServerConfig::ServerCheckRequestData settings);

  /// False when it can't be told: then nobody should be kept out.
  engine::Task<bool> ConnectAsync();
  bool IsServerInMaintenance() const;
  int GetServerMaintenanceRemainingTimeSec() const;
  /// Then it is to be asked again. Ends quietly with Dispose.
  engine::Task<> WaitServerMaintenance();

 private:
  const ServerConfig::ServerCheckRequestData _settings;
  const std::string address_;
  std::optional<ServerCheckResponseModel> response_;
};

}  // namespace Ortavia::Velodash
