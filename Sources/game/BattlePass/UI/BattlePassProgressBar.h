// The way to the next stage of the season, as a bar.
#pragma once

#include "engine/core/Subscriptions.h"
#include "engine/scene/Component.h"

namespace Ortavia::UI {
class RectProgressBar;
}

namespace Ortavia::Velodash {

/// Follows the player's points.
class BattlePassProgressBar : public engine::Component {
 public:
  engine::Ref<UI::RectProgressBar> bar;
  float refreshBarDuration = 1;  // seconds

 protected:
  void OnCreate() override { Refresh(0); }
  void OnEnable() override;
  void OnDisable() override { listens_.Clear(); }

 private:
  void Refresh(float duration);
  float prevNormalizedProgress = -1;
  engine::Subscriptions listens_;
  REFLECTED(BattlePassProgressBar);
};

/// Shows what a race has added, when its window says so. A stage that it has completed is full.
class BattlePassProgressBarLevelCompleted : public engine::Component {
 public:
  engine::Ref<UI::RectProgressBar> bar;
  float refreshBarDuration = 1;  // seconds

  void SetPrevValue(float value);
  void Refresh();
  REFLECTED(BattlePassProgressBarLevelCompleted);
};

}  // namespace Ortavia::Velodash
