/*
 * Draws the day's quests, their chest and the main prize from the manager and the player's
 * profile, and passes the clicks on to the manager or to the prize screens. InitInternal wires the
 * buttons; Show starts the timer and the event subscriptions, and Hide and OnDisable both end
 * them. Redrawing goes through UpdateQuestsList, at Show and again after a reset, a replaced
 * reward or a claim, so the screen keeps no copy of the quests to go stale.
 */
#include "Sources/game/DailyQuests/UI/DailyQuestsScreenUI.h"

#include "Sources/game/DailyQuests/DailyQuestsManager.h"
#include "Sources/game/DailyQuests/DailyQuestsParameters.h"
#include "Sources/game/DailyQuests/UI/DailyQuestItemUI.h"
#include "Sources/game/DailyQuests/UI/DailyQuestsPrizeScreens.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/ItemSource.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/Events/DailyEvents.h"
#include "Sources/game/UI/Utils/CurrencyAnimator.h"
#include "Sources/game/UI/Utils/CurrencyIndicators.h"
#include "Sources/game/UI/Utils/Labels.h"
#include "Sources/game/UI/Utils/Progress.h"
#include "Sources/game/UI/Utils/RewardedButton.h"
#include "Sources/game/UI/Utils/SetSeen.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "Sources/game/Values/EAdPlacementType.h"

using namespace engine;

