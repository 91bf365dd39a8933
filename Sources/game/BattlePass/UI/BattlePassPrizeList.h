// All stages of the season, from the first to the last.
#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/Subscriptions.h"
#include "engine/scene/RectTransform.h"
#include "engine/tasks/Routine.h"

namespace Ortavia {
class ScrollRectAdvanced;
}
namespace Ortavia::UI {
class AnimatedButtonText;
}

namespace Ortavia::Velodash {

class BattlePassHeader;
class BattlePassHeaderCurrencyGroup;
class BattlePassPrizeItem;

/// A line marks how far the player has come. On it the next stage is for sale.
class BattlePassPrizeList : public engine::Component {
 public:
  engine::Event<> OnUnlockNextStage;  // it was bought

  engine::Ref<BattlePassHeader> battlePassHeader;
  engine::Ref<BattlePassHeaderCurrencyGroup> headerCurrencyGroup;
  engine::Ref<ScrollRectAdvanced> scrollRectAdvanced;
  engine::Ref<engine::RectTransform> progressLineTransform;
  engine::Ref<UI::AnimatedButtonText> unlockNextStageButton;
  engine::Ref<engine::Transform> cachedPrizeItemsHolder;
  float lineProgresAnimTime = 0.35f;  // seconds
  bool stopScrollByTouch = true;

  /// Does nothing between seasons.
  engine::Routine Init();
  /// Its rows are there.
  bool IsInited() const { return isInited_; }
  /// Shows how far the player has come by now.
  void Refresh();
  void UpdateUnlockNextStageButtonAvailability();
  /// In seconds.
  void ScrollToItem(int index, float duration);
  /// Gives a prize of a reached stage.
  void Claim(int stageIndex, BattlePassPrizeItem& prizeItem);

 protected:
  void OnUpdate() override;
  void OnDisable() override { Clear(); }

 private:
  void Clear();
  void UpdateProgressLine(bool atOnce);
  void ScrollToPrizes();
  void ShowPurchase();
  void UnlockNextStage();

  engine::Ref<engine::Tween> lineProgressAnim;
  engine::Routine scrolling_;
  bool isInited_ = false;
  engine::Subscriptions listens_;
  REFLECTED(BattlePassPrizeList);
};

}  // namespace Ortavia::Velodash
