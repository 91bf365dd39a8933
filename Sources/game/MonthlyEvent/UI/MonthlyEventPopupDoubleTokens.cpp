/*
 * Offers double event tokens for watching a rewarded ad. The popup puts the minutes into its text
 * and gives the button a callback; when the ad reports that it was earned, the callback activates
 * the bonus on the event from the parameters and closes the popup.
 */
#include "Sources/game/MonthlyEvent/UI/MonthlyEventPopupDoubleTokens.h"

#include "Sources/game/MonthlyEvent/DefaultMonthlyEvent.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Values/EAdPlacementType.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(MonthlyEventPopupDoubleTokens) {
  BASE(UIPopupWindowBase);
  FIELD(rewardedButton);
  FIELD(description);
}

using Popup = MonthlyEventPopupDoubleTokens;
// Goes only into the text. ActivateDoubleTokens15 doesn't receive it, so a change here alone
// changes just what the player reads.
constexpr int minutes = 15;

bool Popup::Parameters::CanShowWindow() const { return MonthlyEvent->CanActivateDoubleTokens15(); }

void Popup::ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) {
  UIPopupWindowBase::ApplyWindowParameters(parameters);
  if (!engine::As<Parameters>(parameters))
    return The::MiscLogger()->Error("[MonthlyEventPopupDoubleTokens] Show: invalid parameters type");
  description->SetTextFormatArguments({minutes});
  rewardedButton->Init(EAdPlacementType::MonthlyEventX2, engine::Bind<&Popup::OnRewardedShown>(this), true);
}

void Popup::OnRewardedShown(bool earned) {
  // An ad that earned nothing leaves the popup open.
  if (!earned) return;
  engine::As<Parameters>(WindowParameters())->MonthlyEvent->ActivateDoubleTokens15("LobbyWidget");
  Close();
}

}  // namespace Ortavia::Velodash::MonthlyEvent
