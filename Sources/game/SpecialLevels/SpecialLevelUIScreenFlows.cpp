/*
 * Leads from the end of a mission to what comes next. After a success the first chest is given
 * while the flow is built, and Show() passes the result on to the chest screen, whose closing
 * completes the flow. After a failure the player either tries again or goes on, and just the
 * second records the mission and removes the selection. Both choices end in Complete().
 */
#include "Sources/game/SpecialLevels/SpecialLevelUIScreenFlows.h"

#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/SpecialLevels/SpecialLevelsAvailabilityController.h"
#include "Sources/game/SpecialLevels/SpecialLevelsRewardsConfig.h"
#include "Sources/game/SpecialLevels/UI/SpecialLevelChestRewardScreen.h"
#include "Sources/game/SpecialLevels/UI/SpecialLevelFailedScreenUI.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"

using namespace engine;

namespace Ortavia::Velodash {

CompletedSpecialLevelUIScreenFlow::CompletedSpecialLevelUIScreenFlow(
    Ref<SpecialLevelConfig> specialLevelConfig)
    : specialLevelConfig_(std::move(specialLevelConfig)) {
  chests_.Init(specialLevelConfig_);
  // Needs Init() before it, which sets the level and the first chest.
  firstReward_ = chests_.TryGiveCurrentChestReward();
}

void CompletedSpecialLevelUIScreenFlow::Show() {
  auto parameters = New<SpecialLevelChestRewardScreen::Parameters>();
  parameters->SpecialLevelConfig = specialLevelConfig_;
  parameters->Chests = chests_;
  // Already given to the player, so it is only to be shown.
  parameters->FirstReward = firstReward_;
  parameters->RewardItemsUIContentConfig = The::SpecialLevelsRewardsConfig()->RewardItemsUIContentConfig();
  parameters->windowClosing = Bind<&CompletedSpecialLevelUIScreenFlow::Complete>(this);
  ShowScreenOr<SpecialLevelChestRewardScreen>(parameters, parameters->windowClosing);
}

void FailedSpecialLevelUIScreenFlow::Show() {
  auto parameters = New<SpecialLevelFailedScreenUIBase::Parameters>();
  parameters->SpecialLevelConfig = data_.SpecialLevelConfig;
  parameters->TargetsLeft = data_.TargetsLeft;
  parameters->OnRetry = Bind<&FailedSpecialLevelUIScreenFlow::OnRetry>(this);
  parameters->OnContinue = Bind<&FailedSpecialLevelUIScreenFlow::OnContinue>(this);
  ShowScreenOr(window_, parameters, parameters->OnContinue);
}

void FailedSpecialLevelUIScreenFlow::OnRetry() {
  if (!IsStopped()) Complete();  // the mission is still selected
}

void FailedSpecialLevelUIScreenFlow::OnContinue() {
  // A flow that was stopped must not touch the record or the selection any more.
  if (IsStopped()) return;
  The::SpecialLevelsAvailabilityController()->OnDriveEnded(data_.SpecialLevelConfig->ID());
  The::LevelChanger()->SetSelectedSpecialLevel(nullptr);
  Complete();
}

}  // namespace Ortavia::Velodash
