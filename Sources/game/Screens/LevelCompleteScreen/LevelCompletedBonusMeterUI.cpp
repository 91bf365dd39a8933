/*
 * Runs the race results in which an ad multiplies the reward by what the arrow points at.
 * ApplyWindowParameters fills in the values and starts the rows; their end leads to Reveal and
 * then to OnRevealed, which frees the input and sets the arrow going. From there an earned ad or
 * the skip button, each after asking Choose, leads to Finish, which counts the money up and calls
 * onFinish. _multiplierIndex, kept up to date by the meter's callback, decides the amount.
 */
#include "Sources/game/Screens/LevelCompleteScreen/LevelCompletedBonusMeterUI.h"

#include "Sources/Common/Localization/Localizer.h"
#include "Sources/game/Level/RaceRewardHandler.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/Screens/LevelCompleteScreen/BonusMeterAnimation.h"
#include "Sources/game/Screens/LevelCompleteScreen/BossUnlockProgressBar.h"
#include "Sources/game/Screens/LevelCompleteScreen/CarTableWithBonusmeterLevelCompleted.h"
#include "Sources/game/Screens/LevelCompleteScreen/LevelCompletedUIA.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/UI/Utils/CurrencyIndicators.h"
#include "Sources/game/UI/Utils/OpensLater.h"
#include "Sources/game/UI/Utils/RewardedButton.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"
#include "Sources/game/Values/EAdPlacementType.h"
#include "engine/core/Strings.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

using Window = LevelCompletedBonusMeterUI;

REFLECT(LevelCompletedBonusMeterUI) {
  BASE(LevelCompletedScreenBase);
  FIELD(carTable);
  FIELD(bonusMeterAnimation);
  FIELD(rewardCanvasGroup);
  FIELD(bonusmeterCanvasGroup);
  FIELD(rewardAmountLabel);
  FIELD(collectedCurrencyText);
  FIELD(regularRewardColor);
  FIELD(bonusRewardColor);
  FIELD(rewardButton);
  FIELD(continueButton);
  FIELD(continueButtonText);
  FIELD(continueDelay);
}

static constexpr EAdPlacementType placement = EAdPlacementType::RewardedRaceResultsBonusMeter;

void Window::InitInternal() {
  LevelCompletedScreenBase::InitInternal();
  LeaveBy<&Window::OnSkip>(continueButton, this);
  // The button gets one callback to pause the meter and one for the ad's outcome, which must
  // either let the arrow go on or stop it.
  rewardButton->Init(placement, Bind<&Window::PauseMeter>(this), Bind<&Window::OnAdAnswered>(this), false);
  rewardButton->Clicked.Subscribe<&Window::OnRewardButtonClicked>(this);
}

void Window::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  LevelCompletedScreenBase::ApplyWindowParameters(parameters);
  auto race = As<LevelCompletedUIA::Parameters>(parameters);
  const RewardBlockLevelCompleted::Parameters& reward = race->rewardBlockData;
  _currencyReward = reward.currencyReward;
  currencyIndicator->SetValue(reward.CurrencyBefore());
  ShowCollectedCurrency(*collectedCurrencyText, reward.collectedCurrency);
  // The plain amount stands only until Reveal, where the meter reports its first sector and the
  // multiplied one replaces it. Without multipliers it stays.
  ShowAmount(_currencyReward, regularRewardColor);
  continueButtonText->SetValue(
      Upper(Localization::Localizer::Localize("take_amount", "Take {0}", std::to_string(_currencyReward))));

  _multiplierIndex = 0;
  _bonusMultipliers = ParametersOf<RewardsAndProgressionGameParameters>()->data.BonusMeterMultipliers;
  if (_bonusMultipliers.empty()) LogError("There are no BonusMeterMultipliers: the results offer no ad.");
  bonusMeterAnimation->sceneObject().SetActive(!_bonusMultipliers.empty());
  rewardButton->sceneObject().SetActive(!_bonusMultipliers.empty());

  rewardCanvasGroup->alpha = bonusmeterCanvasGroup->alpha = 0;
  // Reset before the rows start, because OnWindowShown reads it to decide whether input has to be
  // held back.
  isRevealed_ = false;
  UI::OpenLater(continueButton, continueDelay);
  // The cup is shown in the player's row only while a boss is active, and it is from there that
  // Reveal lets it fly.
  carTable->UpdateList(race->placeInRace, race->bossActive && race->wonBossCup);
  carTable->AnimateList(Bind<&Window::Reveal>(this));
}

