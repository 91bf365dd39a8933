// A tab of the store.
#pragma once

#include <vector>

#include "Sources/game/UI/Utils/StoreReturnScreen.h"
#include "engine/core/Callback.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Task.h"

namespace engine {
class RectTransform;
}
namespace Ortavia::UI {
class CurrencyAnimatorBase;
}

namespace Ortavia::Velodash {

class CurrencyItemIndicatorBase;
class StoreScreenUIBase;

/// What is bought flies from its card to its counter:
///
///   StartTrackingAmounts(card);
///   ...                         // the player gets something, or nothing
///   AnimateCurrencyChanges();
class StorePanelBase : public engine::Component {
 public:
  struct CurrencyAnimatorAndIndicator {
    engine::Ref<UI::CurrencyAnimatorBase> Animator;
    engine::Ref<CurrencyItemIndicatorBase> Indicator;
    REFLECTED(CurrencyAnimatorAndIndicator);
  };
  engine::Event<> OnInfoShown;

  /// Each time that the store is shown.
  virtual void Init(const engine::Ref<StoreScreenUIBase>& storeScreen);
  /// Each time that it has hidden.
  virtual void Dispose();
  void SetActive(bool active);
  virtual void ScrollTo(StorePanelScrollPosition) {}

  /// The counters stand still from now on.
  void StartTrackingAmounts(const engine::Ref<engine::RectTransform>& pivot);
  void AnimateCurrencyChanges();
  void CancelTrackingAmounts();
  void FireOnInfoShown() { OnInfoShown(); }
  /// How many icons fly: 1 to 10.
  static int GetAnimatedCount(int before, int after);

 protected:
  virtual void FillProducts() = 0;
  /// Unset while it isn't shown.
  engine::Ref<StoreScreenUIBase> StoreScreen() const;

 private:
  engine::Task<> SetCurrencyAmountAnimated(CurrencyAnimatorAndIndicator counter,
                                           engine::Ref<engine::RectTransform> pivot, int before, int after);

  std::vector<CurrencyAnimatorAndIndicator> _currencyIndicatorsAndAnimators;
  std::vector<int> _amountsBeforePurchase;  // one for each counter, while they stand still
  engine::Ref<engine::RectTransform> _purchaseStartPivot;
  int tracking_ = 0;  // the latest one ends the counters' rest
  engine::Weak<StoreScreenUIBase> _storeScreen;
  REFLECTED(StorePanelBase);
};

}  // namespace Ortavia::Velodash
