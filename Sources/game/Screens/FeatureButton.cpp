/*
 * Gives buttons of locked features their look, unlock tip and click behaviour, while derived
 * classes supply the conditions and Open.
 */
#include "Sources/game/Screens/FeatureButton.h"

#include "Sources/game/UI/Utils/ShortTimeNotificationUI.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

namespace Ortavia::Velodash {

REFLECT(FeatureButton) {
  BASE(TextComponentLocalizerBase);
  FIELD(activeButtonIcon);
  FIELD(inactiveButtonIcon);
  FIELD(buttonImageComponent);
  FIELD(unlockTipTextFieldFormat);
  FIELD(unlockTipTextField);
  FIELD(unlockTipTweenAnimations);
  FIELD(noInternetConnectionIcon);
  FIELD(noInternetConnectionHintAnimation);
}

void FeatureButton::RefreshTextComponentText() {
  // If 6 completed levels are required, the tip says 7, the level that follows them.
  unlockTipTextField->SetValue(unlockTipTextFieldFormat.Formatted({CompletedLevelsToUnlock() + 1}));
}

void FeatureButton::ShowWhetherOpen() {
  buttonImageComponent->sprite = IsOpen() ? activeButtonIcon : inactiveButtonIcon;
  noInternetConnectionIcon->SetActive(!IsTimeInSync());
}

void FeatureButton::OpenOrExplain() {
  // Missing time is explained first, so Open is reached only with the time in sync and the feature
  // unlocked.
  if (!IsTimeInSync()) return noInternetConnectionHintAnimation->TriggerShow();
  if (IsUnlocked()) return Open();
  for (const auto& tip : unlockTipTweenAnimations) tip->TriggerShow();
}

}  // namespace Ortavia::Velodash
