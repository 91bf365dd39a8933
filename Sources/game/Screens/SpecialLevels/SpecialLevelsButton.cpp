/*
 * Shows whether the special levels can be entered and, on a click, either opens them or plays the
 * hint that explains why not. UpdateState sets the icons when the button is enabled and when the
 * time is synced, and keeps the lock state for the marker and the click. The sync state isn't kept
 * but asked for each time.
 */
#include "Sources/game/Screens/SpecialLevels/SpecialLevelsButton.h"

#include "Sources/game/Screens/SpecialLevels/SpecialLevelsScreenUI.h"
#include "Sources/game/SpecialLevels/SpecialLevelsAvailabilityController.h"
#include "Sources/game/SpecialLevels/SpecialLevelsConfig.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Utils/ShortTimeNotificationUI.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

using namespace engine;

namespace Ortavia::Velodash {

using Offer = SpecialLevelsAvailabilityController;

REFLECT(SpecialLevelsButton) {
  BASE(TextComponentLocalizerBase);
  FIELD(activeButtonIcon);
  FIELD(inactiveButtonIcon);
  FIELD(buttonImageComponent);
  FIELD(openSpecialLevelsScreenButton);
  FIELD(unlockTipTextFieldFormat);
  FIELD(unlockTipTextField);
  FIELD(unlockTipTweenAnimations);
  FIELD(comingSoonTipTweenAnimations);
  FIELD(nowViewedLevelAlertMarker);
  FIELD(isComingSoonMode);
  FIELD(noInternetConnectionIcon);
  FIELD(noInternetConnectionHintAnimation);
}

void SpecialLevelsButton::OnCreate() {
  openSpecialLevelsScreenButton->Clicked.Subscribe<&SpecialLevelsButton::OnClicked>(this);
}

void SpecialLevelsButton::RefreshTextComponentText() {
  unlockTipTextField->SetValue(unlockTipTextFieldFormat.Formatted(
      {The::SpecialLevelsConfig()->NeedCompletedLevelsCountToUnlockSpecialLevels()}));
}

void SpecialLevelsButton::OnEnable() {
  TextComponentLocalizerBase::OnEnable();
  // Catches up with what happened while the button was disabled and not listening.
  UpdateState();
  using This = SpecialLevelsButton;
  Offer& offer = *The::SpecialLevelsAvailabilityController();
  listens_.To<&This::UpdateState>(offer.SpecialLevelsTimeWasSynced, this);
  listens_.To<&This::RefreshAlertMarkerState>(offer.AvailableSpecialLevelsWereRefreshed, this);
  listens_.To(offer.SpecialLevelContentDownload, {this, [this](int) { RefreshAlertMarkerState(); }});
}
void SpecialLevelsButton::OnDisable() {
  listens_.Clear();
  TextComponentLocalizerBase::OnDisable();
}

void SpecialLevelsButton::UpdateState() {
  // Coming soon counts as locked and returns early, so the marker and the connection icon stay as
  // the scene has them.
  if (isComingSoonMode) return OnSpecialLevelsLockedStateIsChanged(false);
  OnSpecialLevelsLockedStateIsChanged(Offer::IsSpecialLevelsUnlocked());
  // Has to follow the line above, since the marker depends on the lock state stored there.
  RefreshAlertMarkerState();
  const bool isOnline = Offer::IsSpecialLevelsTimeInSync();
  noInternetConnectionIcon->SetActive(!isOnline);
  // Overrides the icon chosen for the lock state: an unlocked button still looks inactive until
  // the time is in sync.
  if (!isOnline) buttonImageComponent->sprite = inactiveButtonIcon;
}

void SpecialLevelsButton::OnSpecialLevelsLockedStateIsChanged(bool isUnlocked) {
  isSpecialLevelsUnlocked = isUnlocked;
  buttonImageComponent->sprite = isUnlocked ? activeButtonIcon : inactiveButtonIcon;
}

void SpecialLevelsButton::RefreshAlertMarkerState() {
  if (isComingSoonMode) return;
  // The levels are searched last, only when the button is unlocked and in sync.
  nowViewedLevelAlertMarker->SetActive(
      isSpecialLevelsUnlocked && Offer::IsSpecialLevelsTimeInSync() &&
      The::SpecialLevelsAvailabilityController()->IsAnyDownloadedNotCompletedAndUnlockedLevel());
}

void SpecialLevelsButton::OnClicked() {
  auto play = [](const auto& tips) {
    for (const auto& tip : tips) tip->TriggerShow();
  };
  // The order decides which hint wins: a player who is both out of sync and locked sees the
  // connection hint, not the unlock tip.
  if (isComingSoonMode) {
    play(comingSoonTipTweenAnimations);
  } else if (!Offer::IsSpecialLevelsTimeInSync()) {
    noInternetConnectionHintAnimation->TriggerShow();
  } else if (isSpecialLevelsUnlocked) {
    The::UIController()->ChangeScreenUITo<SpecialLevelsScreenUI>();
  } else {
    play(unlockTipTweenAnimations);
  }
}

}  // namespace Ortavia::Velodash
