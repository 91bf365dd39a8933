/*
 * Draws the start screen's button for daily quests and decides what a click on it does.
 * UpdateState reads DailyQuestsManager when the button is enabled, when the time gets synced and
 * when the quests are reset, and sets icon and markers from it. OnClicked asks the manager again
 * instead of trusting the picture, and then opens the screen or shows one of two hints.
 */
#include "Sources/game/Screens/DailyQuests/DailyQuestsBottomButton.h"

#include "Sources/game/DailyQuests/DailyQuestsManager.h"
#include "Sources/game/DailyQuests/DailyQuestsParameters.h"
#include "Sources/game/Screens/DailyQuests/DailyQuestsScreenUI.h"
#include "Sources/game/Services/Events/DailyEvents.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Utils/ShortTimeNotificationUI.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(DailyQuestsBottomButton) {
  BASE(TextComponentLocalizerBase);
  FIELD(activeButtonIcon);
  FIELD(inactiveButtonIcon);
  FIELD(buttonImageComponent);
  FIELD(openDailyQuestsButton);
  FIELD(unlockTipTextFieldFormat);
  FIELD(unlockTipTweenAnimations);
  FIELD(unlockTipTextField);
  FIELD(alertMarker);
  FIELD(noInternetConnectionIcon);
  FIELD(noInternetConnectionHintAnimation);
}

void DailyQuestsBottomButton::OnCreate() {
  // Subscribed once at creation, whereas the events in listens_ are held only while the button is
  // enabled.
  openDailyQuestsButton->Clicked.Subscribe<&DailyQuestsBottomButton::OnClicked>(this);
}
void DailyQuestsBottomButton::RefreshTextComponentText() {
  const int races = The::DailyQuestsParameters()->data.numberOfCompletedLevelsRequiredToUnlockDailyQuests;
  // The tip names the level after the required ones: with 4 completed levels required it says 5.
  unlockTipTextField->SetValue(unlockTipTextFieldFormat.Formatted({races + 1}));
}

void DailyQuestsBottomButton::OnEnable() {
  TextComponentLocalizerBase::OnEnable();
  UpdateState();
  using Button = DailyQuestsBottomButton;
  listens_.To<&Button::UpdateState>(The::DailyQuestsManager()->DailyQuestsTimeWasSynced, this);
  listens_.To<&Button::UpdateState>(The::DailyEvents()->DailyQuestsWereReset, this);
}
void DailyQuestsBottomButton::OnDisable() {
  listens_.Clear();
  TextComponentLocalizerBase::OnDisable();
}

void DailyQuestsBottomButton::UpdateState() {
  const DailyQuestsManager& quests = *The::DailyQuestsManager();
  // Without synced time the quests count as closed, whatever IsDailyQuestsAvailable would say; it
  // isn't even asked then.
  const bool isOnline = quests.IsDailyQuestsTimeInSync(),
             isOpen = isOnline && quests.IsDailyQuestsAvailable();
  buttonImageComponent->sprite = isOpen ? activeButtonIcon : inactiveButtonIcon;
  noInternetConnectionIcon->SetActive(!isOnline);
  // New quests or waiting rewards raise the marker only when a click would lead to them.
  alertMarker->SetActive(isOpen &&
                         (quests.IsAnyNotViewedQuest() || quests.IsAnyQuestAvailableToCollectReward()));
}

void DailyQuestsBottomButton::OnClicked() {
  const DailyQuestsManager& quests = *The::DailyQuestsManager();
  if (!quests.IsDailyQuestsTimeInSync()) {
    noInternetConnectionHintAnimation->TriggerShow();
  } else if (quests.IsDailyQuestsAvailable()) {
    The::UIController()->ChangeScreenUITo<DailyQuestsScreenUI>();
  } else {
    for (const auto& tip : unlockTipTweenAnimations) tip->TriggerShow();
  }
}

}  // namespace Ortavia::Velodash
