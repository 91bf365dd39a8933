/*
 * Feeds the base button the daily quests' unlock level, availability and time sync. It redraws the
 * open state and the alert marker on enabling, and again when the quest time is synced or the
 * quests are reset.
 */
#include "Sources/game/DailyQuests/UI/DailyQuestsBottomButton.h"

#include "Sources/game/DailyQuests/DailyQuestsManager.h"
#include "Sources/game/DailyQuests/DailyQuestsParameters.h"
#include "Sources/game/DailyQuests/UI/DailyQuestsScreenUI.h"
#include "Sources/game/Services/Events/DailyEvents.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

namespace Ortavia::Velodash {

using Button = DailyQuestsBottomButton;

REFLECT(DailyQuestsBottomButton) {
  BASE(FeatureButton);
  FIELD(openDailyQuestsButton);
  FIELD(alertMarker);
}

// Subscribed at creation and not in OnEnable, so that turning the button off and on adds no second
// handler.
void Button::OnCreate() { openDailyQuestsButton->Clicked.Subscribe<&Button::OpenOrExplain>(this); }
void Button::OnEnable() {
  FeatureButton::OnEnable();
  // Events sent while the button was disabled were missed, so the state is read afresh before
  // listening starts.
  UpdateState();
  listens_.To<&Button::UpdateState>(The::DailyQuestsManager()->DailyQuestsTimeWasSynced, this);
  listens_.To<&Button::UpdateState>(The::DailyEvents()->DailyQuestsWereReset, this);
}
void Button::OnDisable() {
  listens_.Clear();
  FeatureButton::OnDisable();
}

int Button::CompletedLevelsToUnlock() const {
  return The::DailyQuestsParameters()->data.numberOfCompletedLevelsRequiredToUnlockDailyQuests;
}
bool Button::IsUnlocked() const { return DailyQuestsManager::IsDailyQuestsAvailable(); }
bool Button::IsTimeInSync() const { return The::DailyQuestsManager()->IsDailyQuestsTimeInSync(); }
void Button::Open() { The::UIController()->ChangeScreenUITo<DailyQuestsScreenUI>(); }

void Button::UpdateState() {
  ShowWhetherOpen();
  const DailyQuestsManager& quests = *The::DailyQuestsManager();
  // A closed feature shows no marker, even with unseen quests or a reward waiting.
  alertMarker->SetActive(IsOpen() &&
                         (quests.IsAnyNotViewedQuest() || quests.IsAnyQuestAvailableToCollectReward()));
}

}  // namespace Ortavia::Velodash
