// Asks whether an item of a season shall be bought.
#pragma once

#include "Sources/game/RewardItems/RewardItem.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/core/DateTime.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
namespace Ortavia::UI {
class AnimatedButton;
class CarView;
}  // namespace Ortavia::UI

namespace Ortavia::Velodash {

class CurrencyIcon;
class UITimerController;

class BuyUnlockablePopupUI final : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    // This popup reads only its ItemType and ItemID; the price shown is taken from cost.
    RewardItem rewardItem;
    Currency cost;
    engine::DateTime endTime;  // of the season
    // Called on the press of the buy button, before anything is bought. The purchase and its
    // failure are the action's own business.
    engine::Action<> onSuccessfulBuyAction;
  };

  engine::Ref<engine::Text> itemNameText, itemDescriptionText, costText, timerText;
  engine::Ref<CurrencyIcon> costIcon;
  engine::Ref<UI::AnimatedButton> buyButton;
  engine::Ref<engine::Image> itemImage;  // of paints, wheels and neons
  // One of the two is active at a time: podium for a car, itemRoot for other items.
  engine::Ref<engine::SceneObject> itemRoot, podium;
  engine::Ref<UI::CarView> carView;

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnWindowHidden() override;

 private:
  void ShowItem(EUnlockableItemType type, int id);
  void ShowTimeLeft(engine::DateTime endTime);
  void Buy();

  // Null until parameters of the right type are applied.
  engine::Ref<Parameters> _parameters;
  // Replaced whenever parameters are applied, and released when the window is hidden.
  engine::Ref<UITimerController> _timer;
  REFLECTED(BuyUnlockablePopupUI);
};

}  // namespace Ortavia::Velodash
