// Shows the car with which races pay more, and leads to it.
#pragma once

#include "Sources/game/LiveOpsEvents/UI/UILiveOpsPopup.h"
#include "Sources/game/LiveOpsEvents/UI/UILiveOpsWidget.h"

namespace engine {
class SceneObject;
}
namespace Ortavia::Localization {
class TMProUITextLocalizer;
}
namespace Ortavia::UI {
class CarView;
}
namespace Ortavia::Velodash {
class Car;
class PaintedCarPicture;
}  // namespace Ortavia::Velodash

namespace Ortavia::Velodash::LiveOpsEvents {

/// How to make use of it.
class UILiveOpsPopupCarBonusTutorial final : public UILiveOpsPopup {
  REFLECTED(UILiveOpsPopupCarBonusTutorial);
};

class UILiveOpsPopupCarBonus final : public UILiveOpsPopup {
 public:
  engine::Ref<engine::Text> pointsMultiplierLabel, cashMultiplierLabel;
  engine::Ref<Localization::TMProUITextLocalizer> textLocalizerDescription;  // {0}: the car's name
  // On the one button; of these one is seen.
  engine::Ref<engine::SceneObject> labelActionStart, labelActionChoose, labelActionSelect;
  engine::Ref<UI::CarView> carView;

  void OnInfoButtonClicked() { ShowTutorial(engine::TypeOf<UILiveOpsPopupCarBonusTutorial>()); }
  void OnActionButtonClicked();

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;

 private:
  engine::Ref<Car> BonusCar() const;
  REFLECTED(UILiveOpsPopupCarBonus);
};

class UILiveOpsWidgetCarBonus final : public UILiveOpsWidget {
 public:
  engine::Ref<engine::Text> multiplierText;
  engine::Ref<PaintedCarPicture> carIconImage;
  engine::Ref<engine::SceneObject> enoughCashNotifier;  // the player can buy the car now

  void Setup(const engine::Ref<ILiveOpsEvent>& liveOpsEvent) override;
  void Refresh() override;

 private:
  engine::Ref<Car> car_;
  REFLECTED(UILiveOpsWidgetCarBonus);
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
