// What a season tells by itself, with the time that is left of it.
#pragma once

#include "Sources/game/MonthlyEvent/DefaultMonthlyEvent.h"
#include "Sources/game/UI/Utils/UITimerController.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/ui/Text.h"

namespace Ortavia::Velodash::MonthlyEvent {

class MonthlyEventRewardItem;

class MonthlyEventPopupWithTimer : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    engine::Ref<DefaultMonthlyEvent> MonthlyEvent;
  };
  engine::Ref<engine::Text> timerText;

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnWindowHidden() override;

 private:
  engine::Ref<UITimerController> _timerController;
  REFLECTED(MonthlyEventPopupWithTimer);
};

/// Presents it, with the prize of its last step.
class MonthlyEventPopupAnnouncement final : public MonthlyEventPopupWithTimer {
 public:
  engine::Ref<MonthlyEventRewardItem> mainPrize;
  std::string GetScreenName() const override { return "mth_event_announce"; }  // as reports know it

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  REFLECTED(MonthlyEventPopupAnnouncement);
};

/// Leads to its offers.
class MonthlyEventPopupOffersAds final : public MonthlyEventPopupWithTimer {
 public:
  void ViewOffers();
  REFLECTED(MonthlyEventPopupOffersAds);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
