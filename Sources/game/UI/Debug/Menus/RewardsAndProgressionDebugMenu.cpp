/*
 * Edits the shared progression parameters and the end of the battle pass season from a debug
 * submenu. Enabling the menu copies the parameters into its widgets, and each button or slider
 * writes its own value back. Nothing is written while the user is still typing.
 */
#include "Sources/game/UI/Debug/Menus/RewardsAndProgressionDebugMenu.h"

#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BattlePassGameData.h"
#include "engine/core/Strings.h"

using namespace engine;

namespace Ortavia::Velodash::DebugUI {

using Menu = RewardsAndProgressionDebugMenu;

REFLECT(RewardsAndProgressionDebugMenu) {
  BASE(DebugSubmenuBase);
  FIELD(battlePassEndTimeSet);
  FIELD(completedLevelsToShowFirstChest);
  FIELD(chestOpenLevelCount);
  FIELD(progressUnlockStep);
  METHOD(SetBattlePassEndTime);
  METHOD(SetLevelsToFirstChest);
  METHOD(SetChestLevelCount);
}

static RewardsAndProgressionData& ProgressionParameters() {
  // A reference to the shared data, so writes through it are seen by everyone who reads these
  // parameters.
  return ParametersOf<RewardsAndProgressionGameParameters>()->data;
}

void Menu::InitInternal(DebugMenuUI& menu) {
  DebugSubmenuBase::InitInternal(menu);
  progressUnlockStep->ApplyValueButtonClicked +=
      {this, [](float value) { ProgressionParameters().DefaultProgressUnlockStep = value; }};
}
void Menu::OnEnable() {
  const RewardsAndProgressionData& parameters = ProgressionParameters();
  // Filled in silently, since showing a value is not a change.
  completedLevelsToShowFirstChest->SetWithoutNotify(std::to_string(parameters.LevelsToShowFirstChest));
  chestOpenLevelCount->SetWithoutNotify(std::to_string(parameters.ChestOpenLevelCount));
  progressUnlockStep->SetValue(parameters.DefaultProgressUnlockStep);
}

// Text that is not a number leaves the old value in place, though the field goes on showing it
// until the menu is enabled again.
static void Read(const InputField& field, int& value) {
  if (const std::optional<int> number = TryParse<int>(field.Value())) value = *number;
}
void Menu::SetLevelsToFirstChest() {
  Read(*completedLevelsToShowFirstChest, ProgressionParameters().LevelsToShowFirstChest);
}
void Menu::SetChestLevelCount() { Read(*chestOpenLevelCount, ProgressionParameters().ChestOpenLevelCount); }

void Menu::SetBattlePassEndTime() {
  // The input counts from the present moment: 3600 ends the season in an hour. Without a number
  // the season keeps its end.
  if (const std::optional<int> seconds = TryParse<int>(battlePassEndTimeSet->Value()))
    The::PlayerProfile()->BattlePassData().SetSeasonEndTimeFromDebugMenu(
        UnixTimeProvider::Instance()->UnixTime() + *seconds);
}

}  // namespace Ortavia::Velodash::DebugUI
