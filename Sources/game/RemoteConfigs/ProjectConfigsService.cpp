/*
 * Holds the live configs that remote files may replace, and the player's A/B test state. The
 * constructor looks up each replaceable name once and registers what it finds; ApplyConfigs later
 * imports the texts of a chosen set into those same objects, so whoever holds one sees the new
 * values. The sync status goes from Disabled or Pending to whatever the remote configs service
 * reports at that moment. The test settings live in three player preference storages, where a
 * forced join and a forced banish exclude each other.
 */
#include "Sources/game/RemoteConfigs/ProjectConfigsService.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/RemoteConfigs/KnownEnumerators.h"
#include "Sources/game/RemoteConfigs/RemoteConfigsService.h"
#include "engine/core/Format.h"
#include "engine/core/Strings.h"
#include "packages/base/Runtime/Serialization/JsonExtensions.h"

using engine::Ref;
using RiruzuraVozav::Base::EJsonType;
using RiruzuraVozav::Base::ILogger;

namespace Ortavia::Velodash {

// A config that isn't named here never gets into the registry: LocalConfigManifest then skips its
// remote file, though FindConfig still finds the config itself.
static constexpr std::string_view replaceable[] = {
    "PopupPriorityParameters",
    "StoreParameters",
    "SpecialOffersConfig",
    "SoftNotificationsConfig",
    "RewardsAndProgressionGameParameters",
    "LeaderboardsParameters",
    "InvulnerabilityParameters",
    "GpuTierConfig",
    "GameDifficultyConfig",
    "BundlesParameters",
    "BoostersParameters",
    "BattlePassParameters",
    "AICarsCustomizationParameters",
    "AdsParameters",
    "NoAdsFlowConfig",
    "AbTestParameters",
    "LiveOpsEventConfigWordRally",
    "LiveOpsEventConfigThursdayJackpot",
    "LiveOpsEventConfigRecordOfTheDay",
    "LiveOpsEventConfigLuckyLap",
    "LiveOpsEventConfigCaseChase",
    "LiveOpsEventConfigCarBonus",
    "CarMovementExportImport",
    "PlayerAccountBank",
    "NicknamesBank",
    "MonthlyEventsBank",
    "LiveOpsEventsBankVelodash",
    "CountriesBank",
    "CarTiresBank",
    "CarSkinsBank",
    "CarNeonsBank",
    "CarDetailsBank",
    "CarBank",
};

// Built once per service, for the imports in ApplyConfigs and for those who ask for
// SerializerSettings().
static engine::json::Settings SettingsOfConfigs() {
  engine::json::Settings settings =
      RiruzuraVozav::Base::UnityDataConverterExtensions::EnrichWithUnityDataConverters();
  settings.typeNames = true;
  settings.converters.push_back(std::make_shared<KnownEnumerators>());
  return settings;
}

ProjectConfigsService::ProjectConfigsService(bool isEnabled, Ref<ILogger> logger,
                                             std::string applicationVersion)
    : _logger(std::move(logger)),
      _isEnabled(isEnabled),
      _applicationVersion(std::move(applicationVersion)),
      serializerSettings_(SettingsOfConfigs()),
      syncConfigsStatus_(isEnabled ? ESyncConfigsStatus::Pending : ESyncConfigsStatus::Disabled),
      _currentAbTestInfoStorage(_logger, "CurrentAbTestInfoStorage_v2", {}, EJsonType::FieldByField),
      _forceJoinAbTestStorage(_logger, "ForceJoinAbTestStorage_v2", {}, EJsonType::FieldByField),
      _forceBanishAbTestStorage(_logger, "ForceBanishAbTestStorage_v2", {}, EJsonType::FieldByField) {
  for (std::string_view name : replaceable) {
    // A name without an asset, or whose asset can't be imported from JSON, is left out without a
    // message. TryGetConfigInfo then gives unset for it.
    if (auto config = engine::As<IJsonExportable>(FindConfig(name))) _registry.emplace(FileKey(name), config);
  }
}

Ref<engine::Asset> ProjectConfigsService::FindConfig(std::string_view name) {
  // Parameters come before data banks: if both hold the name, the bank isn't reached.
  const Ref<engine::Asset> config = The::ParametersConfigsHolder()->Find(name);
  return config ? config : The::DataBanksHolder()->Find(name);
}

std::vector<FileKey> ProjectConfigsService::ConfigKeys() const {
  std::vector<FileKey> keys;
  for (const auto& [key, config] : _registry) keys.push_back(key);
  return keys;
}
Ref<IReducedProjectConfigsService::IJsonExportable> ProjectConfigsService::TryGetConfigInfo(
    const FileKey& configKey) const {
  auto found = _registry.find(configKey);
  return found == _registry.end() ? nullptr : found->second;
}

// Disabled, it returns before the status is touched, which stays Disabled from the constructor.
void ProjectConfigsService::ApplyConfigs(const Ref<IConfigs>& configs,
                                         const Ref<IRemoteConfigsService>& configsService) {
  if (!_isEnabled) return _logger->Print("disabled, skip to apply configs");
  // Asked before the check for unset configs, because a run on built-in configs has a status too:
  // DefaultBuiltin, or Expired when a synchronized set came too late for it.
  syncConfigsStatus_ = configsService->GetConfigsSyncStatus(configs);
  _logger->Print(engine::Format("SyncConfigsStatus:{0}\n{1}", engine::NameOf(syncConfigsStatus_),
                                configs ? configs->Manifest().ToString() : "null, No configs to apply!"));
  if (!configs) return;
  _logger->Print("Started ApplyConfigs");
  for (const auto& [key, text] : configs->Configs()) {
    // One try for each config: a text that fails is logged and the loop goes on. Nothing is rolled
    // back, so a set can end up partly applied, with the failed configs at their former values.
    try {
      const Ref<IJsonExportable> config = TryGetConfigInfo(key);
      // Each config names its own JSON layout through JsonType(), while the settings are shared by
      // all of them.
      config->ImportFromJson(text, serializerSettings_, config->JsonType());
      _logger->Print(key + "  just applied json-configs");
    } catch (const std::exception&) {
      _logger->Exception(std::current_exception(), "ProjectConfigsService.ApplyConfigs: " + key);
    }
  }
  _logger->Print("Completed ApplyConfigs");
}

void ProjectConfigsService::SetCurrentAbTest(const std::optional<AbTestInfo>& newInfo) {
  const std::optional<AbTestInfo> old = _currentAbTestInfoStorage.Get();
  // The comparison leaves out the application version. The same test and group after an update
  // counts as no change: no event is sent, and the stored record keeps the version it had.
  if (old == newInfo) return;
  // Stored before the event goes out, so a handler that asks for CurrentTestInfo() gets the new
  // test.
  _currentAbTestInfoStorage.Set(newInfo, true);
  OnAbTestChanged(old, newInfo);
}

// A forced test holds for the version it was set in. One set under 1.4 is ignored under 1.5,
// though its record stays in storage.
std::optional<AbTestInfo> ProjectConfigsService::ForceJoinTestInfo() const {
  std::optional<AbTestInfo> forced = _forceJoinAbTestStorage.Get();
  return forced && forced->ApplicationVersion == _applicationVersion ? forced : std::nullopt;
}

// A blank test or group clears the forced join and leaves a forced banish as it is;
// SetForceBanishAbTest relies on this.
void ProjectConfigsService::SetForceJoinAbTest(const std::string& test, const std::string& group) {
  if (engine::IsBlank(test) || engine::IsBlank(group)) {
    _forceJoinAbTestStorage.Set({}, true);
    return _logger->Print("reset force use ABTest");
  }
  const AbTestInfo info{_applicationVersion, test, group};
  _forceJoinAbTestStorage.Set(info, true);
  _logger->Print("set force use of ABTest: " + info.ToText());
  // Joining lifts a banish. The call passes false, which doesn't call back, so the two setters
  // can't go round in circles.
  SetForceBanishAbTest(false);
}

void ProjectConfigsService::SetForceBanishAbTest(bool value) {
  // The flag has no content: a stored one means banished, an unset one not, and ForceBanishTest()
  // asks just that.
  _forceBanishAbTestStorage.Set(value ? std::optional(PresenceFlag()) : std::nullopt, true);
  _logger->Print(value ? "set force banish of ABTest" : "reset force banish of ABTest");
  if (value) SetForceJoinAbTest("", "");
}

}  // namespace Ortavia::Velodash
