/*
 * Draws one ladder of prizes and the bar that shows how far the player is. Show reads amount,
 * prizes and claims from the event, gives each slot its state and sends the bar from the value in
 * the preferences to the new one. Nothing is claimed here: a press on a ready slot goes up through
 * the ladder's ReadyClicked with currency and place, and the owner has to call Show again
 * afterwards.
 */
#include "Sources/game/LiveOpsEvents/RecordOfTheDay/RecordOfTheDayLadder.h"

#include <cmath>

#include "Sources/game/LiveOpsEvents/RecordOfTheDay/LiveOpsEventRecordOfTheDay.h"
#include "Sources/game/RewardItems/RewardItemsUIContentConfig.h"
#include "Sources/game/Screens/RewardsPopups/RewardItemContentUI.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "engine/scene/SceneObject.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Image.h"

using engine::Preferences;

namespace Ortavia::Velodash::LiveOpsEvents {

using Slot = UILiveOpsRecordOfTheDayRewardsSlotsItem;
using Ladder = RecordOfTheDayLadder;

REFLECT(UILiveOpsRecordOfTheDayRewardsSlotsItem) {
  BASE(Component);
  FIELD(buttonCollect);
  FIELD(textRaceScore);
  FIELD(scoreImage);
  FIELD(colorNormal);
  FIELD(colorReady);
  FIELD(rewards);
  FIELD(rewardsLook);
  FIELD(gameObjectNormal);
  FIELD(gameObjectReady);
  FIELD(gameObjectOpened);
  FIELD(_lockedSound);
}
REFLECT(RecordOfTheDayLadder) {
  BASE(Component);
  FIELD(currencyType);
  FIELD(amountText);
  FIELD(bar);
  FIELD(slots);
  FIELD(soundProgressChanged);
  FIELD(sliderAnimationDelay);
  FIELD(sliderAnimationDuration);
}

// ---- A prize ----

void Slot::OnCreate() { buttonCollect->Clicked.Subscribe<&Slot::OnClicked>(this); }

void Slot::Show(const RecordOfTheDayChest& chest, EState state) {
  textRaceScore->SetValue(std::to_string(chest.CheckAmount));
  scoreImage->color = state == EState::Normal ? colorNormal : colorReady;
  RewardItemContentUIBase::Show(*rewards, *rewardsLook, chest.RewardItems());
  // Active for Opened as well as for Normal, so an opened slot has both of these objects on.
  gameObjectNormal->SetActive(state != EState::ReadyToOpen);
  gameObjectReady->SetActive(state == EState::ReadyToOpen);
  gameObjectOpened->SetActive(state == EState::Opened);
  // Punches only on a change. A slot starts as Normal, so a first Show with Normal is still, while
  // one with ReadyToOpen or Opened punches.
  if (std::exchange(_currentState, state) != state) Punch();
}

void Slot::OnClicked() {
  if (_currentState == EState::ReadyToOpen) return ReadyClicked();
  // An opened slot doesn't answer at all. A locked one ignores presses until its punch has ended,
  // so quick taps don't pile up the sound.
  if (_currentState == EState::Opened || (punch_ && punch_->IsRunning())) return;
  Punch();
  _lockedSound.Play();
}

void Slot::Punch() {
  // Finishes the punch before, so that the new one starts from the scale at rest and not from one
  // in mid-swing.
  if (punch_) punch_->Complete();
  punch_ = engine::Tween::PunchScale(scoreImage->transform(), engine::Vec3(0.2f), 0.4f);
  punch_->SetUnscaled();
}

// ---- The ladder ----

std::string_view Ladder::ShownKey(ECurrencyType currencyType) {
  return currencyType == ECurrencyType::DailyChallengeCoins ? "UILiveOpsPopupRecordOfTheDay.LastCoins"
                                                            : "UILiveOpsPopupRecordOfTheDay.LastScore";
}

Ladder::Progress Ladder::GetProgress(const std::vector<RecordOfTheDayChest>& prizes, int amount) {
  if (prizes.empty()) return {};
  const float share = 1 / float(prizes.size());
  int reached = 0, last = 0;
  for (const RecordOfTheDayChest& prize : prizes) {
    if (prize.CheckAmount > amount) {
      const float part = share * float(amount - last) / float(prize.CheckAmount - last);
      const float value = share * float(reached) + part;
      return {value, value - 0.08f * part};
    }
    last = prize.CheckAmount;
    ++reached;
  }
  return {1, 1};
}

void Ladder::Show(const LiveOpsEventRecordOfTheDay& event) {
  const int amount = event.GetAmount(currencyType);
  amountText->SetValue(std::to_string(amount));
  std::vector<RecordOfTheDayChest> prizes = event.GetLadder(currencyType);
  // Cut before GetProgress, so that a full bar means the last prize that has a slot. The list is a
  // copy, and the config keeps its prizes.
  if (prizes.size() > slots.size()) prizes.resize(slots.size());
  for (size_t i = 0; i < slots.size(); ++i) {
    slots[i]->sceneObject().SetActive(i < prizes.size());
    if (i >= prizes.size()) continue;
    // Assigned and not added, so showing the ladder again doesn't make one press count twice.
    slots[i]->ReadyClicked = {this, [this, i] { ReadyClicked(currencyType, int(i)); }};
    slots[i]->Show(prizes[i], event.IsRewardClaimed(currencyType, int(i)) ? Slot::EState::Opened
                              : prizes[i].CheckAmount <= amount           ? Slot::EState::ReadyToOpen
                                                                          : Slot::EState::Normal);
  }
  const Progress progress = GetProgress(prizes, amount);
  MoveBar(float(Preferences::Real(ShownKey(currencyType))), progress.shown);
  Preferences::SetReal(ShownKey(currencyType), progress.value);
}

void Ladder::MoveBar(float from, float to) {
  bar->fillAmount = from;
  // A motion left from an earlier Show would go on writing to the same fill.
  if (motion_) motion_->Kill();
  // The bar stands at its goal already, so there is neither sound nor motion.
  if (std::abs(to - from) < 1e-6f) return;
  soundProgressChanged.Play();
  motion_ = engine::Tween::To<float>(
      this, [this] { return bar->fillAmount; }, [this](float value) { bar->fillAmount = value; }, to,
      sliderAnimationDuration);
  motion_->SetDelay(sliderAnimationDelay)->SetEase(engine::Ease::OutExpo)->SetUnscaled();
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
