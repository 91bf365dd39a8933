/*
 * Shows in up to two rows what a race has earned, sends icons to their places on the start screen
 * and then closes itself. The parameters decide which rows are active, and OnWindowShown reads
 * that back to choose which flights to try. Each flight that starts gets Finish as its callback,
 * and if none starts Finish is called directly. The first Finish starts a one second wait before
 * Close, and isFinished swallows the later ones.
 */
#include "Sources/game/Screens/LevelCompleteScreen/LevelCompletedRewardPopup.h"

#include "Sources/game/Leaderboards/LeaderboardsServiceProvider.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/UI/Utils/CurrencyAnimator.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/tasks/Wait.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(LevelCompletedRewardPopup) {
  BASE(UIPopupWindowBase);
  FIELD(BattlePassExpObject);
  FIELD(RaceScoreObject);
  FIELD(battlePassExpText);
  FIELD(raceScoreText);
  FIELD(showBattlePassExpAnimation);
  FIELD(battlePassExpAnimator);
  FIELD(raceScoreAnimator);
  FIELD(leaderboardsScoreAnimator);
  FIELD(currencyAnimationSound);
}

void LevelCompletedRewardPopup::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  UIPopupWindowBase::ApplyWindowParameters(parameters);
  auto rewards = As<Parameters>(parameters);
  if (!rewards) throw ArgumentError("nothing was earned");
  // Has to be reset with each new set of parameters: left true, Finish would do nothing and the
  // popup would stay open.
  isFinished = false;
  const auto& battlePass = The::BattlePassManager();
  // Points alone are not enough: without a manager or a season in progress the row stays off, and
  // so does its flight.
  BattlePassExpObject->SetActive(rewards->battlePassExperience > 0 && battlePass &&
                                 battlePass->IsBattlePassInProgressNoSync());
  RaceScoreObject->SetActive(rewards->raceScore > 0);
  battlePassExpText->SetValue(std::to_string(rewards->battlePassExperience));
  raceScoreText->SetValue(std::to_string(rewards->raceScore));
}

void LevelCompletedRewardPopup::OnWindowShown() {
  UIPopupWindowBase::OnWindowShown();
  bool flies = showBattlePassExpAnimation && BattlePassExpObject->ActiveSelf() &&
               Fly(*battlePassExpAnimator, 7, "Season");
  if (RaceScoreObject->ActiveSelf()) {
    // `|=` still calls Fly when an earlier flight has started; a short-circuiting `||` would skip
    // this one.
    flies |= Fly(*raceScoreAnimator, 7, "record_of_the_day");
    const auto ladder = ILeaderboardsService::Current();
    // Nobody looks for a place that this very race has brought.
    if (ladder && ladder->IsFeatureActive() && ladder->WasFeatureActiveOnPreviousLevel())
      flies |= Fly(*leaderboardsScoreAnimator, 15, "Ladder");
  }
  if (flies) {
    currencyAnimationSound.Play();
  } else {
    Finish();
  }
}

bool LevelCompletedRewardPopup::Fly(UI::CurrencyAnimatorBase& icons, int count, std::string_view widget) {
  // The place is looked up at the moment of the flight, since the player may have moved to another
  // screen. No start screen, no such widget or a hidden one all end in false, before the icons are
  // touched.
  const auto screen = As<StartScreenUI>(The::UIController()->CurrentActiveScreenUI());
  const Ref<Transform> place = screen ? screen->transform().FindBelow(widget) : nullptr;
  if (!place || !place->sceneObject().ActiveInTree()) return false;
  icons.CurrencyFinish = As<RectTransform>(place);
  icons.PlayCurrency(count, Bind<&LevelCompletedRewardPopup::Finish>(this));
  return true;
}

void LevelCompletedRewardPopup::Finish() {
  // Up to three animators share this callback. The exchange lets the first through, so three
  // landings still lead to one CloseSoon.
  if (!std::exchange(isFinished, true)) CloseSoon().Forget();
}

Task<> LevelCompletedRewardPopup::CloseSoon() {
  co_await Delay(1, Life());
  Close();
}

}  // namespace Ortavia::Velodash
