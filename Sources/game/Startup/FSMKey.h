/*
 * Gives the start-up states the numbers by which EnterPoint links them and the state machine is
 * told where to go. The order of the start-up comes from the links made in EnterPoint::OnCreate,
 * not from the size of the numbers, though these rise along the chain from 20 to 300. A new state
 * needs a number that no other key has.
 */
#pragma once

namespace RiruzuraVozav::MainFSM {

/// The numbers of the start-up's states. Each state is told which one follows.
struct FSMKey {
  // Ends a chain: EnterPoint adds no state for it and names it as the successor of ReloadState and
  // MainSceneStartupState.
  static constexpr int Stop = 0;
  // Stands outside the chain, as no state is given it as its successor.
  static constexpr int ReloadState = 10;
  static constexpr int StartState = 20;
  static constexpr int InitializeInfrastructureState = 110;
  static constexpr int FirstSdkInitializationState = 120;
  static constexpr int LoadTMPSettingsState = 130;
  static constexpr int StartPreloadingState = 140;
  static constexpr int ConfigsPreloadingState = 150;
  static constexpr int EarlyConfigsServicesCreationState = 155;
  static constexpr int LoadLocalizationState = 160;
  static constexpr int PlayerProfileLoadState = 165;
  static constexpr int ServicesCreationState = 170;
  static constexpr int AnalyticsCreationState = 180;
  static constexpr int ConsentFlowInitializationState = 185;
  static constexpr int ATTInitializationState = 190;
  static constexpr int RemoteConfigsInitializationState = 200;
  static constexpr int AbTestResolveState = 205;
  static constexpr int BundlesServiceInitializationState = 210;
  static constexpr int BundlesHardLoadingState = 220;
  static constexpr int GameServicesCreationState = 230;
  static constexpr int LiveOpsServicesCreationState = 240;
  static constexpr int NotificationIntentInitializationState = 250;
  static constexpr int PlayerSaveValidationState = 260;
  static constexpr int LevelContentDownloadManagerInitializationState = 270;
  static constexpr int GameManagersCreationState = 280;
  static constexpr int BundlesSoftLoadingState = 290;
  static constexpr int DebugUIInitializationState = 295;
  static constexpr int MainSceneStartupState = 300;
};

}  // namespace RiruzuraVozav::MainFSM
