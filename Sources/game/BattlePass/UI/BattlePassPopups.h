// What the battle pass asks and explains.
#pragma once

#include "Sources/game/Parameters/BattlePassParameters.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/core/Subscriptions.h"
#include "engine/scene/Transform.h"

namespace engine {
class Text;
}
namespace Ortavia::UI {
class AnimatedButton;
class AnimatedButtonText;
}  // namespace Ortavia::UI

namespace Ortavia::Velodash {

class ProductRealPriceIndicator;

/// Hides when the season's time is over.
class BattlePassPopupBase : public UIPopupWindowBase {
 public:
  void Show(const engine::Ref<UIWindowParameters>& parameters) override;
  void Hide() override;

 private:
  engine::Subscriptions listens_;
  REFLECTED(BattlePassPopupBase);
};

/// Tells how to get a prize that is still ahead.
class BattlePassGetPrizePopup final : public BattlePassPopupBase {
  REFLECTED(BattlePassGetPrizePopup);
};

/// A season is over, but its prizes wait, and the next one for them.
class BattlePassSeasonOverPopup final : public UIPopupWindowBase {
 public:
  void ShowPrizes();
  REFLECTED(BattlePassSeasonOverPopup);
};

/// Sells the next stage.
class BattlePassUnlockNextStagePopup final : public BattlePassPopupBase {
 public:
  struct Parameters : UIWindowParameters {
    engine::Action<> UnlockNextStageButtonClicked;
  };
  engine::Ref<engine::Text> currentStageLevelTextField, nextStageLevelTextField;
  engine::Ref<UI::AnimatedButtonText> unlockNextStageButton;

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;

 private:
  void OnUnlockClicked();
  REFLECTED(BattlePassUnlockNextStagePopup);
};

/// Sells premium, with the best that it gives.
class BattlePassPurchasePremiumPopup final : public BattlePassPopupBase {
 public:
  struct Parameters : UIWindowParameters {
    engine::Action<> OnBuyPremiumButtonClick;
    engine::Ref<IProductRealPriceProvider> ProductRealPriceProvider;
    std::vector<BattlePassStageSettings> TopStages;
  };
  /// Ends with true when the offer is gone again, and with false when there is none.
  static engine::Task<bool> Offer(engine::Action<> buy);

  engine::Ref<UI::AnimatedButton> buyPremiumButton, checkBattlePassButton;
  engine::Ref<ProductRealPriceIndicator> productRealPriceIndicator;
  engine::Ref<engine::Transform> topItemsHolder;
  engine::Ref<engine::SceneObject> topItemPrefab;  // the cell of a prize

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;

 private:
  engine::Task<> ShowTopPrizes(std::vector<BattlePassStageSettings> stages);
  void OnBuyClicked();
  void OnCheckClicked();
  REFLECTED(BattlePassPurchasePremiumPopup);
};

}  // namespace Ortavia::Velodash
