/*
 * Lets bought currency fly to its counters. StartTrackingAmounts freezes the counters and notes
 * their amounts, the purchase happens, and AnimateCurrencyChanges compares old with new and runs
 * one task per counter, which releases it at the end. A running number tells each task whether a
 * later start or a cancel has taken over the counters meanwhile.
 */
#include "Sources/game/Store/UI/StorePanelBase.h"

#include "Sources/game/Store/UI/StoreScreenUI.h"
#include "Sources/game/UI/Utils/CurrencyAnimator.h"
#include "Sources/game/UI/Utils/CurrencyIndicators.h"
#include "engine/scene/SceneObject.h"

using engine::Ref;

namespace Ortavia::Velodash {

REFLECT(StorePanelBase::CurrencyAnimatorAndIndicator) {
  FIELD(Animator);
  FIELD(Indicator);
}
REFLECT(StorePanelBase) {
  BASE(Component);
  FIELD(_currencyIndicatorsAndAnimators);
}

void StorePanelBase::Init(const Ref<StoreScreenUIBase>& storeScreen) {
  _storeScreen = storeScreen;
  FillProducts();
}
void StorePanelBase::Dispose() {
  // Gives the counters back to their normal updates before the screen is let go.
  CancelTrackingAmounts();
  _storeScreen = {};
}
Ref<StoreScreenUIBase> StorePanelBase::StoreScreen() const { return _storeScreen.Lock(); }
void StorePanelBase::SetActive(bool active) { sceneObject().SetActive(active); }

// ---- Counters ----

void StorePanelBase::StartTrackingAmounts(const Ref<engine::RectTransform>& pivot) {
  ++tracking_;
  _purchaseStartPivot = pivot;
  _amountsBeforePurchase.clear();
  for (const CurrencyAnimatorAndIndicator& counter : _currencyIndicatorsAndAnimators) {
    counter.Indicator->SetManualUpdateModeState(true);
    _amountsBeforePurchase.push_back(counter.Indicator->CurrentAmount());
  }
}

void StorePanelBase::AnimateCurrencyChanges() {
  // Moved out, so a second call without a new start finds nothing to animate.
  const std::vector<int> before = std::exchange(_amountsBeforePurchase, {});
  const Ref<engine::RectTransform> pivot = std::exchange(_purchaseStartPivot, nullptr);
  for (size_t i = 0; i < before.size(); ++i) {
    const CurrencyAnimatorAndIndicator& counter = _currencyIndicatorsAndAnimators[i];
    SetCurrencyAmountAnimated(counter, pivot, before[i], counter.Indicator->CurrentAmount()).Forget();
  }
}

void StorePanelBase::CancelTrackingAmounts() {
  // Makes flies still under way outdated, so they won't touch the counters' mode when they end.
  ++tracking_;
  _amountsBeforePurchase.clear();
  _purchaseStartPivot = nullptr;
  for (const CurrencyAnimatorAndIndicator& counter : _currencyIndicatorsAndAnimators)
    counter.Indicator->SetManualUpdateModeState(false);
}

// Counter and pivot are taken by value: the coroutine outlives the call, and references could
// dangle after the wait.
engine::Task<> StorePanelBase::SetCurrencyAmountAnimated(CurrencyAnimatorAndIndicator counter,
                                                         Ref<engine::RectTransform> pivot, int before,
                                                         int after) {
  const int tracking = tracking_;
  if (after > before) {
    counter.Animator->CurrencyStart = pivot;
    if (StoreScreen()) StoreScreen()->CurrencyAnimationSound.Play(&sceneObject());
    co_await counter.Indicator->CountWithIcons(counter.Animator, GetAnimatedCount(before, after), before,
                                               after);
  }
  // Say this fly noted 1 and a new purchase has made it 2: the counter stays frozen for the newer
  // one. Without a gain there is no wait, and the counter is released at once.
  if (tracking == tracking_) counter.Indicator->SetManualUpdateModeState(false);
}

int StorePanelBase::GetAnimatedCount(int before, int after) {
  constexpr int64_t most = 10;
  // 100 to 103 gives 3 icons, 0 to 500 gives 10. The subtraction is done in 64 bits, so distant
  // amounts can't overflow.
  return int(std::clamp(int64_t(after) - before, int64_t(1), most));
}

}  // namespace Ortavia::Velodash
