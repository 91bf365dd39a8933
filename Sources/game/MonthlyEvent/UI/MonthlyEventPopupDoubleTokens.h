// Double tokens for an ad.
#pragma once

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/UI/Utils/RewardedButton.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash::MonthlyEvent {

class DefaultMonthlyEvent;

class MonthlyEventPopupDoubleTokens final : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    engine::Ref<DefaultMonthlyEvent> MonthlyEvent;
    bool CanShowWindow() const override;  // unless he has got them meanwhile
  };
  engine::Ref<RewardedButton> rewardedButton;
  engine::Ref<Localization::TMProUITextLocalizer> description;  // with the minutes at {0}

  std::string GetScreenName() const override { return "mth_firehorse_tokensx2"; }  // as reports know it

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;

 private:
  void OnRewardedShown(bool earned);
  REFLECTED(MonthlyEventPopupDoubleTokens);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
