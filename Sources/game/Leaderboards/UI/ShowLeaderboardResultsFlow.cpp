/*
 * Goes through the completed seasons whose rewards are unclaimed, one at a time: a popup with the
 * place, the box with the prizes, then a wait until the ladder's screen is back. The prizes go
 * into the profile while the box is handled, and only then is the service told that they are
 * claimed. Closing a popup, or a box that doesn't come, ends the whole flow with the later seasons
 * untouched.
 */
#include "Sources/game/Leaderboards/UI/ShowLeaderboardResultsFlow.h"

#include "Sources/game/Leaderboards/LeaderboardsParameters.h"
#include "Sources/game/Leaderboards/LeaderboardsServiceProvider.h"
#include "Sources/game/Leaderboards/UI/UILeaderboardResultsPopup.h"
#include "Sources/game/Leaderboards/UI/UILeaderboardRewardBoxScreen.h"
#include "Sources/game/Leaderboards/UI/UILeaderboardScreen.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/RewardItems/RewardItemExtensions.h"
#include "Sources/game/Services/Events/AccountEvents.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/core/Format.h"
#include "engine/tasks/Wait.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"

using namespace engine;

namespace Ortavia::Velodash {

using Flow = ShowLeaderboardResultsFlow;

Flow::ShowLeaderboardResultsFlow()
    : _logger(RiruzuraVozav::Base::MakeAreaLogger("<b><color=#EE00FF>[OpenLeaderboardScreenFlow]</color></b>",
                                                  "hh\\:mm\\:ss\\.fff")) {}

Task<> Flow::Start(CancelToken ladder) {
  if (completed_) co_return;
  try {
    // A cancelled flow ends without a word, while other errors are logged; neither reaches the
    // caller. In each case the flow counts as completed, and a later Start returns at once.
    co_await ShowAll(ladder);
  } catch (const Cancelled&) {
  } catch (const std::exception&) {
    _logger->Exception(std::current_exception(), "Failed to show leaderboard screens.");
  }
  completed_ = true;
}

Task<> Flow::ShowAll(CancelToken ladder) {
  const auto service = ILeaderboardsService::Current();
  if (!service->IsFeatureActive()) {
    _logger->Error("Can't show leaderboard screens. Leaderboard feature is not active.");
    co_return;
  }
  if (!service->Online()) {
    _logger->Error("Can't show leaderboard screens. Leaderboard service is not online.");
    co_return;
  }
  // Kept in a list of its own, which stays the same across the waits in the loop.
  const std::vector<Season> seasons = service->GetCompletedEvents(true);
  _logger->Message(Format("Found {0} completed events with unclaimed rewards.", seasons.size()));
  for (const Season& season : seasons) {
    const LeagueParameters* league =
        The::LeaderboardsParameters()->TryGetLeagueParameters(season.Place, season.Record);
    if (!league) {
      _logger->Warning("Can't find league parameters for event " + season.Id + ". Skipping.");
      // A season without a league has no prize to show. It is marked as claimed so that it doesn't
      // come up again.
      co_await service->MarkRewardsAsClaimed(season.Id);
      continue;
    }
    const LeagueParameters prize = *league;  // a new configuration may come meanwhile
    _logger->Message(Format("Event {0} has {1} rewards.", season.Id, prize.rewards.size()));
    if (co_await ShowRewardsPopup(season.Place, prize.League) == ERewardPopupResult::Cancel) {
      _logger->Message("Results popup was closed by user. Ending flow.");
      // Nothing has been given or marked for this season yet, so it stays unclaimed.
      co_return;
    }
    _logger->Message("Rewards are going to be taken. Displaying rewards box screen.");
    if (!co_await ShowRewardsBox(season, prize)) co_return;
    _logger->Message("Rewards box is closed.");
    // The prizes are already in the profile by now, so the player isn't kept waiting for the
    // answer.
    service->MarkRewardsAsClaimed(season.Id).Forget();
    // The next popup opens in the current context, which has to be the ladder's screen again and
    // not the box.
    co_await Until(
        [] {  // the box has led back
          const auto ui = The::UIController();
          return ui && ui->IsOnScreen<UILeaderboardScreen>() && ui->CurrentActiveScreenUI()->IsShown();
        },
        ladder);
  }
}

Task<Flow::ERewardPopupResult> Flow::ShowRewardsPopup(int place, ELeaderboardLeague league) {
  const auto parameters = New<UILeaderboardResultsPopup::Parameters>();
  parameters->League = league;
  parameters->Place = place;
  The::UIController()->ShowPopupInCurrentContext<UILeaderboardResultsPopup>(parameters);
  // isTaken is only read once the popup is gone, when the player has made his choice.
  co_await parameters->Gone;
  co_return parameters->isTaken ? ERewardPopupResult::TakeRewards : ERewardPopupResult::Cancel;
}

// Both are taken by value: a coroutine keeps its own copies across the wait, where references
// might outlive what they refer to.
Task<bool> Flow::ShowRewardsBox(Season season, LeagueParameters league) {
  const auto parameters = New<UILeaderboardRewardBoxScreen::Parameters>();
  parameters->rewards = league.rewards.data;
  // The action is stored in the parameters themselves, so it captures a plain pointer; a captured
  // Ref would make them keep themselves alive.
  parameters->onDoubled = {parameters, [own = &*parameters, season, league] {
                             own->isDoubled = true;
                             Give(season, league, 2);
                           }};
  The::UIController()->ChangeScreenUITo<UILeaderboardRewardBoxScreen>(parameters);
  if (!co_await parameters->Gone) co_return false;
  // The prizes are given once: either doubled by the action above, which sets isDoubled first, or
  // here in their plain amount.
  if (!parameters->isDoubled) Give(season, league, 1);
  co_return true;
}

void Flow::Give(const Season& season, const LeagueParameters& league, int times) {
  The::PlayerProfile()->PlayerAccount().MarkLadderAsCompleted(season.Id);
  for (const RewardItem& reward : league.rewards) {
    // The league's own amounts stay as they are; the copy is multiplied, so 50 taken twice becomes
    // 100. TryGiveReward gets that amount and the factor as well.
    RewardItem prize = reward.Copy();
    prize.Amount *= times;
    RewardItemExtensions::TryGiveReward(prize, ERewardItemSource::Leaderboard, times);
  }
  The::PlayerProfile()->Save();
  // Raised after the save, so listeners find the prizes already stored.
  The::AccountEvents()->LeaderboardsAchievementUnlocked.Invoke(
      ELeaderboardLeagueExtensions::GetAchievement(league.League));
}

}  // namespace Ortavia::Velodash