namespace Ortavia::Velodash {

static bool CanBeOpened() {
  const Ref<DailyQuestsManager>& quests = The::DailyQuestsManager();
  // The manager's reference is tested first, since the calls after it need the object.
  return quests && quests->IsDailyQuestsAvailable() && quests->IsDailyQuestsTimeInSync();
}
static const WindowCondition condition(&TypeOf<DailyQuestsScreenUI>, &CanBeOpened);

static const struct DailyQuestsItems final : ItemSource {
  DailyQuestsItems() : ItemSource(EUnlockSource::DailyQuestReward) {}
  // Type and id are ignored: the quests count as a source for any item as long as their screen can
  // be opened.
  bool IsActive(EUnlockableItemType, int) const override { return CanBeOpened(); }
  LocalizedText Label() const override { return LocalizedText("quests", "Quests"); }
  void GoThere(EUnlockableItemType, int, EPopupShowingContexts) const override {
    The::UIController()->ChangeScreenUITo<DailyQuestsScreenUI>();
  }
} items;

REFLECT(DailyQuestsScreenUI) {
  BASE(UIScreen);
  FIELD(dailyQuestsResetTimerLabel);
  FIELD(dailyQuestItems);
  FIELD(resetTimerButton);
  FIELD(questPointsSlider);
  FIELD(questPointsText);
  FIELD(questPointsTextFormat);
  FIELD(dailyChestInProgressState);
  FIELD(dailyChestCollectState);
  FIELD(dailyChestResetQuestsState);
  FIELD(dailyChestFinishedState);
  FIELD(dailyChestCheckBoxesInactiveState);
  FIELD(dailyChestCheckBoxesActiveState);
  FIELD(dailyChestButton);
  FIELD(mainPrizeButton);
  FIELD(currencyIndicator);
  FIELD(rewardAnimator);
  FIELD(mainPrizeInactiveState);
  FIELD(mainPrizeActiveState);
  FIELD(mainPrizeChestObjects);
  FIELD(mainPrizeDeckObjects);
}

int64_t DailyQuestsResetTimerUI::TimeLeftToAvailableLevelsReset() const {
  return The::DailyQuestsManager()->TimeLeftToCurrentQuestsReset();
}

void DailyQuestsScreenUI::InitInternal() {
  UIScreen::InitInternal();
  resetTimerButton->Init(EAdPlacementType::DailyQuestsResetTimer,
                         Bind<&DailyQuestsScreenUI::OnResetTimerAnswered>(this), false);
  dailyQuestsResetTimerUI = New<DailyQuestsResetTimerUI>(dailyQuestsResetTimerLabel);
  for (const Ref<DailyQuestItemUI>& item : dailyQuestItems)
    item->OnCollect.Subscribe<&DailyQuestsScreenUI::OnCollectClicked>(this);
  // Read once, and the window stays loaded when hidden, so a later change of this parameter does
  // not alter the look until InitInternal runs again.
  const bool isDeck = The::DailyQuestsParameters()->data.useDeckInsteadOfChestAsMainPrize;
  SetSeen(mainPrizeDeckObjects, isDeck);
  SetSeen(mainPrizeChestObjects, !isDeck);
  dailyChestButton->Clicked +=
      {this, [] { The::UIController()->ChangeScreenUITo<DailyQuestsChestScreenUI>(); }};
  mainPrizeButton->Clicked +=
      {this, [] { The::UIController()->ChangeScreenUITo<DailyQuestsDeckScreenUI>(); }};
}

void DailyQuestsScreenUI::Show(const Ref<UIWindowParameters>& parameters) {
  UIScreen::Show(parameters);
  dailyQuestsResetTimerUI->Enable();
  UpdateQuestsList();
  // A second Show without a Hide between them would otherwise subscribe twice and redraw twice for
  // each event.
  listens_.Clear();
  listens_.To<&DailyQuestsScreenUI::UpdateQuestsList>(The::DailyEvents()->DailyQuestsWereReset, this);
  listens_.To<&DailyQuestsScreenUI::UpdateQuestsList>(The::DailyQuestsManager()->RewardsWereReplaced, this);
  // The lambda drops the event's arguments, because the whole list is redrawn whichever quest was
  // claimed.
  listens_.To(The::DailyEvents()->DailyQuestRewardClaimed,
              {this, [this](int, const RewardItem&) { UpdateQuestsList(); }});
}
void DailyQuestsScreenUI::Hide() {
  StopListening();
  UIScreen::Hide();
}
void DailyQuestsScreenUI::OnDisable() {
  StopListening();
  UIScreen::OnDisable();
}
void DailyQuestsScreenUI::StopListening() {
  // OnDisable can come before InitInternal has made the timer.
  if (dailyQuestsResetTimerUI) dailyQuestsResetTimerUI->Disable();
  listens_.Clear();
}
void DailyQuestsScreenUI::OnWindowHidden() {
  UIScreen::OnWindowHidden();
  // The window is not unloaded when hidden, so the reward contents are released by hand. The next
  // Show calls SetQuest again for the rows in use.
  for (const Ref<DailyQuestItemUI>& item : dailyQuestItems) item->ReleaseRewardItemContent();
}

void DailyQuestsScreenUI::UpdateQuestsList() {
  const DailyQuestsManager::Quests& quests = The::DailyQuestsManager()->CurrentQuests();
  for (size_t i = 0; i < dailyQuestItems.size(); ++i) {
    // With two quests and three rows, rows 0 and 1 are filled and row 2 is hidden. A quest beyond
    // the last row is not drawn.
    dailyQuestItems[i]->sceneObject().SetActive(i < quests.size());
    if (i < quests.size()) dailyQuestItems[i]->SetQuest(quests[i]->questID);
  }
  ShowDailyChest();
  ShowMainPrize();
  // Part of every redraw, so quests that arrive while the screen is open are marked as viewed too.
  The::DailyQuestsManager()->SetQuestsViewed();
}

// ---- The chest for all of them ----

DailyQuestsScreenUI::EDailyChestState DailyQuestsScreenUI::DailyChestState() const {
  const DailyQuestsPlayerData& progress = The::PlayerProfile()->DailyQuestsPlayerData();
  // The order matters: the chest can't be collected before all quests are, and a new list is
  // offered after the chest has been taken.
  if (!progress.AreAllQuestsCollected()) return EDailyChestState::InProgress;
  if (!progress.isDailyChestCollected) return EDailyChestState::Collect;
  return The::DailyQuestsManager()->IsResetQuestsListAvailable() ? EDailyChestState::ResetQuests
                                                                 : EDailyChestState::Finished;
}

void DailyQuestsScreenUI::ShowDailyChest() {
  const DailyQuestsManager::Quests& quests = The::DailyQuestsManager()->CurrentQuests();
  // Boxes are filled by count, not by which quest was done. If just the second of three is
  // collected, box 0 is active and boxes 1 and 2 are inactive. With two quests, box 2 shows
  // neither state.
  const auto collected = size_t(std::ranges::count(quests, true, &ActiveQuestData::isCollected));
  for (size_t i = 0; i < dailyChestCheckBoxesActiveState.size(); ++i) {
    dailyChestCheckBoxesActiveState[i]->SetActive(i < collected);
    dailyChestCheckBoxesInactiveState[i]->SetActive(i >= collected && i < quests.size());
  }
  const EDailyChestState state = DailyChestState();
  dailyChestInProgressState->SetActive(state == EDailyChestState::InProgress);
  dailyChestCollectState->SetActive(state == EDailyChestState::Collect);
  dailyChestResetQuestsState->SetActive(state == EDailyChestState::ResetQuests);
  dailyChestFinishedState->SetActive(state == EDailyChestState::Finished);
  // Sent at each redraw in this state, not once per visit to the screen.
  if (state == EDailyChestState::ResetQuests)
    The::AdEvents()->RewardedAdOfferPresented.Invoke(EAdPlacementType::DailyQuestsResetTimer);
}

void DailyQuestsScreenUI::OnResetTimerAnswered(bool earned) {
  if (earned) The::DailyQuestsManager()->ReduceTimer();
}
void DailyQuestsScreenUI::OnCollectClicked(const Ref<DailyQuestItemUI>& item) {
  // Taken before the claim, as the amount afterwards tells whether the reward was money.
  const int before = The::PlayerProfile()->CurrencyAmount();
  // Must precede the claim, or the counter could jump to the new amount before the money has flown
  // there.
  currencyIndicator->SetManualUpdateModeState(true);
  The::DailyQuestsManager()->ClaimCompletedQuestReward(item->QuestID());
  // An unchanged amount, say 100 before and after, means there is nothing to fly, so the counter
  // goes back to updating itself.
  if (The::PlayerProfile()->CurrencyAmount() == before)
    return currencyIndicator->SetManualUpdateModeState(false);
  // Set before ShowGift, so that the flight begins at the row that was clicked.
  rewardAnimator->CurrencyStart = item->rewardContainer->Get<RectTransform>();
  currencyIndicator->ShowGift(rewardAnimator, before).Forget();
}

// ---- The main prize for quest points ----

void DailyQuestsScreenUI::ShowMainPrize() {
  const int points = The::PlayerProfile()->DailyQuestsPlayerData().questPoints;
  const int goal = The::DailyQuestsParameters()->data.questPointsToGetMainPrize;
  // 30 points of 40 give 0.75; without the casts the integer division would give 0. A goal of zero
  // or less leaves the bar empty and avoids dividing by zero.
  questPointsSlider->SetValue(goal > 0 ? float(points) / float(goal) : 0);
  questPointsText->SetValue(FormatOr("", questPointsTextFormat, points, goal));
  // The manager decides, not the points above. The deck screen's own condition asks the same
  // question, so the active look and the way in agree.
  const bool isReady = The::DailyQuestsManager()->IsDailyDeckReadyToCollect();
  SetSeen(mainPrizeActiveState, isReady);
  SetSeen(mainPrizeInactiveState, !isReady);
}

}  // namespace Ortavia::Velodash
