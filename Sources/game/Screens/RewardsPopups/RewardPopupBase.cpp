/*
 * Gives rewards once per popup, whichever comes first of the ways into Claim: a derived class's
 * claim handler, the hiding of the window or the end of the game.
 */
#include "Sources/game/Screens/RewardsPopups/RewardPopupBase.h"

#include "Sources/game/Services/The.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace Ortavia::Velodash {

REFLECT(RewardPopupBase) {
  BASE(UIPopupWindowBase);
  FIELD(buttonClose);
  FIELD(soundRewardClaimed);
}

void RewardPopupBase::InitInternal() {
  UIPopupWindowBase::InitInternal();
  buttonClose->Clicked.Subscribe<&RewardPopupBase::OnClaimClicked>(this);
}

void RewardPopupBase::OnWindowHidden() {
  Claim();
  UIPopupWindowBase::OnWindowHidden();
}

void RewardPopupBase::LogWrongParameters() const {
  The::MiscLogger()->Error("[" + GetScreenName() + "] Show: invalid parameters type");
}

void RewardPopupBase::Claim(int times) {
  // Set before anything is given, so a call from within GiveRewards ends here too. The first
  // call's `times` counts: Claim(2) after Claim() adds nothing.
  if (std::exchange(isClaimed_, true)) return;
  buttonClose->SetInteractable(false);
  try {
    GiveRewards(times);
    if (const auto own = engine::As<RewardPopupParameters>(WindowParameters())) own->OnRewardsGiven();
  } catch (const std::exception&) {  // the window must go all the same
    engine::LogException(std::current_exception(), "a reward");
  }
}

}  // namespace Ortavia::Velodash
