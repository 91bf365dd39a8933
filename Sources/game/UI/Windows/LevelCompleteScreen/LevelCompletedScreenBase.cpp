/*
 * Gives results screens a common way to count money up: the indicator is put in manual mode at
 * initialisation, and CountUp then runs it from the old amount to the new one with a sound and
 * icons.
 */
#include "Sources/game/UI/Windows/LevelCompleteScreen/LevelCompletedScreenBase.h"

#include "Sources/game/UI/Utils/CurrencyAnimator.h"
#include "Sources/game/UI/Utils/CurrencyIndicators.h"
#include "Sources/game/UI/Windows/LevelCompleteScreen/BossUnlockProgressBar.h"
#include "Sources/game/UI/Windows/LevelCompleteScreen/PlayerCupPanel.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(LevelCompletedScreenBase) {
  BASE(UIScreenWithoutWayBack);
  FIELD(playerCup);
  FIELD(bossCup);
  FIELD(currencyIndicator);
  FIELD(currencyAnimator);
  FIELD(currencyAnimationSound);
}

void LevelCompletedScreenBase::InitInternal() {
  UIScreenWithoutWayBack::InitInternal();
  currencyIndicator->SetManualUpdateModeState(true);
}

Task<> LevelCompletedScreenBase::CountUp(int currencyBefore, int currencyAfter) {
  constexpr int icons = 15;
  constexpr float seconds = 1;
  // Equal or falling amounts end here, before any sound or animation.
  if (currencyAfter <= currencyBefore) co_return;
  currencyAnimationSound.Play();
  // Not awaited: it runs beside the icons for the same one second, and the task ends with the
  // icons.
  currencyIndicator->SetValueAnimated(currencyBefore, currencyAfter, seconds);
  co_await currencyAnimator->PlayCurrencyAndWait(icons, seconds, Life());
}

}  // namespace Ortavia::Velodash
