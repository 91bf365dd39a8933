/*
 * Draws one daily quest and reports the click that collects it. SetQuest joins the player's
 * progress from the profile with the quest's config and sets every part of the item from them.
 * Nothing here follows later changes, so SetQuest must be called again after progress or a claim.
 * The debug widget does just that: it fills the quest's progress, then redraws the item above it.
 */
#include "Sources/game/DailyQuests/UI/DailyQuestItemUI.h"

#include "Sources/game/DailyQuests/DailyQuestsParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Screens/RewardsPopups/RewardItemContentUI.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Utils/Labels.h"
#include "Sources/game/UI/Utils/ProgressStickItem.h"
#include "Sources/game/UI/Utils/SetSeen.h"
#include "engine/assets/Assets.h"
#include "engine/host/Time.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(DailyQuestItemUI) {
  BASE(Component);
  FIELD(button);
  FIELD(titleText);
  FIELD(carTypes);
  FIELD(icon);
  FIELD(stickBarProgressObject);
  FIELD(textProgressObject);
  FIELD(progressStickBar);
  FIELD(progressText);
  FIELD(progressTextFormat);
  FIELD(inProgressStateObject);
  FIELD(collectStateObject);
  FIELD(collectedStateObject);
  FIELD(normalRarityObject);
  FIELD(rareRarityObject);
  FIELD(epicRarityObject);
  FIELD(rewardContainer);
  FIELD(collectSound);
}
REFLECT(DailyQuestCompleteDebugWidget) {
  BASE(Component);
  FIELD(progressBarObject);
  FIELD(progressBarFill);
}

void DailyQuestItemUI::OnCreate() {
  if (button) button->Clicked.Subscribe<&DailyQuestItemUI::OnClicked>(this);
}
// Only announces the click. The item keeps its look until SetQuest is called again.
void DailyQuestItemUI::OnClicked() {
  OnCollect(this);
  collectSound.Play();
}

void DailyQuestItemUI::SetQuest(int questID) {
  // Stored before the lookups, so QuestID() gives the new ID even when a missing quest or config
  // leaves the old picture standing.
  questID_ = questID;
  const Ref<ActiveQuestData> quest =
      The::PlayerProfile()->DailyQuestsPlayerData().GetActiveQuestData(questID);
  const Ref<DailyQuestConfig> config = The::DailyQuestsParameters()->GetQuestByID(questID);
  if (!quest || !config) return;
  const DailyQuestParametersBase& asked = *config->questParameters;

  titleText->SetValue(config->description);
  icon->sprite = Assets::Get<Sprite>(config->icon.Address());
  // The position in the list is the car type's number: a required type of 1 lights only
  // carTypes[1], and a quest open to all cars lights none.
  for (size_t i = 0; i < carTypes.size(); ++i)
    carTypes[i]->SetActive(asked.isCarTypeRequired && i == size_t(asked.requiredCarType));

  const bool isCounted = config->progressVisualType == EDailyQuestItemProgressVisualType::StickBar;
  stickBarProgressObject->SetActive(isCounted);
  textProgressObject->SetActive(!isCounted);
  if (isCounted) {
    // The casts cut off fractions, so 4.9 of 10 shows as 4 and a goal never looks reached too
    // early.
    progressStickBar->SetValue(int(quest->progress), int(quest->targetProgress));
  } else {
    progressText->SetValue(FormatOr("", progressTextFormat, quest->progress, quest->targetProgress));
  }

  // Collected is tested first, because a claimed quest is still a completed one and would
  // otherwise offer its reward again.
  const State state = quest->isCollected     ? State::Collected
                      : quest->IsCompleted() ? State::Collect
                                             : State::InProgress;
  SetSeen(inProgressStateObject, state == State::InProgress);
  SetSeen(collectStateObject, state == State::Collect);
  SetSeen(collectedStateObject, state == State::Collected);
  // Clicks get through only while there is a reward to collect.
  if (button) button->SetInteractable(state == State::Collect);
  SetSeen(normalRarityObject, quest->questRarity == EDailyQuestRarity::Normal);
  SetSeen(rareRarityObject, quest->questRarity == EDailyQuestRarity::Rare);
  SetSeen(epicRarityObject, quest->questRarity == EDailyQuestRarity::Epic);

  rewardContainer->sceneObject().SetActive(state != State::Collected);
  RewardItemContentUIBase::Show(
      *rewardContainer, *The::DailyQuestsParameters()->questRewardItemsUIContentConfig, {quest->reward});
}
// Destroys the reward views but keeps their container for the next SetQuest.
void DailyQuestItemUI::ReleaseRewardItemContent() {
  for (const Ref<SceneObject>& view : rewardContainer->Children()) Destroy(view);
}

// ---- For developers ----

void DailyQuestCompleteDebugWidget::OnCreate() { sceneObject().SetActive(false); }

// Press and release both reset the timer, so two holds of 0.4 seconds don't add up. Being disabled
// ends a hold in the same way.
void DailyQuestCompleteDebugWidget::SetPressed(bool pressed) {
  isPointerDown_ = pressed;
  pointerDownTimer_ = progressBarFill->fillAmount = 0;
  progressBarObject->SetActive(pressed);
}
void DailyQuestCompleteDebugWidget::OnUpdate() {
  if (!isPointerDown_) return;
  pointerDownTimer_ += Time::Step();
  // After 0.3 of the 0.75 seconds the bar is 0.4 full.
  progressBarFill->fillAmount = std::min(pointerDownTimer_ / PointerDownTimeToCompleteQuest, 1.f);
  if (pointerDownTimer_ < PointerDownTimeToCompleteQuest) return;
  // Ends the hold first, so one press completes the quest once even if the finger stays down.
  SetPressed(false);
  const auto item = GetInParents<DailyQuestItemUI>();
  const auto quest = The::PlayerProfile()->DailyQuestsPlayerData().GetActiveQuestData(item->QuestID());
  // Bypasses the trackers, so a required car type doesn't matter here.
  quest->SetProgress(quest->targetProgress);
  item->SetQuest(item->QuestID());
}

}  // namespace Ortavia::Velodash
