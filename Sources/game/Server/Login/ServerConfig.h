// Where the game logs in, and how long it waits there.
#pragma once

#include <string>
#include <vector>

#include "engine/assets/Asset.h"

namespace Ortavia::Velodash {

/// One of the servers that know the players of a region.
struct HostInfo {
  std::string Url, Code;
  bool operator==(const HostInfo&) const = default;
  REFLECTED(HostInfo);
};

/// content/Settings/ServerConfig.json. Addresses that begin with "/" are on the game's own back end, or on
/// the one that BackendHosts names.
class ServerConfig final : public engine::Asset {
 public:
  struct LoginSettingsData {
    std::vector<HostInfo> Hosts;  // the first is preferred
    // In milliseconds.
    int TimeoutMs = 10'000;
    int RetryDelayMs = 10'000;
    REFLECTED(LoginSettingsData);
  };
  struct ServerCheckRequestData {
    int TimeoutMs = 20'000;
    int DownTimeOffsetSec = 5;  // a maintenance begins so much earlier, and ends so much later
    std::string MetaServerPathPrefix;
    REFLECTED(ServerCheckRequestData);
  };
  struct UploadRawDataRequestData {
    std::string Url;
    REFLECTED(UploadRawDataRequestData);
  };

  LoginSettingsData LoginSettings;
  ServerCheckRequestData serverCheckRequestData;
  UploadRawDataRequestData uploadRawDataRequestData;

  /// With whole addresses.
  static engine::Ref<ServerConfig> Load();

  REFLECTED(ServerConfig);
};

}  // namespace Ortavia::Velodash
