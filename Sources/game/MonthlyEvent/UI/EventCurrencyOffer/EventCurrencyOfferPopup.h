// What the two offers of season coins share.
#pragma once

#include "Sources/game/Services/The.h"
#include "Sources/game/UI/Utils/RewardedButton.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace Ortavia::Velodash::MonthlyEvent {

class DefaultMonthlyEvent;

/// Unset and logged for those of another window.
template <class Parameters>
engine::Ref<Parameters> ParametersOfType(const engine::Ref<UIWindowParameters>& given) {
  const auto own = engine::As<Parameters>(given);
  if (!own)
    The::MiscLogger()->Error("Parameters with wrong type provided, expected: Parameters, provided: " +
                             std::string(engine::TypeOf(*given).name));
  return own;
}

/// An ad helps only so often between two races; the season's steps help always.
class EventCurrencyOfferPopup : public UIPopupWindowBase {
 public:
  engine::Ref<RewardedButton> rewardedButton;
  engine::Ref<engine::Text> missingAmount;

  /// Leads to the season's main window.
  void AcceptSeasonOffer();

 protected:
  /// Unset between two.
  static engine::Ref<DefaultMonthlyEvent> CurrentSeason();
  void InitInternal() override;
  void ShowAdOffer(int timesPerLevel) const;
  virtual void OnRewardedOfferAccepted() = 0;

 private:
  void OnAdPressed();
  void OnAdWatched(bool earned);
  REFLECTED(EventCurrencyOfferPopup);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
