// The day's stars and coins, and what they have won.
#pragma once

#include "Sources/game/LiveOpsEvents/RecordOfTheDay/RecordOfTheDayLadder.h"
#include "Sources/game/LiveOpsEvents/UI/UILiveOpsPopup.h"
#include "Sources/game/LiveOpsEvents/UI/UILiveOpsWidget.h"

namespace Ortavia::Velodash::LiveOpsEvents {

class UILiveOpsPopupRecordOfTheDayTutorial final : public UILiveOpsPopup {
 public:
  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override {
    return ETypeOfActionOnBackButton::None;
  }
  REFLECTED(UILiveOpsPopupRecordOfTheDayTutorial);
};

/// Goes again at once when the event doesn't run.
class UILiveOpsPopupRecordOfTheDay final : public UILiveOpsPopup {
 public:
  engine::Ref<RecordOfTheDayLadder> starsLadder, coinsLadder;
  engine::Ref<engine::SceneObject> inputBlocker;  // over it while a prize is claimed

  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override {
    return ETypeOfActionOnBackButton::None;
  }
  void Show(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnInfoButtonClicked() { ShowTutorial(engine::TypeOf<UILiveOpsPopupRecordOfTheDayTutorial>()); }

 protected:
  void InitInternal() override;
  UITimerController::Configuration TimeLeftFormat() const override {
    return UITimerController::Configuration::DaysOrHours();
  }
  void OnEventCompleted() override;

 private:
  engine::Ref<LiveOpsEventRecordOfTheDay> Record() const;
  void ShowLadders();
  void HandleOnCollectStart(ECurrencyType currencyType, int index) { Claim(currencyType, index).Forget(); }
  engine::Task<> Claim(ECurrencyType currencyType, int index);
  REFLECTED(UILiveOpsPopupRecordOfTheDay);
};

class UILiveOpsWidgetRecordOfTheDay final : public UILiveOpsWidget {
 public:
  engine::Ref<engine::SceneObject> rootIndicator;  // seen when prizes wait
  engine::Ref<engine::Text> textIndicator;         // how many
  engine::Ref<engine::SceneObject> rootTimeLeft;   // gone while the prizes are all that is left of a day

  void Refresh() override;

 protected:
  void HandleOnButtonClicked() override;
  REFLECTED(UILiveOpsWidgetRecordOfTheDay);
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
