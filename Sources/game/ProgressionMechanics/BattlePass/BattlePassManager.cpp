/*
 * Decides when a battle pass season is restored, ended and started, and answers what is possible
 * now. The profile holds the season's index and end time, the parameters hold the rules and the
 * list of seasons, and the manager holds the object of the running season. The constructor
 * restores that object without waiting for the server. Later the start screen's events ask for the
 * server's time, and a known time leads to TryStartNewSeason, which ends a finished season and
 * begins the next.
 */
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"

#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BattlePassGameData.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassSeason.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Services/Events/BattlePassEvents.h"

using engine::Ref;

namespace Ortavia::Velodash {

using Manager = BattlePassManager;

static BattlePassGameData& Progress() { return The::PlayerProfile()->BattlePassData(); }
static const BattlePassData& Rules() { return ParametersOf<BattlePassParameters>()->data; }

Manager::BattlePassManager(Ref<UnixTimeProvider> unixTimeProvider)
    : unixTimeProvider_(std::move(unixTimeProvider)) {
  // When disabled, nothing is subscribed, so this manager won't start a season later either, even
  // if the parameters change.
  if (!IsBattlePassEnabled()) return;
  TryInitCurrentBattlePassSeason();
  listens_.To<&Manager::OnStartScreenShowing>(The::ApplicationEvents()->StartScreenShowing, this);
  listens_.To<&Manager::OnStartScreenShowing>(The::ApplicationEvents()->StartScreenReceivedTime, this);
}

void Manager::Dispose() {
  // OnServerTime looks at this flag, because an answer may still arrive after the subscriptions
  // are cleared.
  isDisposed_ = true;
  listens_.Clear();
  if (auto season = std::exchange(currentBattlePassSeason_, nullptr)) season->Dispose();
}

// ---- What is possible now ----

bool Manager::IsBattlePassEnabled() { return Rules().IsBattlepassEnabled; }
bool Manager::IsBattlePassAvailableNoSync() {
  return IsBattlePassEnabled() && The::PlayerProfile()->CompletedRegularAndBossLevelsCount() >=
                                      Rules().NumberOfCompleteLevelsRequiredToUnlockBattlePass;
}
bool Manager::IsBattlePassInProgressNoSync() const {
  return IsBattlePassAvailableNoSync() && currentBattlePassSeason_ &&
         !currentBattlePassSeason_->IsSeasonEnded();
}
bool Manager::IsBattlePassUIAvailable() const {
  return isBattlePassSeasonTimeInSync_ && IsBattlePassInProgressNoSync();
}
bool Manager::NeedGiveExperience() const {
  // IsBattlePassUIAvailable must stay ahead of the season's own checks, since it makes sure that
  // there is a season.
  return Progress().tutorialWasPresented && IsBattlePassUIAvailable() &&
         !currentBattlePassSeason_->IsSeasonTimeEnded() && !currentBattlePassSeason_->Stages().IsMaxStage();
}

int Manager::CurrentSeasonIndex() const { return Progress().currentSeason; }
bool Manager::SeasonIsBeenStarted(int seasonIndex) const {
  return std::ranges::find(Progress().seasonsStarted, seasonIndex) != Progress().seasonsStarted.end();
}

static bool GivesCar(const BattlePassSeasonSettings& season, int carId) {
  auto isTheCar = [carId](const BattlePassPrizeSettings& prize) {
    // The id alone isn't enough, as items of another kind may have the same one.
    return prize.BattlePassPrizeType == EBattlePassPrizeType::Customization &&
           prize.CustomizationType == EUnlockableItemType::Car && prize.CustomizationItemId == carId;
  };
  return std::ranges::any_of(season.stages, [&](const BattlePassStageSettings& stage) {
    return isTheCar(stage.FreePrizeSettings) || isTheCar(stage.PremiumPrizeSettings);
  });
}
// The first season that gives the car decides. In season 2, a car of season 1 is gone and one of
// season 3 is yet to come; one of season 2 is gone only if that season isn't in progress. A car
// that no season gives is never reported as gone.
bool Manager::IsBattlePassCarNoLongerAvailable(int carId) const {
  const auto& seasons = Rules().BattlePassSeasons;
  const auto season =
      std::ranges::find_if(seasons, [carId](const auto& each) { return GivesCar(each, carId); });
  if (CurrentSeasonIndex() < 0 || season == seasons.end()) return false;
  const int index = int(season - seasons.begin());
  return index < CurrentSeasonIndex() || (index == CurrentSeasonIndex() && !IsBattlePassInProgressNoSync());
}

// ---- Seasons come and go ----

void Manager::OnStartScreenShowing() {
  unixTimeProvider_->GetUnixTimeFromServer(engine::Bind<&Manager::OnServerTime>(this));
}
void Manager::OnServerTime(bool isKnown) {
  // Without a known time nothing changes, and the next start screen event asks again.
  if (isDisposed_ || !isKnown) return;
  isBattlePassSeasonTimeInSync_ = true;
  TryStartNewSeason();
  The::BattlePassEvents()->BattlePassTimeWasSynced.Invoke();
}

void Manager::TryInitCurrentBattlePassSeason() {
  const auto& seasons = Rules().BattlePassSeasons;
  const int index = CurrentSeasonIndex();
  // A season that is already there is kept, and an end time of 0 or less means that none is
  // running.
  if (!IsBattlePassAvailableNoSync() || currentBattlePassSeason_ || Progress().seasonEndTime <= 0) return;
  // The test for a negative index has to come first, because -1 as a size_t would be huge.
  if (index < 0 || index >= int(seasons.size()) || seasons[size_t(index)].stages.empty()) return;
  currentBattlePassSeason_ = engine::New<BattlePassSeason>(index, seasons[size_t(index)], unixTimeProvider_);
}

void Manager::TryStartNewSeason() {
  if (!IsBattlePassAvailableNoSync()) return;
  TryInitCurrentBattlePassSeason();  // one that runs may have become available only now
  // The latest end for a season that starts now: at 1000000 with a duration of 600000 it is
  // 1600000. A stored end of 5000000 is cut to that, an earlier one stays.
  const int64_t longestEnd = unixTimeProvider_->UnixTime() + Rules().SeasonDurationInSeconds;
  if (currentBattlePassSeason_) {
    // It may have begun by a clock that was far ahead.
    if (Progress().seasonEndTime > longestEnd) Progress().SetSeasonEndTime(longestEnd);
    if (!currentBattlePassSeason_->IsSeasonEnded()) return;
    EndCurrentSeason();
  }
  // None is skipped, however long the player was away.
  const auto& seasons = Rules().BattlePassSeasons;
  // The -1 before the first season gives 0. After the last one, next equals the size and nothing
  // starts.
  const size_t next = size_t(CurrentSeasonIndex() + 1);
  if (next < seasons.size()) StartNewSeason(seasons[next], longestEnd);
}

void Manager::StartNewSeason(const BattlePassSeasonSettings& settings, int64_t endTime) {
  // The profile comes first, because the season object is built from the index and end time found
  // there.
  Progress().StartNewSeason(endTime);
  TryInitCurrentBattlePassSeason();
  for (const BattlePassStageSettings& stage : settings.stages) {
    // Both prizes of a stage are marked as new, before listeners hear of the season.
    for (const BattlePassPrizeSettings* prize : {&stage.FreePrizeSettings, &stage.PremiumPrizeSettings}) {
      if (prize->BattlePassPrizeType == EBattlePassPrizeType::Customization)
        The::PlayerProfile()
            ->GetUnlockedItemData(prize->CustomizationType)
            .SetNew(prize->CustomizationItemId);
    }
  }
  The::BattlePassEvents()->BattlePassSeasonHasStarted.Invoke();
}

void Manager::EndCurrentSeason() {
  // Needs a running season, which the caller has checked. The member is emptied before Dispose, so
  // whoever asks meanwhile finds none.
  std::exchange(currentBattlePassSeason_, nullptr)->Dispose();
  Progress().EndCurrentSeason();
  The::BattlePassEvents()->BattlePassSeasonHasEnded.Invoke();
}

}  // namespace Ortavia::Velodash