void Window::OnWindowShown() {
  // OnRevealed lifts this again. Had it already run, nothing in this class would, so no override
  // is added then.
  if (!isRevealed_) AddShownWindowDisableInputOverride();
  LevelCompletedScreenBase::OnWindowShown();
  if (!_bonusMultipliers.empty()) The::AdEvents()->RewardedAdOfferPresented.Invoke(placement);
}

void Window::Reveal() {
  constexpr float seconds = 0.3f;
  // Nothing waits for the flight: it runs beside the fade-in, and Finish puts the cup in its place
  // if the player is quicker.
  bossCup->Fly(carTable->PlayerCupPosition(), {});
  // Reports the first sector at once, so the label has its multiplied amount before the fade-in
  // makes it visible.
  bonusMeterAnimation->Initialize(_bonusMultipliers, Bind<&Window::OnSectorChanged>(this));
  Tween::Make(this, seconds,
              [this](float way) { rewardCanvasGroup->alpha = bonusmeterCanvasGroup->alpha = way; })
      ->SetUnscaled()
      ->OnComplete(Bind<&Window::OnRevealed>(this));
}
void Window::OnRevealed() {
  isRevealed_ = true;
  RemoveShownWindowDisableInputOverride();
  // Does nothing without multipliers, since Initialize has then lit no sector.
  bonusMeterAnimation->Play();
}

// ---- For an ad ----

int Window::AmountUnderArrow() const {
  // A reward of 50 under a multiplier of 2.5 gives 125. The list must not be empty; when it is,
  // the ad button is hidden and no sector is reported.
  return RoundToInt(_bonusMultipliers[size_t(_multiplierIndex)] * float(_currencyReward));
}
void Window::ShowAmount(int amount, Color color) {
  rewardAmountLabel->SetValue(std::to_string(amount));
  rewardAmountLabel->color = color;
}
void Window::OnSectorChanged(int index) {
  _multiplierIndex = index;
  ShowAmount(AmountUnderArrow(), bonusRewardColor);
}
void Window::OnRewardButtonClicked() {
  The::LevelEvents()->LevelCompletedBonusMeterClicked.Invoke(_bonusMultipliers[size_t(_multiplierIndex)]);
}
/// The ad may lie over it as a card, and the arrow would run on below.
void Window::PauseMeter() { bonusMeterAnimation->SetPaused(true); }

void Window::OnAdAnswered(bool earned) {
  // Without a reward nothing is chosen yet: the arrow goes on from where it stood, and both
  // buttons keep their meaning.
  if (!earned) return bonusMeterAnimation->SetPaused(false);
  // Asked before anything is paid, so a refused choice adds no money and starts no second count.
  if (!Choose()) return;
  bonusMeterAnimation->Stop();
  const int reward = AmountUnderArrow();
  // Adds only what goes beyond the regular reward: for 125 in place of 50, that is 75.
  As<LevelCompletedUIA::Parameters>(WindowParameters())
      ->rewardBlockData.rewardHandler->AddCurrency(reward - _currencyReward, -1);
  Finish(reward).Forget();
}

// ---- Without ----

void Window::OnSkip() {
  if (!Choose()) return;
  bonusMeterAnimation->Stop();
  // Turns the label back from the multiplied amount to the plain one, which is what gets counted.
  ShowAmount(_currencyReward, regularRewardColor);
  Finish(_currencyReward).Forget();
}

Task<> Window::Finish(int reward) {
  // A cup still in flight is set in its place before the counting starts.
  bossCup->Finish();
  auto race = As<LevelCompletedUIA::Parameters>(WindowParameters());
  const int before = race->rewardBlockData.CurrencyBefore();
  // Collected money is counted along with the reward: 1000 before, 125 won and 20 collected end at
  // 1145. onFinish is called only once the count is over.
  co_await CountUp(before, before + reward + race->rewardBlockData.collectedCurrency);
  race->onFinish();
}

}  // namespace Ortavia::Velodash
