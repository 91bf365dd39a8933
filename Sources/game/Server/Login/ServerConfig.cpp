/*
 * Names the settings for reflection and loads them. Load passes each host's Url, the path prefix
 * of the server check and the upload address through BackendHosts::Find, so its callers get
 * addresses ready to use.
 */
#include "Sources/game/Server/Login/ServerConfig.h"

#include "Sources/Common/Network/BackendHosts.h"
#include "engine/assets/Assets.h"

namespace Ortavia::Velodash {

REFLECT(HostInfo) {
  FIELD(Url);
  FIELD(Code);
}
REFLECT(ServerConfig::LoginSettingsData) {
  FIELD(Hosts);
  FIELD(TimeoutMs);
  FIELD(RetryDelayMs);
}
REFLECT(ServerConfig::ServerCheckRequestData) {
  FIELD(TimeoutMs);
  FIELD(DownTimeOffsetSec);
  FIELD(MetaServerPathPrefix);
}
REFLECT(ServerConfig::UploadRawDataRequestData) { FIELD(Url); }
REFLECT(ServerConfig) {
  BASE(Asset);
  FIELD(LoginSettings);
  FIELD(serverCheckRequestData);
  FIELD(uploadRawDataRequestData);
}

engine::Ref<ServerConfig> ServerConfig::Load() {
  engine::Ref<ServerConfig> written = engine::Assets::Get<ServerConfig>("Settings/ServerConfig");
  // The addresses are replaced in a copy, so the asset itself keeps them as written. Without an
  // asset the defaults hold, with no hosts.
  auto config = written ? engine::New<ServerConfig>(*written) : engine::New<ServerConfig>();
  for (HostInfo& host : config->LoginSettings.Hosts) host.Url = BackendHosts::Find(host.Url);
  for (std::string* address :
       {&config->serverCheckRequestData.MetaServerPathPrefix, &config->uploadRawDataRequestData.Url}) {
    *address = BackendHosts::Find(*address);
  }
  return config;
}

}  // namespace Ortavia::Velodash
