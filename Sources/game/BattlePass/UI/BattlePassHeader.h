// The head of the season's screen: how far the player is, how long it lasts, and where premium is sold.
#pragma once

#include "engine/core/Subscriptions.h"
#include "engine/core/TimeSpan.h"
#include "engine/scene/RectTransform.h"
#include "engine/tasks/Task.h"

namespace engine {
class Text;
}
namespace Ortavia::UI {
class AnimatedButton;
class CurrencyAnimatorBase;
class ShortTimeNotificationUI;
}  // namespace Ortavia::UI

namespace Ortavia::Velodash {

class CurrencyItemIndicatorBase;
class UITimerController;
struct BattlePassPrizeSettings;

class BattlePassHeader : public engine::Component {
 public:
  engine::Event<> OnPremiumPurchased;

  engine::Ref<UI::AnimatedButton> premiumButton;
  engine::Ref<engine::Text> seasonNumberTextField, seasonLeftTimeTextField, nextStageTextField;
  engine::Ref<engine::SceneObject> battlePassPremiumIcon;  // for who has it
  engine::Ref<UI::ShortTimeNotificationUI> messageTemplate;

  void Refresh();
  /// Offers it. Ends with true when the offer is gone again, and with false when there is none.
  engine::Task<bool> TryPurchasePremium();

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  engine::TimeSpan TimeLeft() const;
  void OnPremiumClicked() { TryPurchasePremium().Forget(); }
  void BuyPremium();

  engine::Ref<UITimerController> timer_;
  engine::Subscriptions listens_;
  REFLECTED(BattlePassHeader);
};

/// Where claimed prizes fly to.
class BattlePassHeaderCurrencyGroup : public engine::Component {
 public:
  struct Counter {
    engine::Ref<CurrencyItemIndicatorBase> indicator;
    engine::Ref<UI::CurrencyAnimatorBase> dropAnimator;
    bool isSeenOnlyThen = false;
    REFLECTED(Counter);
  };
  Counter currency, premiumCurrency, adsSkipTickets, nitroBoosters, shieldBoosters;
  int maxDropVisualCurrencyAmount = 10;

  /// What the player has of it; 0 for items.
  int GetCurrencyAmount(const BattlePassPrizeSettings& prize) const;
  void PlayCurrencyIndicatorAnimation(const engine::Ref<engine::RectTransform>& start, int amountBefore,
                                      const BattlePassPrizeSettings& prize);

 private:
  const Counter* CounterOf(const BattlePassPrizeSettings& prize) const;
  engine::Task<> Fly(Counter counter, int amountBefore, int amountAfter);
  REFLECTED(BattlePassHeaderCurrencyGroup);
};

/// "150/400": the points on the way to the next stage.
class BattlePassExperienceTextValue : public engine::Component {
 public:
  engine::Ref<engine::Text> experienceValueTextField;
  std::string experienceValueTextFormat = "{0}/{1}";
  bool needShowJustUnlockedValues = false;  // the stage that the last points have completed, if they have

 protected:
  void OnEnable() override;
  void OnDisable() override { listens_.Clear(); }

 private:
  void Refresh();
  engine::Subscriptions listens_;
  REFLECTED(BattlePassExperienceTextValue);
};

}  // namespace Ortavia::Velodash
