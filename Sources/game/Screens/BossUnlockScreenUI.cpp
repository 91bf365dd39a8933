/*
 * Presents the boss of the coming race with his rewards, and hands control back through a callback
 * when the window finishes. The panel in the second half works only where the config asks for it:
 * it switches off other objects and offers an ad button and a skip button instead. Both end in the
 * window's Close, the skip after the boss level has been entered as completed. A flag on the panel
 * lets one of the two answers count each time it is enabled.
 */
#include "Sources/game/Screens/BossUnlockScreenUI.h"

#include "Sources/game/Level/BossFightHelper.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/UI/Utils/RewardedButton.h"
#include "Sources/game/UI/Utils/SetSeen.h"
#include "Sources/game/Values/EAdPlacementType.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(BossUnlockScreenUI) {
  BASE(UIScreenWithoutWayBack);
  FIELD(avatarImg);
  FIELD(carImg);
  FIELD(bossName);
  FIELD(bossWord);
  FIELD(rewardTxt);
  FIELD(premiumRewardTxt);
  FIELD(rewardGroup);
  FIELD(premiumRewardGroup);
  FIELD(continueBtn);
}
REFLECT(BossUnlockScreenStartByRewardPanel) {
  BASE(Component);
  FIELD(bossUnlockScreen);
  FIELD(skipButton);
  FIELD(adRewardButton);
  FIELD(objectNeedToDisable);
}

void BossUnlockScreenUI::InitInternal() {
  UIScreenWithoutWayBack::InitInternal();
  continueBtn->ClickAnimationCompleted.Subscribe<&BossUnlockScreenUI::Finish>(this);
}

void BossUnlockScreenUI::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  UIScreenWithoutWayBack::ApplyWindowParameters(parameters);
  auto own = As<Parameters>(parameters);
  // The callback comes with the parameters too, so without them the window could neither show a
  // boss nor report its end.
  if (!own) throw ArgumentError("there is nobody to present");
  avatarImg->sprite = own->boss.Avatar;
  carImg->sprite = own->boss.CarPreview;
  bossName->SetValue(own->boss.Name);
  bossWord->SetValue(own->boss.WordBefore);
  rewardTxt->SetValue(std::to_string(own->rewardAmount));
  premiumRewardTxt->SetValue(std::to_string(own->premiumRewardAmount));
  // A reward of 0 hides its whole group, not just the number.
  rewardGroup->SetActive(own->rewardAmount > 0);
  premiumRewardGroup->SetActive(own->premiumRewardAmount > 0);
  onFinish_ = own->onFinish;
}

void BossUnlockScreenUI::Finish() {
  // The callback is taken out before Hide runs, so a Finish that comes again, even from within
  // Hide, can't repeat it.
  const Action<> onFinish = std::exchange(onFinish_, {});
  if (!IsHidingOrHidden()) Hide();
  onFinish();
}

// ---- For an ad ----

static bool StartsByReward() {
  return ParametersOf<RewardsAndProgressionGameParameters>()->data.BossStartByReward;
}

void BossUnlockScreenStartByRewardPanel::OnCreate() {
  // Without the config flag the panel switches itself off before any button is wired.
  if (!StartsByReward()) return sceneObject().SetActive(false);
  SetSeen(objectNeedToDisable, false);
  adRewardButton->Init(EAdPlacementType::StartBossByReward,
                       Bind<&BossUnlockScreenStartByRewardPanel::OnAdAnswered>(this), false);
  skipButton->ClickAnimationCompleted.Subscribe<&BossUnlockScreenStartByRewardPanel::SkipBossFight>(this);
}

void BossUnlockScreenStartByRewardPanel::OnEnable() {
  isDecided_ = false;
  if (StartsByReward()) The::AdEvents()->RewardedAdOfferPresented.Invoke(EAdPlacementType::StartBossByReward);
}

void BossUnlockScreenStartByRewardPanel::OnAdAnswered(bool earned) {
  // The order of the two tests matters: an ad without a reward returns before the flag is set, so
  // the player can still try again or skip.
  if (!earned || std::exchange(isDecided_, true)) return;
  bossUnlockScreen->Close();
}

void BossUnlockScreenStartByRewardPanel::SkipBossFight() {
  if (std::exchange(isDecided_, true)) return;
  The::LevelEvents()->BossLevelSkipped.Invoke();
  BossFightHelper::CompleteBossLevel();
  The::LevelChanger()->SetLastActiveLevelType(ELevelType::Boss);  // or the race before him would count again
  The::LevelChanger()->OnLevelCompleted(true, 0);
  // Closing comes last, so the window's callback runs when the level's completion has already been
  // passed on.
  bossUnlockScreen->Close();
}

}  // namespace Ortavia::Velodash
