// What the window framework must know of single screens.
#include "Sources/Common/Debug/PerformanceLogger/PerformanceLogger.h"
#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/Parameters/Boosters/BoostersParameters.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/OldRecords.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/SpecialLevels/SpecialLevelsAvailabilityController.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "Sources/game/UI/Windows/BoosterScreenUI.h"
#include "Sources/game/UI/Windows/BossMapScreenUI.h"
#include "Sources/game/UI/Windows/CountdownScreenUI.h"
#include "Sources/game/UI/Windows/GameplayScreen/RaceModeScreenUI.h"
#include "Sources/game/UI/Windows/GarageScreen/VariantA/GarageScreenUI_A.h"
#include "Sources/game/UI/Windows/GarageScreen/VariantBV/GarageScreenUI_BV.h"
#include "Sources/game/UI/Windows/GarageScreen/VariantC/GarageScreenUI_C.h"
#include "Sources/game/UI/Windows/LevelCompleteScreen/LevelCompletedBonusMeterUI.h"
#include "Sources/game/UI/Windows/LevelCompleteScreen/LevelCompletedUI.h"
#include "Sources/game/UI/Windows/LevelCompleteScreen/LevelCompletedUIA.h"
#include "Sources/game/UI/Windows/StartScreenUI.h"
#include "Sources/game/UI/Windows/UnlockProgressScreenUI.h"
#include "Sources/game/UI/Windows/UpgradeScreen/UpgradeScreenUI.h"

using engine::Ref;
using engine::TypeInfo;

namespace Ortavia::Velodash {

/// Null for a layout that isn't known.
static const TypeInfo* GarageType() {
  auto parameters = ParametersOf<RewardsAndProgressionGameParameters>();
  if (!parameters) return nullptr;
  switch (parameters->data.GarageTypeSelector().UsedType()) {
    case EGarageType::Standart:
      return &engine::TypeOf<GarageScreenUI_A>();
    case EGarageType::VariantB:
      return &engine::TypeOf<GarageScreenUI_BV>();
    case EGarageType::VariantC:
      return &engine::TypeOf<GarageScreenUI_C>();
  }
  return nullptr;
}
static const TypeInfo* ResultsType() {
  auto parameters = ParametersOf<RewardsAndProgressionGameParameters>();
  if (!parameters) return nullptr;
  switch (parameters->data.LevelCompletedUI) {
    case ELevelCompletedUI::Base:
      return &engine::TypeOf<LevelCompletedUI>();
    case ELevelCompletedUI::New:
      return &engine::TypeOf<LevelCompletedUIA>();
    case ELevelCompletedUI::WithBonusMeter:
      return &engine::TypeOf<LevelCompletedBonusMeterUI>();
  }
  return nullptr;
}

void UIController::PreloadScreens() {
  using namespace RiruzuraVozav::PerformanceLogging;
  auto scope = PerformanceLogger::Begin(PerformanceLoggerKeys::PreloadScreens);
  PreloadScreen<StartScreenUI>();
  GetWindowAsync(RaceModeScreenUI::TypeNow(), {});
  if (const TypeInfo* garage = GarageType()) GetWindowAsync(*garage, {});
  PreloadScreen<CountdownScreenUI>();
  PreloadScreen<BossMapScreenUI>();
  PreloadScreen<UnlockProgressScreenUI>();
  PreloadScreen<UpgradeScreenUI>();
  if (const TypeInfo* results = ResultsType()) GetWindowAsync(*results, {});
  auto boosters = ParametersOf<BoostersParameters>();
  if (boosters && boosters->internalData.BoostersEnabled) PreloadScreen<BoosterScreenUI>();
}

// ---- Shortcuts ----

void UIController::ChangeScreenUIToGarage(Ref<UIWindowParameters> parameters, bool showEvenIfAlreadyOpened) {
  if (const TypeInfo* garage = GarageType()) {
    ChangeScreenUITo(*garage, std::move(parameters), showEvenIfAlreadyOpened);
  }
}
void UIController::ShowStartScreenUI() {
  auto parameters = engine::New<StartScreenUI::Parameters>();
  parameters->startGameButtonClicked = {this, [] { The::LevelSetupUtility()->StartupLevel(); }};
  parameters->isStoreAvailable = The::PlayerProfile()->CompletedRegularAndBossLevelsCount() > 0;
  ChangeScreenUITo<StartScreenUI>(parameters, true);
}

bool UIWindowAvailabilityHelper::IsWindowAvailable(const engine::TypeInfo& windowType,
                                                   const Ref<UIWindowParameters>& parameters) {
  if (parameters && !parameters->CanShowWindow()) return false;
  if (windowType.name == "BattlePassScreenUI") {
    return The::BattlePassManager() && The::BattlePassManager()->IsBattlePassUIAvailable();
  }
  return windowType.name != "SpecialLevelsScreenUI" ||
         SpecialLevelsAvailabilityController::IsSpecialLevelsUnlocked();
}

}  // namespace Ortavia::Velodash
