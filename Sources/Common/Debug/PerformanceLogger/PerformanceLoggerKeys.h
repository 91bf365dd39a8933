// The names of the steps that are timed.
#pragma once

#include <string_view>

namespace RiruzuraVozav::PerformanceLogging {

// Fixed texts by which timed steps are stored and linked. A caller passes one to
// PerformanceLogger::Begin as the step's key and may pass another as its parent; the tree then
// compares these texts, and the JSON uses them as member names. Two constants with equal text
// would therefore be one step, and changing a text changes the report for whoever reads it. The
// order here means nothing, neither for nesting nor for sorting.
struct PerformanceLoggerKeys {
  // Like the others a compile-time constant, so it is ready before any dynamic initialization and
  // can be used by the earliest steps. Begin copies the text into the result.
  static constexpr std::string_view AssembliesLoading = "assemblies_loading";
  static constexpr std::string_view SystemsSetup = "systems_setup";
  static constexpr std::string_view SplashScreen = "splash_screen";
  static constexpr std::string_view BeforeSceneLoad = "before_scene_load";
  static constexpr std::string_view SceneLoad = "scene_load";
  // With this as the parent of Login, as in the example at PerformanceLogger, the login is shown
  // inside it once both have ended. If only Login has a result, it stands as a root.
  static constexpr std::string_view GameLoading = "game_loading";
  static constexpr std::string_view LoadTMPSettings = "load_tmp_settings";
  static constexpr std::string_view ShowLoadingScreen = "show_loading_screen";
  static constexpr std::string_view InfrastructureInitialization = "infrastructure_initialization";
  static constexpr std::string_view FirstSdkInitialization = "first_sdk_initialization";
  static constexpr std::string_view FirebaseInitialization = "firebase_initialization";
  static constexpr std::string_view AddressablesInitialization = "addressables_initialization";
  static constexpr std::string_view ConfigsPreloading = "configs_preloading";
  static constexpr std::string_view DatabanksPreloading = "databanks_preloading";
  static constexpr std::string_view ParametersPreloading = "parameters_preloading";
  static constexpr std::string_view LoadLocalization = "load_localization";
  static constexpr std::string_view ServicesCreation = "services_creation";
  static constexpr std::string_view ConfigServicesCreation = "config_services_creation";
  static constexpr std::string_view AnalyticsCreation = "analytics_creation";
  static constexpr std::string_view AnalyticsInitialization = "analytics_initialization";
  static constexpr std::string_view ConsentFlowInitialization = "consent_flow_initialization";
  // The shared beginning of this text and the next two doesn't nest them. Only the parent given to
  // Begin does.
  static constexpr std::string_view ATTInitialization = "att_initialization";
  static constexpr std::string_view ATTInitializationDelay = "att_initialization_delay";
  static constexpr std::string_view ATTAuthorization = "att_authorization";
  static constexpr std::string_view ConnectToServer = "connect_to_server";
  static constexpr std::string_view GetUserId = "get_user_id";
  static constexpr std::string_view GetAttribution = "get_attribution";
  static constexpr std::string_view GetCountryCode = "get_country_code";
  static constexpr std::string_view UserLoginServiceInitialization = "user_login_service_initialization";
  static constexpr std::string_view ConnectRealmServer = "connect_realm_server";
  static constexpr std::string_view Authenticate = "authenticate";
  static constexpr std::string_view ServerCheck = "server_check";
  static constexpr std::string_view Login = "login";
  static constexpr std::string_view WaitForInternet = "wait_for_internet";
  static constexpr std::string_view WaitForLogin = "wait_for_login";
  static constexpr std::string_view RootConfigsSynchronization = "root_configs_synchronization";
  static constexpr std::string_view ProcessingLocalConfigs = "processing_local_configs";
  static constexpr std::string_view ReadAllStoragesWithManifests = "read_all_storages_with_manifests";
  // Keys are compared whole, so this and ReadManifest stay separate steps although one text
  // contains the other.
  static constexpr std::string_view TryReadManifest = "try_read_manifest";
  static constexpr std::string_view ReadHash = "read_hash";
  static constexpr std::string_view ReadManifest = "read_manifest";
  static constexpr std::string_view ValidateManifestFiles = "validate_manifest_files";
  // One letter apart from the key above, and a mix-up compiles: the time would just appear under
  // the other name. If several results use this key under one parent, the JSON gathers them in an
  // array, while the text gives each its own line.
  static constexpr std::string_view ValidateManifestFile = "validate_manifest_file";
  static constexpr std::string_view RemoteConfigsInitialization = "remote_configs_initialization";
  static constexpr std::string_view AwaitingInitialization = "awaiting_initialization";
  static constexpr std::string_view ApplyConfigs = "apply_configs";
  static constexpr std::string_view ShowLevelTransitionWindow = "show_level_transition_window";
  static constexpr std::string_view CreateAdsController = "create_ads_controller";
  // The text has "liveops" as one word, unlike the name of the constant. Search reports for the
  // text.
  static constexpr std::string_view LiveOpsEventServiceCreation = "liveops_event_service_creation";
  static constexpr std::string_view WaitForLoad = "wait_for_load";
  static constexpr std::string_view WwiseInitialization = "wwise_initialization";
  static constexpr std::string_view LevelContentManagerInitialization =
      "level_content_manager_initialization";
  static constexpr std::string_view RefreshLevelDownloaded = "refresh_level_downloaded";
  static constexpr std::string_view WaitForLevelContentLoad = "wait_for_level_content_load";
  // A different key from RemoteConfigsInitialization; results of the two are never grouped
  // together.
  static constexpr std::string_view RemoteConfigsSynchronization = "remote_configs_synchronization";
  static constexpr std::string_view MainSceneStartup = "main_scene_startup";
  static constexpr std::string_view MainSceneLoading = "main_scene_loading";
  static constexpr std::string_view MainSceneActivation = "main_scene_activation";
  static constexpr std::string_view MainSceneSetup = "main_scene_setup";
  static constexpr std::string_view InitGarageGrid = "init_garage_grid";
  static constexpr std::string_view PreloadScreens = "preload_screens";
  static constexpr std::string_view LevelTransitionProcess = "level_transition_process";
  static constexpr std::string_view SetupLevelAfterLoad = "setup_level_after_load";
  static constexpr std::string_view GCCollectAfterLoad = "gc_collect_after_load";
  static constexpr std::string_view CreateBanner = "create_banner";
  static constexpr std::string_view DebugUIInitialization = "debug_ui_initialization";
  static constexpr std::string_view BundlesServiceInitialization = "bundles_service_initialization";
  static constexpr std::string_view BundlesHardLoading = "bundles_hard_loading";
  static constexpr std::string_view BundlesSoftLoading = "bundles_soft_loading";
  // A further step needs no more than another constant with a text of its own. Begin takes any
  // text, and nothing in the logger lists the known keys.
  static constexpr std::string_view BundlesCacheCleanup = "bundles_cache_cleanup";
};

}  // namespace RiruzuraVozav::PerformanceLogging
