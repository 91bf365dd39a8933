// Where everybody finds the services of the game.
#pragma once

#include "engine/core/Object.h"
#include "engine/core/Static.h"

namespace RiruzuraVozav::Base {
class ILogger;
class IUpdateSender;
class ITimeWatcher;
class IAppLifecycleProvider;
}  // namespace RiruzuraVozav::Base
namespace RiruzuraVozav::Bundles {
class IBundlesService;
}
namespace Ortavia::Common {
class OVLogger;
}
namespace Ortavia::Localization {
class ILocalizationProvider;
}
namespace Ortavia::VFX {
class VFXManager;
}
namespace Ortavia::Animations {
class AnimationsTracker;
}
namespace Ortavia::UI {
class FPSStatisticsService;
}
namespace Ortavia::Analytics::Velodash {
class AnalyticsManager;
}
namespace Ortavia::Velodash::Startup {
class NotificationIntentHandler;
class IScreenResolutionService;
class GameParametersByDeviceTierConfigurator;
}  // namespace Ortavia::Velodash::Startup
namespace Ortavia::Velodash::Sound {
class SoundManager;
class GameMusicPlayer;
class SoundParameters;
class SoundsBank;
}  // namespace Ortavia::Velodash::Sound
namespace Ortavia::Velodash::Services::Support {
class SupportManager;
}
namespace Ortavia::Velodash::LiveOpsEvents {
class LiveOpsEventsService;
}
namespace Ortavia::Velodash::MonthlyEvent {
class IMonthlyEventService;
class IMonthlyEventContentService;
}  // namespace Ortavia::Velodash::MonthlyEvent
namespace Ortavia::Velodash::Cheats {
class CheatsGenerator;
}

