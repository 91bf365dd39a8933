// The offers of the day, and the calendar that they move on.
#pragma once

#include "Sources/game/UI/Utils/ResetTimerUIBase.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/core/Subscriptions.h"
#include "engine/tasks/Routine.h"

namespace engine {
class Image;
class ScrollView;
}  // namespace engine
namespace Ortavia::Localization {
class TMProUITextLocalizer;
}
namespace Ortavia::UI {
class InfoOverlayUI;
class ProgressStickBar;
class ShortTimeNotificationUI;
}  // namespace Ortavia::UI

namespace Ortavia::Velodash {

class CarSpecValuePanel;
class DailyDiscountOfferItemUI;

class DailyDiscountsResetTimerUI final : public ResetTimerUIBase {
  using ResetTimerUIBase::ResetTimerUIBase;
  int64_t TimeLeftToAvailableLevelsReset() const override;
};

/// Stands on the view of each day, beside what shows its reward.
class DailyDiscountsDayRewardItemUI : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> collectedStateObject;
  engine::Ref<UI::ShortTimeNotificationUI> collectFX;
  engine::Ref<engine::Text> dayLabel;
  void SetDay(int number, bool isCollected);
  void SetCollectedState(bool isCollected);
  REFLECTED(DailyDiscountsDayRewardItemUI);
};

class DailyDiscountsScreenUI : public UIScreen {
 public:
  engine::Ref<engine::Text> timerLabel, totalDaysPurchasedText;
  engine::Ref<Localization::TMProUITextLocalizer> calendarTitle;
  engine::Ref<UI::ProgressStickBar> calendarProgressStickBar;  // a stick a day
  engine::Ref<engine::ScrollView> calendarScrollRect;
  engine::Ref<engine::Transform> daysRewardsContainer;
  // Of the main prize, if that is a car.
  engine::Ref<UI::InfoOverlayUI> mainPrizeInfoOverlay;
  engine::Ref<engine::Text> mainPrizeInfoCarNameText;
  engine::Ref<engine::Image> mainPrizeInfoCarImage;
  engine::Ref<CarSpecValuePanel> mainPrizeInfoSpecPanel;
  std::vector<engine::Ref<DailyDiscountOfferItemUI>> offerItems;  // in the order of the config's offers
  engine::Ref<UI::ShortTimeNotificationUI> messageTemplate;       // for who can't pay

  void Show(const engine::Ref<UIWindowParameters>& parameters) override;
  void Hide() override;

 protected:
  void InitInternal() override;
  void OnWindowShown() override;
  void OnDisable() override;

 private:
  void StopListening();
  void UpdateOffers(bool needUpdateRewards);
  void OnRewardVideoWasViewed(int offerID);
  void OnPurchaseButtonClicked(int offerID);
  void PresentRewards(int offerID, bool isDayReceived);

  void ShowCalendar();
  void ShowProgress(int received);
  void ShowMainPrize();
  engine::Task<> ScrollToDay(int index, float seconds);
  engine::Routine PresentMainPrize();
  engine::Routine PresentCurrentDay();

  engine::Ref<DailyDiscountsResetTimerUI> resetTimerUI;
  std::vector<engine::Ref<DailyDiscountsDayRewardItemUI>> days_;
  engine::Subscriptions listens_;
  REFLECTED(DailyDiscountsScreenUI);
};

}  // namespace Ortavia::Velodash
