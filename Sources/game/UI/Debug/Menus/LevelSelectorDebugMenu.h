// Lead to any level, and to any boss.
#pragma once

#include <optional>

#include "Sources/game/UI/Debug/DebugSubmenuBase.h"
#include "Sources/game/UI/Debug/DebugWidgets.h"

namespace Ortavia::Velodash::DebugUI {

class LevelSelectorDebugMenu : public DebugSubmenuBase {
 public:
  engine::Ref<ButtonGrid> levels;
  engine::Color selectedLevelButtonColorText{1, 0, 0, 1};

  void SelectLevel(int levelIndex, bool setCompletedLevelsCount);
  void RefreshLevelsList();
  /// Until the page is left, the levels are for a race against him.
  void SetBoss(int bossIndex) { boss_ = bossIndex; }

 protected:
  void InitInternal(DebugMenuUI& menu) override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void RefreshButtonUI(int levelIndex);
  void PaintCurrentLevel(engine::Color color);

  DebugMenuUI* menu_ = nullptr;
  std::vector<engine::Ref<ButtonWithLabel>> buttons_;  // by the index of the level
  engine::Color defaultButtonColorText;
  int prevCurrentLevelIndex = 0;
  std::optional<int> boss_;
  REFLECTED(LevelSelectorDebugMenu);
};

class BossLevelSelectorDebugMenu : public DebugSubmenuBase {
 public:
  engine::Ref<ButtonGrid> bosses;
  /// The next choice is for a level that is chosen after it.
  bool WaitForLevelSelection = false;

 protected:
  void InitInternal(DebugMenuUI& menu) override;
  void OnDisable() override { WaitForLevelSelection = false; }

 private:
  void SelectBoss(int bossIndex, int levelIndex);
  DebugMenuUI* menu_ = nullptr;
  REFLECTED(BossLevelSelectorDebugMenu);
};

}  // namespace Ortavia::Velodash::DebugUI
