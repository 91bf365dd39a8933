/*
 * Loads a fixed list of config assets one after another and hands them out by type. The two
 * holders differ only in their lists, folders and messages; the work is done in ConfigsHolder.
 * PreloadAsync fills loaded_ through Load, slot by slot in the order of types_, and Get and
 * HasPreloadedType look there by the type's name. They find nothing until the preload has begun,
 * and a slot stays null until its asset has arrived.
 */
#include "Sources/game/Parameters/API/ConfigsHolder.h"

#include "Sources/Common/Debug/PerformanceLogger/PerformanceLogger.h"
#include "engine/assets/Assets.h"
#include "engine/core/Format.h"
#include "engine/tasks/Wait.h"

using engine::Asset;
using engine::Ref;
using RiruzuraVozav::PerformanceLogging::PerformanceLogger;
using RiruzuraVozav::PerformanceLogging::PerformanceLoggerKeys;

namespace Ortavia::Velodash {

// Each name serves twice: as the asset's path within the folder and as the name of the type it
// must have. "AIParameters" loads "Parameters/AIParameters", which is accepted only if it holds an
// AIParameters. The order is the order of loading.
const std::vector<std::string_view>& ParametersConfigsHolder::ParametersConfigTypes() {
  static const std::vector<std::string_view> types{
      "SoundParameters",
      "AIParameters",
      "BoostersParameters",
      "GraphicsParametersByDeviceTiers",
      "GpuTierConfig",
      "SpecialOffersConfig",
      "DailyQuestsParameters",
      "GameDifficultyConfig",
      "DailyDiscountsParameters",
      "SpecialLevelsRewardsConfig",
      "CarVelocityChangeAreaDefaultParameters",
      "CarMovementExportImport",
      "NotificationsContainer",
      "AdsParameters",
      "AICarsCustomizationParameters",
      "RewardsAndProgressionGameParameters",
      "BattlePassParameters",
      "LiveOpsEventConfigLuckyLap",
      "LiveOpsEventConfigThursdayJackpot",
      "LiveOpsEventConfigRecordOfTheDay",
      "LiveOpsEventConfigCarBonus",
      "LiveOpsEventConfigCaseChase",
      "LiveOpsEventConfigWordRally",
      "PopupPriorityParameters",
      "StoreParameters",
      "LeaderboardsParameters",
      "BundlesParameters",
      "NoAdsFlowConfig",
      "InvulnerabilityParameters",
      "SoftNotificationsConfig",
      "AbTestParameters",
  };
  return types;
}
// Works like the list of parameters, with "DataBanks/" as the folder.
const std::vector<std::string_view>& DataBanksHolder::DataBankTypes() {
  static const std::vector<std::string_view> types{
      "LocalizationDataConfig",
      "CarBank",
      "CarSkinsBank",
      "CarTiresBank",
      "CarNeonsBank",
      "CarDetailsBank",
      "BossBank",
      "RaceTrackSurfacesBank",
      "SoundsBank",
      "ScreenSlotOfferConfigsBank",
      "LiveOpsEventsBankVelodash",
      "CollectableBank",
      "ConfigSecretBox",
      "PlayerAccountBank",
      "CountriesBank",
      "CountryFlagProvider",
      "NicknamesBank",
      "MonthlyEventsBank",
  };
  return types;
}

// In cantLoad, {0} is the type and {1} the reason. In notReady, {0} is whether the preload has
// completed and {1} the type, and this text uses only the latter.
ParametersConfigsHolder::ParametersConfigsHolder(Ref<RiruzuraVozav::Base::ILogger> logger)
    : ConfigsHolder(std::move(logger), ParametersConfigTypes(),
                    {.folder = "Parameters/",
                     .scope = PerformanceLoggerKeys::ParametersPreloading,
                     .starting = "Starting Parameters Configs Preload",
                     .completed = "Parameters Configs Preload Completed",
                     .cantLoad = "Can't load config: <b>{0} Failed</b>.\n{1}",
                     .notReady = "{1} not ready: HasCompletedPreload"}) {}
DataBanksHolder::DataBanksHolder(Ref<RiruzuraVozav::Base::ILogger> logger)
    : ConfigsHolder(std::move(logger), DataBankTypes(),
                    {.folder = "DataBanks/",
                     .scope = PerformanceLoggerKeys::DatabanksPreloading,
                     .starting = "Starting DataBank Preload",
                     .completed = "DataBanks Preload Completed",
                     .cantLoad = "Can't load data bank of type {0}\n{1}",
                     .notReady = "not ready: HasCompletedPreload: {0}, dataBankType: {1}"}) {}

engine::Task<> ConfigsHolder::PreloadAsync() {
  auto scope = PerformanceLogger::Begin(texts_.scope, PerformanceLoggerKeys::ConfigsPreloading);
  // A filled loaded_ means that a preload has begun. A second caller then waits for the first to
  // end and doesn't load everything again.
  if (!loaded_.empty()) {
    co_await engine::Until([this] { return hasCompletedPreload_; });
    co_return;
  }
  _logger->Print(std::string(texts_.starting));
  // Has to come before the first wait below, or a call made during that wait would start a second
  // preload.
  loaded_.resize(types_.size());
  for (size_t i = 0; i < types_.size(); ++i) co_await Load(i);
  _logger->Print(std::string(texts_.completed));
  // Set even if some assets failed: it says that each was tried, not that each is there.
  hasCompletedPreload_ = true;
}

engine::Task<> ConfigsHolder::Load(size_t index) {
  engine::Handle<Asset> handle =
      engine::Assets::Load<Asset>(std::string(texts_.folder) + std::string(types_[index]));
  co_await handle.Ended();
  Ref<Asset> asset = handle.Result();
  // The name must match exactly, so an asset of a derived type is refused as well.
  if (asset && engine::TypeOf(*asset).name == types_[index]) {
    loaded_[index] = asset;
  } else {
    // Without an error the load itself went through, but the asset is null or of another type. The
    // slot stays null and the preload goes on with the next.
    std::string reason = handle.Error() ? engine::Describe(handle.Error()) : "it holds something else";
    _logger->Error(engine::Format(texts_.cantLoad, types_[index], reason));
  }
}

int ConfigsHolder::IndexOf(std::string_view name) const {
  auto found = std::ranges::find(types_, name);
  // -1 stands both for a name not in the list and for a preload not yet begun. "AIParameters",
  // second in its list, gives -1 before PreloadAsync and 1 once it has started.
  return found == types_.end() || loaded_.empty() ? -1 : int(found - types_.begin());
}

bool ConfigsHolder::HasPreloadedType(const engine::TypeInfo& type) const {
  // Asking for a type outside the list is a mistake of the caller; a listed type that failed to
  // load just gives false.
  _logger->Assert(std::ranges::find(types_, type.name) != types_.end(), "incorrect type");
  return bool(Find(type.name));
}

Ref<Asset> ConfigsHolder::Get(const engine::TypeInfo& type) const {
  // Logs only when there is no slot to look in. An empty slot gives null without this message, and
  // if its load has failed, Load has logged that.
  if (IndexOf(type.name) < 0)
    _logger->Error(engine::Format(texts_.notReady, hasCompletedPreload_, type.name));
  return Find(type.name);
}

Ref<Asset> ConfigsHolder::Find(std::string_view name) const {
  int index = IndexOf(name);
  // May still be null for a valid index, while the asset is loading or after it failed.
  return index < 0 ? nullptr : loaded_[size_t(index)];
}

}  // namespace Ortavia::Velodash