namespace Ortavia::Velodash {

enum class EAppInitializeState : int {
  None = 0,
  Started = 1,
  ReadyConfigs = 16,
  ReadyServer = 32,
  FullyCompleted = 1048576,
};
constexpr EAppInitializeState operator|(EAppInitializeState a, EAppInitializeState b) {
  return EAppInitializeState(int(a) | int(b));
}
constexpr EAppInitializeState operator&(EAppInitializeState a, EAppInitializeState b) {
  return EAppInitializeState(int(a) & int(b));
}

/// A service that the start-up puts here: The::SoundManager()->SetSoundMuted(true). Unset before that. A new
/// service is a new line; only who uses it includes its header.
#define SERVICE(Type, Name)                                                             \
  static const engine::Ref<class Type>& Name() { return *Name##_; }                     \
  static void Set##Name(engine::Ref<class Type> value) { *Name##_ = std::move(value); } \
  inline static engine::Static<engine::Ref<class Type>> Name##_

class The {
 public:
  /// How far the start-up has come.
  static EAppInitializeState InitializeState() { return *state_; }
  static void SetInitializeState(EAppInitializeState state) { *state_ = state; }

  // ---- Made by InitCommon ----
  static void InitCommon();
  SERVICE(::RiruzuraVozav::Base::IUpdateSender, UpdateSender);
  SERVICE(::RiruzuraVozav::Base::ITimeWatcher, TimeWatcher);
  SERVICE(::RiruzuraVozav::Base::IAppLifecycleProvider, AppLifecycleProvider);
  SERVICE(::Ortavia::Velodash::Startup::NotificationIntentHandler, NotificationIntentHandler);

  // ---- Made by the start-up, in its order ----
  SERVICE(ParametersConfigsHolder, ParametersConfigsHolder);
  SERVICE(DataBanksHolder, DataBanksHolder);
  SERVICE(::Ortavia::Analytics::Velodash::AnalyticsManager, AnalyticsManager);
  SERVICE(IRemoteConfigsService, RemoteConfigsService);
  SERVICE(IRemoteConfigManifestProvider, RemoteConfigManifestProvider);
  SERVICE(ProjectConfigsService, ProjectConfigsService);
  SERVICE(::Ortavia::UI::FPSStatisticsService, FPSStatisticsService);
  SERVICE(GDPRService, GDPRService);
  SERVICE(RateAppService, RateAppService);
  SERVICE(StoreLinkService, StoreLinkService);
  SERVICE(UserLoginService, UserLoginService);
  SERVICE(ILeaderboardsServiceProvider, LeaderboardsServiceProvider);
  SERVICE(PlayerAccountSyncManager, PlayerAccountSyncManager);
  SERVICE(PlayerAccountContentUnlockManager, PlayerAccountContentUnlockManager);
  SERVICE(HardSoftUpdateService, HardSoftUpdateService);
  SERVICE(CloudSavesService, CloudSavesService);
  SERVICE(Common::OVLogger, OVLogger);
  SERVICE(::RiruzuraVozav::Base::ILogger, MiscLogger);
  SERVICE(::RiruzuraVozav::Base::ILogger, AdsLogger);
  SERVICE(::RiruzuraVozav::Base::ILogger, LeaderboardsLogger);
  SERVICE(::Ortavia::Velodash::Startup::IScreenResolutionService, ScreenResolutionService);
  SERVICE(LevelSetupUtility, LevelSetupUtility);
  SERVICE(::Ortavia::Localization::ILocalizationProvider, LocalizationProvider);
  SERVICE(::Ortavia::Velodash::Startup::GameParametersByDeviceTierConfigurator,
          GameParametersByDeviceTierConfigurator);
  SERVICE(VariableTimestepController, VariableTimestepController);
  SERVICE(AdsController, AdsController);
  SERVICE(GoogleInGameAdsController, GoogleInGameAdsController);
  SERVICE(GameDifficulty, GameDifficulty);
  SERVICE(InputController, InputController);
  SERVICE(PurchaseFailedEventHandler, PurchaseFailedEventHandler);
  SERVICE(::Ortavia::Velodash::Sound::GameMusicPlayer, GameMusicPlayer);
  SERVICE(BundlesDownloadIndicator, BundlesDownloadIndicator);
  SERVICE(BattlePassManager, BattlePassManager);
  SERVICE(ContentPreloadManager, ContentPreloadManager);
  SERVICE(DailyQuestsManager, DailyQuestsManager);
  SERVICE(DailyDiscountsManager, DailyDiscountsManager);
  SERVICE(SoftNotificationsManager, SoftNotificationsManager);
  SERVICE(OfferButtonScreenSlotsManager, OfferButtonScreenSlotsManager);
  SERVICE(StoreProductManager, StoreProductManager);
  SERVICE(SpecialOffersManager, SpecialOffersManager);
  SERVICE(NoAdsFlowService, NoAdsFlowService);
  SERVICE(::Ortavia::Velodash::Services::Support::SupportManager, SupportManager);
  SERVICE(::Ortavia::Velodash::Sound::SoundManager, SoundManager);
  SERVICE(CollisionIgnoreSystem, CollisionIgnoreSystem);
  SERVICE(::Ortavia::VFX::VFXManager, VFXManager);
  SERVICE(::Ortavia::Velodash::LiveOpsEvents::LiveOpsEventsService, LiveOpsEventsService);
  SERVICE(::Ortavia::Velodash::MonthlyEvent::IMonthlyEventService, MonthlyEventService);
  SERVICE(::Ortavia::Velodash::MonthlyEvent::IMonthlyEventContentService, MonthlyEventContentService);
  SERVICE(::RiruzuraVozav::Bundles::IBundlesService, BundlesService);
  SERVICE(IViewTriggerService, ViewTriggerService);
  SERVICE(ViewProcessorFactory, ViewProcessorFactory);
  SERVICE(PopupPriorityParameters, ViewPriorityParameters);
  SERVICE(::Ortavia::Velodash::Cheats::CheatsGenerator, CheatsGenerator);

  // ---- What lives elsewhere: each is defined beside its class ----
  static engine::Ref<class GamePause> GamePause();
  static engine::Ref<class EventManager> EventManager();
  static engine::Ref<class LevelChanger> LevelChanger();
  static engine::Ref<class ::Ortavia::Animations::AnimationsTracker> AnimationsTracker();
  static engine::Ref<class RaceTrackObstaclesRegister> RaceTrackObstaclesRegister();
  static engine::Ref<class SpecialLevelsAvailabilityController> SpecialLevelsAvailabilityController();
  static engine::Ref<class LevelContentDownloadManager> LevelContentDownloadManager();
  static engine::Ref<class CarVelocityChangeSystem> CarVelocityChangeSystem();
  static engine::Ref<class PlayerProfile> PlayerProfile();
  static engine::Ref<class PlayerSettings> PlayerSettings();
  static engine::Ref<class RaceTrackDistancesCalculator> RaceTrackDistancesCalculator();
  static engine::Ref<class PlayerCarActor> PlayerCar();
  static engine::Ref<class LevelPrefabConfig> LevelPrefabConfig();
  static engine::Ref<class UIController> UIController();
  static engine::Ref<class CameraAnimator> CameraAnimator();
  static engine::Ref<class CameraMotionBlurController> CameraMotionBlurController();
  static engine::Ref<class LevelsConfig> LevelsConfig();
  static engine::Ref<class SpecialLevelsConfig> SpecialLevelsConfig();
  static engine::Ref<class RewardsGridConfig> RewardsGridConfig();
  static engine::Ref<class GlobalGameParameters> GlobalGameParameters();
  static engine::Ref<class LevelContentDownloadParameters> LevelContentDownloadParameters();
  static bool HasUIController();
  static const struct CameraParametersData& CameraParameters();

  // ---- Configs ----
  static engine::Ref<class ::Ortavia::Velodash::Sound::SoundParameters> SoundParameters();
  static engine::Ref<class CarVelocityChangeAreaDefaultParameters> CarVelocityChangeAreaDefaultParameters();
  static engine::Ref<class AIParameters> AIParameters();
  static engine::Ref<class BoostersParameters> BoostersParameters();
  static engine::Ref<class SpecialOffersConfig> SpecialOffersConfig();
  static engine::Ref<class SpecialLevelsRewardsConfig> SpecialLevelsRewardsConfig();
  static engine::Ref<class DailyQuestsParameters> DailyQuestsParameters();
  static engine::Ref<class DailyDiscountsParameters> DailyDiscountsParameters();
  static engine::Ref<class GameDifficultyConfig> GameDifficultyConfig();
  static engine::Ref<class AdsParameters> AdsParameters();
  static engine::Ref<class NoAdsFlowConfig> NoAdsFlowConfig();
  static engine::Ref<class LeaderboardsParameters> LeaderboardsParameters();
  static engine::Ref<class BundlesParameters> BundlesParameters();
  static engine::Ref<class InvulnerabilityParameters> InvulnerabilityParameters();
  static const struct AICarsCustomizationData& AICarsCustomizationParameters();

  // ---- Banks ----
  static engine::Ref<class CarBank> CarBank();
  static engine::Ref<class CarTiresBank> CarTiresBank();
  static engine::Ref<class CarSkinsBank> CarSkinsBank();
  static engine::Ref<class CarNeonsBank> CarNeonsBank();
  static engine::Ref<class CarDetailsBank> CarDetailsBank();
  static engine::Ref<class PlayerAccountBank> PlayerAccountBank();
  static engine::Ref<class CountriesBank> CountriesBank();
  static engine::Ref<class CountryFlagProvider> CountryFlagProvider();
  static engine::Ref<class NicknamesBank> NicknamesBank();
  static engine::Ref<class BossBank> BossBank();
  static engine::Ref<class RaceTrackSurfacesBank> RaceTrackSurfacesBank();
  static engine::Ref<class ::Ortavia::Velodash::Sound::SoundsBank> SoundsBank();

  /// Always false outside of the engine's editor.
  static bool IsEditingEditor() { return false; }

 private:
  inline static engine::Static<EAppInitializeState> state_;
};
#undef SERVICE

}  // namespace Ortavia::Velodash
