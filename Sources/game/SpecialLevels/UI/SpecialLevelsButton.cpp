/*
 * Connects the start screen's button to the special levels screen and keeps its alert marker
 * current. The base asks the overrides whether the feature is unlocked, how many levels that takes
 * and whether the time is in sync. While enabled, the button listens to the availability
 * controller: a time sync refreshes the whole state, the other two signals only the marker. In
 * coming soon mode a click shows tips instead.
 */
#include "Sources/game/SpecialLevels/UI/SpecialLevelsButton.h"

#include "Sources/game/SpecialLevels/SpecialLevelsAvailabilityController.h"
#include "Sources/game/SpecialLevels/SpecialLevelsConfig.h"
#include "Sources/game/SpecialLevels/UI/SpecialLevelsScreenUI.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Utils/ShortTimeNotificationUI.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

namespace Ortavia::Velodash {

using Offer = SpecialLevelsAvailabilityController;

REFLECT(SpecialLevelsButton) {
  BASE(FeatureButton);
  FIELD(openSpecialLevelsScreenButton);
  FIELD(comingSoonTipTweenAnimations);
  FIELD(nowViewedLevelAlertMarker);
  FIELD(isComingSoonMode);
}

void SpecialLevelsButton::OnCreate() {
  openSpecialLevelsScreenButton->Clicked.Subscribe<&SpecialLevelsButton::OnClicked>(this);
}
void SpecialLevelsButton::OnEnable() {
  FeatureButton::OnEnable();
  // Catches up with what changed while the button was disabled and not listening.
  UpdateState();
  using This = SpecialLevelsButton;
  Offer& offer = *The::SpecialLevelsAvailabilityController();
  listens_.To<&This::UpdateState>(offer.SpecialLevelsTimeWasSynced, this);
  listens_.To<&This::RefreshAlertMarkerState>(offer.AvailableSpecialLevelsWereRefreshed, this);
  // The signal carries a level ID, which the lambda drops because the marker depends on all levels
  // together.
  listens_.To(offer.SpecialLevelContentDownload, {this, [this](int) { RefreshAlertMarkerState(); }});
}
void SpecialLevelsButton::OnDisable() {
  // Pairs with OnEnable; without it, enabling again would add the same handlers twice.
  listens_.Clear();
  FeatureButton::OnDisable();
}

int SpecialLevelsButton::CompletedLevelsToUnlock() const {
  return The::SpecialLevelsConfig()->NeedCompletedLevelsCountToUnlockSpecialLevels();
}
bool SpecialLevelsButton::IsUnlocked() const { return !isComingSoonMode && Offer::IsSpecialLevelsUnlocked(); }
bool SpecialLevelsButton::IsTimeInSync() const { return Offer::IsSpecialLevelsTimeInSync(); }
void SpecialLevelsButton::Open() { The::UIController()->ChangeScreenUITo<SpecialLevelsScreenUI>(); }

void SpecialLevelsButton::UpdateState() {
  ShowWhetherOpen();
  RefreshAlertMarkerState();
}
void SpecialLevelsButton::RefreshAlertMarkerState() {
  // A level waiting to be played doesn't raise the marker while the button itself isn't open.
  nowViewedLevelAlertMarker->SetActive(
      IsOpen() && The::SpecialLevelsAvailabilityController()->IsAnyDownloadedNotCompletedAndUnlockedLevel());
}

void SpecialLevelsButton::OnClicked() {
  if (!isComingSoonMode) return OpenOrExplain();
  for (const auto& tip : comingSoonTipTweenAnimations) tip->TriggerShow();
}

}  // namespace Ortavia::Velodash
