/*
 * Shows a mission's prize and goal in a popup and starts the mission from its button. The base
 * fills in the prize from the window parameters, then calls ShowGoal, which each mode answers with
 * the number from its own mode parameters. The start button hides the popup, selects the level and
 * then asks for the level transition.
 */
#include "Sources/game/SpecialLevels/UI/SpecialLevelStartPopups.h"

#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/Screens/RewardsPopups/RewardItemContentUI.h"
#include "Sources/game/SpecialLevels/GameModeParameters.h"
#include "Sources/game/SpecialLevels/SpecialLevelRewards.h"
#include "Sources/game/SpecialLevels/UI/ZombieCounter.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(SpecialLevelStartScreenUIBase) {
  BASE(UIPopupWindowBase);
  FIELD(mainPrizePanel);
  FIELD(mainPrizesHolder);
  FIELD(startButton);
}
REFLECT(ZombieModeLevelStartScreenUI) {
  BASE(SpecialLevelStartScreenUIBase);
  FIELD(zombieCounter);
}
REFLECT(MilitaryBaseModeLevelStartScreenUI) {
  BASE(SpecialLevelStartScreenUIBase);
  FIELD(targetToDestroyGoalTextField);
}

void SpecialLevelStartScreenUIBase::InitInternal() {
  UIPopupWindowBase::InitInternal();
  startButton->Clicked.Subscribe<&SpecialLevelStartScreenUIBase::OnStartButtonClicked>(this);
}

void SpecialLevelStartScreenUIBase::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  UIPopupWindowBase::ApplyWindowParameters(parameters);
  auto own = As<Parameters>(parameters);
  if (!own) return;
  std::vector<RewardItem> prizes;
  if (auto prize = SpecialLevelsRewardsHelper::GetMainPrize(*own->SpecialLevelConfig))
    prizes.push_back(*prize);
  mainPrizePanel->SetActive(!prizes.empty());
  // Called without a prize too, as the window is kept after hiding and may be shown again for
  // another mission.
  RewardItemContentUIBase::Show(*mainPrizesHolder, *own->RewardItemsUIContentConfig, prizes);
  ShowGoal(*own->SpecialLevelConfig);
}

void SpecialLevelStartScreenUIBase::OnStartButtonClicked() {
  auto parameters = As<Parameters>(WindowParameters());
  // A second click while the popup is hiding must not start another transition.
  if (!parameters || IsHidingOrHidden()) return;
  Hide();
  // The level has to be selected before the transition begins, so that the choice is in place by
  // then.
  The::LevelChanger()->SetSelectedSpecialLevel(parameters->SpecialLevelConfig);
  The::LevelSetupUtility()->PerformLevelTransition(true, true);
}

void ZombieModeLevelStartScreenUI::ShowGoal(const SpecialLevelConfig& level) {
  // The level must be of the zombie mode, as its mode parameters are used without a check.
  zombieCounter->SetValue(level.ModeParameters<ZombieGameModeParameters>()->NumberOfZombiesToKill());
}
void MilitaryBaseModeLevelStartScreenUI::ShowGoal(const SpecialLevelConfig& level) {
  targetToDestroyGoalTextField->SetValue(
      std::to_string(level.ModeParameters<MilitaryBaseGameModeParameters>()->NumberOfTargetsToDestroy()));
}

}  // namespace Ortavia::Velodash
