/*
 * Hands out the current ladder, the season's end and the ended seasons, and records claimed
 * prizes. A ladder is served from memory while it is fresh; otherwise one request to the bridge is
 * shared by those who ask meanwhile. An answer renews the ladder, its time and the stored end date
 * before the update event is raised. A changed remote profile makes the ladder count as old but
 * doesn't remove it, so it can still be shown without a connection.
 */
#include "Sources/game/Leaderboards/LeaderboardsService.h"

#include "Sources/game/Leaderboards/LeaderboardsParameters.h"
#include "Sources/game/Leaderboards/LeaderboardsServiceProvider.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/Events/AccountEvents.h"
#include "engine/core/Format.h"
#include "engine/host/Time.h"
#include "engine/storage/Preferences.h"

using engine::Preferences;
using engine::Task;
using VQ::Remote::CompletedEventModel;
using VQ::Remote::ECompletedEventStatus;

namespace Ortavia::Velodash {

constexpr std::string_view _endDateCacheKey = "LeaderboardEndDate";

engine::Ref<ILeaderboardsService> ILeaderboardsService::Current() {
  const auto& provider = The::LeaderboardsServiceProvider();
  return provider ? provider->GetService() : nullptr;
}

LeaderboardsService::LeaderboardsService(engine::Ref<ILogger> logger, engine::Ref<ILeaderboardsBridge> bridge)
    : _logger(std::move(logger)), bridge_(std::move(bridge)) {
  // A season has ended, perhaps, and another ladder begins.
  listens_.To<&LeaderboardsService::InvalidateCache>(The::AccountEvents()->RemoteProfileChanged, this);
}

bool LeaderboardsService::IsFeatureActive() const {
  return The::LeaderboardsParameters()->IsFeatureEnabled();
}
bool LeaderboardsService::WasFeatureActiveOnPreviousLevel() const {
  return The::LeaderboardsParameters()->WasFeatureActiveOnPreviousLevel();
}

// Reads the stored text only while nothing is in memory. If that text can't be parsed the cache
// stays unset, and the next call tries again.
std::optional<engine::DateTime> LeaderboardsService::EndTimestamp() const {
  if (!_endDateCache) _endDateCache = engine::DateTime::TryParse(Preferences::Text(_endDateCacheKey));
  return _endDateCache;
}
// Memory and preferences change together, so EndTimestamp gives the same date now and after a
// restart. The text written here must stay one that TryParse can read.
void LeaderboardsService::SetEndTimestamp(engine::DateTime end) {
  _endDateCache = end;
  const std::string text = end.ToText("O");
  Preferences::SetText(_endDateCacheKey, text);
  _logger->Message("Leaderboard end date cached: " + text);
}

Task<ILeaderboardsService::Ladder> LeaderboardsService::GetLadderAsync() {
  if (!IsFeatureActive()) co_return Ladder();
  // An unset time means not fresh. With a validity of 300 seconds, a ladder that came at 1000 is
  // served until just before 1300 and asked for again from then on.
  const bool isFresh =
      _cachedLadderUpdateTime && engine::Time::Real() - *_cachedLadderUpdateTime <
                                     The::LeaderboardsParameters()->data.LadderCacheValiditySeconds;
  // Offline the last ladder is returned however old it is, and it is unset if none ever came.
  if (isFresh || !Online()) co_return _cachedLadder;
  // Only a finished task is replaced. A second caller who comes during a request waits for the
  // same one instead of sending another.
  if (!update_ || update_->Done()) update_ = UpdateLadderAsync();
  co_return co_await *update_;
}

Task<ILeaderboardsService::Ladder> LeaderboardsService::UpdateLadderAsync() {
  try {
    OperationResult<LadderModel> result = co_await bridge_->GetLadderData();
    if (result.Success && result.Data) {
      _cachedLadder = std::move(result.Data);
      // Set only on success. After a failure the time stays as it was, so the next call asks the
      // bridge again, while this one returns the older ladder.
      _cachedLadderUpdateTime = engine::Time::Real();
      SetEndTimestamp(_cachedLadder->End);
      // Raised last, when the ladder, its time and the end date are all in place for the
      // listeners.
      The::AccountEvents()->LeaderboardUpdated.Invoke(*_cachedLadder);
    } else {
      _logger->Warning("Failed to load leaderboard: " + result.Message);
    }
  } catch (const std::exception& error) {
    _logger->Warning(std::string("Failed to load leaderboard due to exception: ") + error.what());
  }
  co_return _cachedLadder;
}

std::vector<CompletedEventModel> LeaderboardsService::GetCompletedEvents(bool onlyUnclaimed) const {
  const auto player = bridge_->PlayerProfileModel();
  if (!IsFeatureActive() || !player) return {};
  // A copy, so the filter below doesn't remove events from the profile itself.
  std::vector<CompletedEventModel> events = player->CompletedEvents;
  if (onlyUnclaimed) {
    const PlayerAccount& account = The::PlayerProfile()->PlayerAccount();
    std::erase_if(events, [&](const CompletedEventModel& event) {
      // Both sides are asked: the server's status may still say NotCollected for a prize that the
      // account has already marked as claimed.
      return event.Status != ECompletedEventStatus::NotCollected || account.HasCompleted(event.Id);
    });
  }
  return events;
}

Task<> LeaderboardsService::MarkRewardsAsClaimed(std::string eventId) {
  // The claim is marked and saved before the server is asked, so it holds even if the game closes
  // during the request. PlayerAccountSyncManager::SyncCompletedEvents later finds the events
  // claimed here that the server still lists as not collected.
  The::PlayerProfile()->PlayerAccount().MarkLadderAsCompleted(eventId);
  The::PlayerProfile()->Save();
  if (const auto player = bridge_->PlayerProfileModel()) {
    auto event = std::ranges::find(player->CompletedEvents, eventId, &CompletedEventModel::Id);
    if (event != player->CompletedEvents.end() && event->Status == ECompletedEventStatus::NotCollected) {
      // Changed before the wait, so the iterator isn't needed after it, when the profile's list
      // may be another.
      event->Status = ECompletedEventStatus::Collected;
      engine::CancelSource patience;
      // The request is given up after 5 seconds, so the caller doesn't wait on a silent server for
      // long.
      patience.CancelAfter(5);
      const OperationResult<> result = co_await bridge_->MarkRewardsAsClaimed(eventId, patience.Token());
      // Without an answer the next login tells the server.
      if (!result.Success && result.IsAnswered)
        _logger->Error("Failed to mark rewards as claimed. " + result.Message);
    }
  } else {
    _logger->WarningFiltered([] { return "Player profile is null. Cannot mark rewards as claimed."; },
                             ILogger::EEnableMode::AnyDebug);
  }
  // Raised after a refusal or without a profile too, because the claim already counts locally.
  The::AccountEvents()->LeaderboardRewardsClaimed.Invoke(eventId);
}

}  // namespace Ortavia::Velodash
