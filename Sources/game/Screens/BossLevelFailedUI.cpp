/*
 * Shows the window after a lost boss race, and turns one button press into one callback from the
 * window's parameters. The base class fills in the boss and headline and wires the retry button;
 * each derived screen adds its own cancel button, one answering after a rewarded ad, the other on
 * a press. Both the retry and the cancel paths end in Choose, which lets a single choice through.
 */
#include "Sources/game/Screens/BossLevelFailedUI.h"

#include "Sources/game/Level/BossBank.h"
#include "Sources/game/Level/BossFightHelper.h"
#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/UI/Utils/RewardedButton.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"
#include "Sources/game/Values/EAdPlacementType.h"
#include "engine/ui/Image.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(BossLevelFailedUIBase) {
  BASE(UIScreenWithoutWayBack);
  FIELD(retryBtn);
  FIELD(avatarImg);
  FIELD(carImg);
  FIELD(headline);
  FIELD(bossWord);
}
REFLECT(BossLevelFailedUI) {
  BASE(BossLevelFailedUIBase);
  FIELD(cancelBtn);
}
REFLECT(BossLevelFailedUINoReward) {
  BASE(BossLevelFailedUIBase);
  FIELD(cancelBtn);
}

void BossLevelFailedUIBase::InitInternal() {
  UIScreenWithoutWayBack::InitInternal();
  LeaveBy<&BossLevelFailedUIBase::Retry>(retryBtn, this);
}

void BossLevelFailedUIBase::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  UIScreenWithoutWayBack::ApplyWindowParameters(parameters);
  // A window that is shown again gets new parameters here; a flag left true would swallow its
  // first choice.
  hasChosen_ = false;
  const BossParameters& boss = BossFightHelper::CurrentBoss();
  avatarImg->sprite = boss.Avatar;
  carImg->sprite = boss.CarPreview;
  bossWord->SetValue(boss.WordAfterDefeat);
  const auto race = As<Parameters>(parameters);
  // Parameters of another type make race null, and the headline falls back to "Not this time!".
  headline->SetValue(race && race->isNearLoss
                         ? Localization::LocalizedText("so_close", "So close!")
                         : Localization::LocalizedText("not_this_time", "Not this time!"));
}

void BossLevelFailedUIBase::Choose(Action<> choice) {
  // The exchange returns the old value: false on the first call, which goes on, and true on a
  // second one, which ends here. The callback is held by value, so it outlives whatever Hide does
  // to the parameters.
  if (std::exchange(hasChosen_, true)) return;
  Hide();
  choice();
}

void BossLevelFailedUIBase::Retry() {
  if (auto parameters = As<Parameters>(WindowParameters())) Choose(parameters->retry);
}

// ---- For an ad ----

void BossLevelFailedUI::InitInternal() {
  BossLevelFailedUIBase::InitInternal();
  cancelBtn->Init(EAdPlacementType::BossSkip, Bind<&BossLevelFailedUI::SkipBoss>(this), false);
}

void BossLevelFailedUI::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  BossLevelFailedUIBase::ApplyWindowParameters(parameters);
  isOfferPresented_ = false;
}

void BossLevelFailedUI::OnWindowShown() {
  BossLevelFailedUIBase::OnWindowShown();
  // The offer is reported once per set of parameters, even if this runs again for the same ones.
  if (!std::exchange(isOfferPresented_, true))
    The::AdEvents()->RewardedAdOfferPresented.Invoke(EAdPlacementType::BossSkip);
}

void BossLevelFailedUI::SkipBoss(bool earned) {
  // Without a reward the window stays open and no choice is spent, so retry still works.
  if (!earned) return;
  if (auto parameters = As<Parameters>(WindowParameters())) Choose(parameters->skipped);
}

// ---- Just so ----

void BossLevelFailedUINoReward::InitInternal() {
  BossLevelFailedUIBase::InitInternal();
  LeaveBy<&BossLevelFailedUINoReward::Cancel>(cancelBtn, this);
}
void BossLevelFailedUINoReward::Cancel() {
  if (auto parameters = As<Parameters>(WindowParameters())) Choose(parameters->cancel);
}

}  // namespace Ortavia::Velodash
