/*
 * Shows the player's place, medal, car and reward together with the table of all cars.
 * ApplyWindowParameters fills everything and sets the indicator to the balance without the reward.
 * Nothing is counted until the skip button is pressed: that starts CountUp, which adds the reward
 * on screen and then calls onFinish.
 */
#include "Sources/game/UI/Windows/LevelCompleteScreen/LevelCompletedUIA.h"

#include "Sources/Common/Localization/Localizer.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Utils/CurrencyAnimator.h"
#include "Sources/game/UI/Utils/CurrencyIndicators.h"
#include "Sources/game/UI/Utils/PaintedCarPicture.h"
#include "Sources/game/UI/Windows/LevelCompleteScreen/CarTableLevelCompleted.h"
#include "engine/core/Format.h"
#include "engine/ui/Image.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(LevelCompletedUIA) {
  BASE(UIScreenWithoutWayBack);
  FIELD(carTable);
  FIELD(placeText);
  FIELD(placeNumber);
  FIELD(currencyRewardText);
  FIELD(placeMedal);
  FIELD(carImage);
  FIELD(medalColors);
  FIELD(currencyIndicator);
  FIELD(currencyAnimator);
  FIELD(skipButton);
  FIELD(currencyAnimationSound);
}

void LevelCompletedUIA::InitInternal() {
  UIScreen::InitInternal();
  skipButton->ClickAnimationCompleted.Subscribe<&LevelCompletedUIA::OnSkipButtonClicked>(this);
  currencyIndicator->SetManualUpdateModeState(true);
}

void LevelCompletedUIA::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  UIScreen::ApplyWindowParameters(parameters);
  auto results = As<Parameters>(parameters);
  if (!results) throw ArgumentError("the results need the parameters of a race");
  // Without this a window given new parameters would still ignore its button after an earlier
  // press.
  blockInput = false;
  const int place = results->placeInRace;
  carTable->UpdateList(place);
  carImage->ShowPlayerCar();
  // The place is part of the key, so place 3 looks up place_3.
  placeText->SetValue(Localization::Localizer::Localize(Format("place_{0}", place),
                                                        Format("{0}<size=64>th</size> place!", place)));
  placeNumber->SetValue(std::to_string(place));
  // Places beyond the last colour share it: with four colours place 1 takes index 0, and places 4
  // and 9 both take index 3. With no colours the medal stays as it is.
  if (!medalColors.empty())
    placeMedal->color = medalColors[size_t(std::clamp(place, 1, int(medalColors.size())) - 1)];
  const RewardBlockLevelCompleted::Parameters& reward = results->rewardBlockData;
  currencyRewardText->SetValue(std::to_string(reward.currencyReward));
  currencyIndicator->SetValue(reward.totalCurrencyWithReward - reward.currencyReward);
}

void LevelCompletedUIA::OnSkipButtonClicked() {
  // The exchange sets the flag and returns its old value, so only the first press after new
  // parameters starts the count.
  if (std::exchange(blockInput, true)) return;
  CountUp(As<Parameters>(WindowParameters())).Forget();
}

// The task holds its own Ref to the parameters, which keeps reward valid across the wait. With no
// reward it goes straight to onFinish.
Task<> LevelCompletedUIA::CountUp(Ref<Parameters> parameters) {
  const RewardBlockLevelCompleted::Parameters& reward = parameters->rewardBlockData;
  if (reward.currencyReward > 0) {
    currencyAnimationSound.Play();
    currencyIndicator->SetValueAnimated(reward.totalCurrencyWithReward - reward.currencyReward,
                                        reward.totalCurrencyWithReward, 1);
    co_await currencyAnimator->PlayCurrencyAndWait(15, 1, Life());
  }
  parameters->onFinish();
}

}  // namespace Ortavia::Velodash
