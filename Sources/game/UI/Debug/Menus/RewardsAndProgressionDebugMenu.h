// How fast the player comes along, for this run, and when his season ends.
#pragma once

#include "Sources/game/UI/Debug/DebugSubmenuBase.h"
#include "Sources/game/UI/Debug/DebugWidgets.h"
#include "engine/ui/InputField.h"

namespace Ortavia::Velodash::DebugUI {

class RewardsAndProgressionDebugMenu : public DebugSubmenuBase {
 public:
  engine::Ref<engine::InputField> battlePassEndTimeSet;  // seconds from now
  engine::Ref<engine::InputField> completedLevelsToShowFirstChest, chestOpenLevelCount;
  engine::Ref<ValueSliderControl> progressUnlockStep;

  void SetBattlePassEndTime();
  void SetLevelsToFirstChest();
  void SetChestLevelCount();

 protected:
  void InitInternal(DebugMenuUI& menu) override;
  void OnEnable() override;
  REFLECTED(RewardsAndProgressionDebugMenu);
};

}  // namespace Ortavia::Velodash::DebugUI
