/*
 * Turns the game's download, level and race events into analytics events. The constructor binds
 * the handlers, and from then on the events drive everything. Start creates a record for one
 * attempt, the race handlers add to it and do nothing while there is none, HandleLevelCompleted
 * sends its totals once, and HandleLevelCleared drops it. Counts that must outlive an attempt,
 * such as tries per level name or total download time, go to the profile instead. A cancellation
 * token ties the performance measurement to the running level.
 */
#include "Sources/Analytics/Services/AnalyticLevelService.h"

#include <algorithm>
#include <cmath>

#include "Sources/game/Actors/Car/CarCrashData.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Level/GameDifficulty.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Level/LevelsConfig.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/SpecialLevels/GameModeParameters.h"
#include "Sources/game/SpecialLevels/SpecialLevelsConfig.h"
#include "engine/host/Time.h"
#include "engine/net/HttpRequest.h"
#include "packages/analytics/Runtime/TechPerformanceEventSender.h"
#include "packages/bundles/Runtime/BundleLoadError.h"

using namespace Ortavia::Velodash;
using engine::NameOf;
using engine::Ref;
using engine::Time;
using RiruzuraVozav::AnalyticService::TechPerformanceEventSender;
using RiruzuraVozav::Bundles::BundleErrorType;

namespace Ortavia::Analytics::Velodash {

AnalyticLevelService::AnalyticLevelService(Ref<ILogger> logger, Ref<IAnalyticsService> analyticsService)
    : EventService(std::move(analyticsService)), _logger(std::move(logger)) {
  using Self = AnalyticLevelService;
  // The event objects are dereferenced unchecked, here and below, so they must exist before this
  // service is built.
  DownloadEvents& downloads = *The::DownloadEvents();
  listens_.To<&Self::HandleLevelContentDownloadStarting>(downloads.LevelContentDownloadStarting, this);
  listens_.To<&Self::HandleLevelContentDownloadCompleted>(downloads.LevelContentDownloadCompleted, this);
  listens_.To<&Self::HandleLevelContentDownloadFailed>(downloads.LevelContentDownloadFailed, this);
  listens_.To<&Self::HandleLevelContentBecameAvailable>(downloads.LevelContentBecameAvailable, this);

  LevelEvents& levels = *The::LevelEvents();
  listens_.To<&Self::HandleLevelTransitionStarting>(levels.LevelTransitionStarting, this);
  listens_.To<&Self::HandleLevelTransitionCompleted>(levels.LevelTransitionCompleted, this);
  listens_.To<&Self::HandleLevelStarting>(levels.LevelStarting, this);
  listens_.To<&Self::HandleSpecialLevelStarting>(levels.SpecialLevelStarting, this);
  listens_.To<&Self::HandleLevelCompleted>(levels.LevelCompleted, this);
  listens_.To<&Self::HandleLevelCleared>(levels.LevelCleared, this);
  listens_.To<&Self::HandleBossFailedAction>(levels.BossFailedAction, this);

  listens_.To<&Self::HandleBoosterChargeSpent>(The::ItemEvents()->BoosterChargesSpent, this);
  RaceEvents& race = *The::RaceEvents();
  listens_.To<&Self::HandleCarCollidedWithCar>(race.CarCollidedWithCar, this);
  listens_.To<&Self::HandleCarCollidedWithObstacle>(race.CarCollidedWithObstacle, this);
  HearLater<&Self::HandleCarCrashed>(race.CarCrashed, this);
  listens_.To<&Self::HandlePlayerCarPlaceChanged>(race.PlayerCarPlaceInRaceChanged, this);
  listens_.To<&Self::HandleCarFinished>(race.CarFinished, this);
  // Both kinds of target share one handler, because an attempt has a single count of hits to set
  // against its single count of required targets.
  listens_.To<&Self::HandleTargetDestroyed>(race.ZombieKilled, this);
  listens_.To<&Self::HandleTargetDestroyed>(race.MilitaryBaseModeTargetDestroyed, this);
}
// Besides what the base does, this cancels the token, so that a measurement begun by Start is told
// to stop when the service goes in the middle of a level.
void AnalyticLevelService::Dispose() {
  EventService::Dispose();
  _cancellationToken.Cancel();
}

// ---- Its content ----

void AnalyticLevelService::SendDownload(const std::string& levelName, int attempt, const char* status,
                                        const ParameterValue& successfulTime,
                                        const std::string& error) const {
  // The total is read from the profile at this moment, so a caller that ends a download must run
  // EndDownload first.
  Send(EventsIds::ContentDownload, {{"content_name", levelName},
                                    {"attempt", attempt},
                                    {"status", status},
                                    {"download_time_successful", successfulTime},
                                    {"download_time_total", Profile().totalLevelsDownloadTime},
                                    {"error_type", error}});
}

void AnalyticLevelService::HandleLevelContentDownloadStarting(const std::string& levelName) {
  AnalyticLevelDownloadData& data = _levelDownloadDatas[levelName];
  data.lastDownloadStartTime = Time::Real();
  // Counted before sending, so the first try goes out as 1. The "End" and "Failed" events read the
  // same number without raising it.
  SendDownload(levelName, ++data.downloadAttempts, "Start", 0);
}
// Needs a recorded start for the same name and must run once per download: the start time is not
// cleared, so a second call would add the whole span to the profile again.
float AnalyticLevelService::EndDownload(const std::string& levelName) {
  // Subtracted as double and narrowed afterwards, so that a short span between two large clock
  // readings keeps its precision.
  const float seconds = float(Time::Real() - _levelDownloadDatas[levelName].lastDownloadStartTime);
  Profile().totalLevelsDownloadTime += seconds;
  return seconds;
}
void AnalyticLevelService::HandleLevelContentDownloadCompleted(const std::string& levelName) {
  // With 12 seconds in the profile and a download of 3, this makes the event below carry 3 as its
  // own time and 15 as the total.
  const float seconds = EndDownload(levelName);
  SendDownload(levelName, _levelDownloadDatas[levelName].downloadAttempts, "End", seconds);
}

/// Where nobody knows the kind of it, the answer of the server tells more.
static std::string GetMainReasonOfDownloadFailure(const RiruzuraVozav::Bundles::BundleLoadError& error) {
  // A known kind wins at once; None and Unknown fall through to the search in the causes.
  if (error.ErrorType != BundleErrorType::None && error.ErrorType != BundleErrorType::Unknown)
    return NameOf(error.ErrorType);
  // Goes from the outermost exception inwards and stops at the first HttpError, or when there is
  // no inner cause left.
  for (std::exception_ptr cause = error.Exception; cause; cause = engine::ErrorInfo(cause).inner) {
    try {
      // An exception_ptr shows its type only when rethrown. Other types are swallowed below, so
      // that the loop can move on to their inner cause.
      std::rethrow_exception(cause);
    } catch (const engine::HttpError& request) {
      return request.Message().empty() ? "RemoteProviderException: Unknown error" : request.Message();
    } catch (...) {
    }
  }
  // Reached when there was no exception at all, or no HttpError anywhere in the chain.
  return "Undefined : " + error.Message;
}
void AnalyticLevelService::HandleLevelContentDownloadFailed(const std::string& levelName,
                                                            const BundleLoadError& error) {
  // The returned seconds are dropped because the event reports 0 as successful time, but the call
  // is still needed: failed downloads count in the total too.
  EndDownload(levelName);
  SendDownload(levelName, _levelDownloadDatas[levelName].downloadAttempts, "Failed", 0,
               GetMainReasonOfDownloadFailure(error));
}
void AnalyticLevelService::HandleLevelContentBecameAvailable(const std::string& levelName) {
  // Nothing was downloaded, so attempt and time are 0, and neither the attempt counter nor the
  // total changes.
  SendDownload(levelName, 0, "BundledDownload", 0.0f);
}

// ---- The way there ----

void AnalyticLevelService::HandleLevelTransitionStarting() {
  const std::string level(The::LevelChanger()->GetCurrentLevelConfig()->Name());
  Profile().currentLevelName = level;
  Profile().currentLevelType = NameOf(The::LevelChanger()->ActiveLevelType());
  _loadingTime = Time::Real();
  // The count here is of loads completed so far and is not raised yet: the first load of a level
  // sends 0 at its start and 1 on completion, the second 1 and 2.
  Send(EventsIds::LevelLoading, {{"loading_level_name", level},
                                 {"load_count", _levelLoadCount[level]},
                                 {"status", "start"},
                                 {"loading_time", 0}});
}
void AnalyticLevelService::HandleLevelTransitionCompleted() {
  const std::string level(The::LevelChanger()->GetCurrentLevelConfig()->Name());
  // The loading time is measured from the stamp set in HandleLevelTransitionStarting, so that
  // handler has to run first.
  Send(EventsIds::LevelLoading, {{"loading_level_name", level},
                                 {"load_count", ++_levelLoadCount[level]},
                                 {"status", "complete"},
                                 {"loading_time", float(Time::Real() - _loadingTime)}});
}

// ---- Its start ----

void AnalyticLevelService::HandleLevelStarting(const StartingLevelInfo& info) {
  // A regular level has no targets, hence the 0.
  Start(info, The::LevelsConfig()->GetLevelConfigByIndex(info.levelIndex), 0);
}
void AnalyticLevelService::HandleSpecialLevelStarting(const StartingLevelInfo& info) {
  // Clears before the lookup, so an unknown mission ID leaves no record behind and later race
  // events are not added to the previous level.
  HandleLevelCleared();
  const Ref<SpecialLevelConfig> mission = The::SpecialLevelsConfig()->GetByID(info.levelID);
  if (!mission) return;
  // Stays 0 for a mission whose mode is neither of the two below.
  int targets = 0;
  if (const auto base = mission->ModeParameters<MilitaryBaseGameModeParameters>())
    targets = base->NumberOfTargetsToDestroy();
  if (const auto zombies = mission->ModeParameters<ZombieGameModeParameters>())
    targets = zombies->NumberOfZombiesToKill();
  Start(info, mission->levelConfig, targets);
}

// A coroutine with its parameters taken by value: sender and token are kept in its frame, so they
// outlive the locals of Start. References here would dangle after the first suspension.
static engine::Task<> Measure(Ref<TechPerformanceEventSender> sender, engine::CancelToken token) {
  co_await sender->SendEvents(token);
}
// Asked anew at each call, so the start and the end of one attempt can report different
// difficulties.
static std::string Difficulty() {
  return NameOf(The::GameDifficulty()->DifficultyLevelByPlayerSkillCoefficient());
}

void AnalyticLevelService::Start(const StartingLevelInfo& info, const LevelConfig& config,
                                 int requirementsCount) {
  const std::string name(config->Name());
  std::vector<LevelAttemptData>& attempts = Profile().levelAttemptCount;
  auto attempt = std::ranges::find(attempts, name, &LevelAttemptData::levelName);
  // Insertion may move the vector's elements, so the iterator is taken from its result. The entry
  // lives in the profile, which lets the number of tries go on when the attempt's record is
  // replaced.
  if (attempt == attempts.end()) attempt = attempts.insert(attempt, {.levelName = name});
  const Ref<Ortavia::Velodash::Car> car = The::CarBank()->GetItemT(The::PlayerProfile()->SelectedCarID());

  // Replacing the whole record puts every counter back to its default, so a restart without a
  // clearing still begins at zero. The profile's attempt number is raised in the same step. The
  // reference stays valid until the record is reset or replaced.
  const AnalyticLevelLifetimeData& level =
      _levelLifetimeData.emplace(AnalyticLevelLifetimeData{.levelInfo = info,
                                                           .requirementsCount = requirementsCount,
                                                           .levelName = name,
                                                           .carName = car ? car->data.carName : "",
                                                           .attempt = ++attempt->attempt,
                                                           .levelStartTime = Time::Unscaled()});
  // Kept apart from the record, which stays after the end until it is cleared or replaced: the
  // flag tells whether a LevelEnd event is still due.
  isRunning_ = true;
  Send(EventsIds::LevelStart, {{"attempt", level.attempt},
                               {"car_name", level.carName},
                               {"cars_in_race", info.numberOfCarsInRace},
                               {"difficulty", Difficulty()},
                               {"targets_required", requirementsCount}});
  // The moments lie close together at first, with 0, 1, 3 and 5 seconds, and then spread out up to
  // 180.
  auto sender = engine::New<TechPerformanceEventSender>(
      _logger, _analyticsService,
      RiruzuraVozav::AnalyticService::TechPerformanceEventOptions{
          .SendingMomentsSeconds = {0, 1, 3, 5, 10, 20, 30, 40, 50, 60, 70, 80, 90, 120, 150, 180}});
  // Not awaited, so Start returns while the measurement runs on beside the level. The token is
  // renewed because the end or clearing of the level before has cancelled the last one.
  Measure(sender, _cancellationToken.Renew()).Forget();
}

// ---- Its end ----

void AnalyticLevelService::HandleLevelCleared() {
  // Sends no LevelEnd. With the flag down, a late HandleLevelCompleted returns before it could
  // touch the empty record. Harmless to call when no level is running.
  _cancellationToken.Cancel();
  isRunning_ = false;
  _levelLifetimeData.reset();
}

void AnalyticLevelService::HandleLevelCompleted(bool successfully) {
  // Reads and lowers the flag in one step, so a second completion sends nothing. A raised flag
  // also means that the record exists, since Start sets both and HandleLevelCleared drops both;
  // the dereference below relies on it.
  if (!std::exchange(isRunning_, false)) return;
  _cancellationToken.Cancel();
  const AnalyticLevelLifetimeData& level = *_levelLifetimeData;
  // Behind the first of the others; where none has come in, it is the time of the finish itself.
  const double delay = std::max(level.playerFinishTime - level.firstAICarFinishTime, 0.0);
  // The delay is rounded to hundredths: a player in at 95.347 behind another car at 93 gives
  // 2.347, sent as 2.35. It is 0 when the player came in ahead of a later finisher or did not
  // finish.
  Send(EventsIds::LevelEnd, {{"attempt", level.attempt},
                             {"car_name", level.carName},
                             {"cars_in_race", level.levelInfo.numberOfCarsInRace},
                             {"difficulty", Difficulty()},
                             {"targets_required", level.requirementsCount},
                             {"targets_hit", level.requirementsHit},
                             {"falls", level.fallCount},
                             {"obstacles_crushed", level.obstacleHitCount},
                             {"obstacles_destroyed", level.destroyedObstacleCount},
                             {"cars_collides", level.carCollidesWithCar},
                             {"place", level.place},
                             {"shield_spent", level.shieldSpent},
                             {"nitro_spent", level.nitroSpent},
                             {"attempt_time", float(Time::Unscaled() - level.levelStartTime)},
                             {"player_finish_time_delay", std::nearbyint(delay * 100) / 100},
                             {"is_success", successfully}});
  // Comes after Send, so the profile still shows the state before this level while the event is
  // being sent.
  CountInProfile(level, successfully);
}

void AnalyticLevelService::CountInProfile(const AnalyticLevelLifetimeData& level, bool successfully) {
  AnalyticPlayerProfile& profile = Profile();
  // Regular levels and missions count whether won or lost, a boss only when beaten, where the bool
  // adds 1 or 0. A type without a case changes nothing.
  switch (ELevelType(level.levelInfo.levelType)) {
    case ELevelType::Regular:
      profile.previousRegularLevelName = level.levelName;
      ++profile.completedRegularLevelCount;
      ++profile.currentRegularLevel;
      profile.playerSkillCoefficient = The::PlayerProfile()->PlayerSkillCoefficient();
      break;
    case ELevelType::Boss:
      profile.completedBossCount += successfully;
      break;
    case ELevelType::Special:
      ++profile.completedMissionCount;
      break;
  }
}

/// A boss that is skipped counts as passed.
void AnalyticLevelService::HandleBossFailedAction(bool retry) {
  // A lost boss added nothing in CountInProfile, so skipping it adds the 1 here, and a retry
  // leaves the count as it is.
  Profile().completedBossCount += !retry;
  Send(EventsIds::BossSkipAction, {{"is_boss_skipped", int(!retry)}});
}

// ---- What happens in it ----

void AnalyticLevelService::HandleBoosterChargeSpent(EBoosterType type, int, int) {
  if (!_levelLifetimeData) return;
  // Counts events, not charges, as the two ints are not read. Other booster types add 0 to both.
  _levelLifetimeData->shieldSpent += type == EBoosterType::Shield;
  _levelLifetimeData->nitroSpent += type == EBoosterType::Nitro;
}
void AnalyticLevelService::HandleCarCollidedWithCar(const Car& car) {
  // Adds 1 only if the car reported is the player's; collisions reported for other cars add 0.
  if (_levelLifetimeData) _levelLifetimeData->carCollidesWithCar += car == PlayerCarActor::Current();
}
void AnalyticLevelService::HandleCarCollidedWithObstacle(const Car& car, bool isLethal) {
  if (!_levelLifetimeData || car != PlayerCarActor::Current()) return;
  ++_levelLifetimeData->obstacleHitCount;
  // A hit that is not lethal counts as a destroyed obstacle: three hits, one of them lethal, make
  // 3 hit and 2 destroyed.
  _levelLifetimeData->destroyedObstacleCount += !isLethal;
}
void AnalyticLevelService::HandleCarCrashed(const Car& car, const CarCrashData& crash) {
  constexpr float cooldown = 2;  // seconds
  if (!_levelLifetimeData || car != PlayerCarActor::Current()) return;
  // Crashes into obstacles are left out of the falls, yet they still send the event below.
  _levelLifetimeData->fallCount += crash.crashReason != ECarCrashReason::ObstacleCollision;
  // The share of the road is cut to a whole percent, not rounded, and sent as text: 37.9 becomes
  // "37". The road length must not be 0.
  Send(EventsIds::LevelContinue,
       {{"car_name", _levelLifetimeData->carName},
        {"crash_reason", NameOf(crash.crashReason)},
        {"obstacle_name", crash.obstacleName},
        {"track_percentage", std::to_string(int(crash.distanceFromStart / crash.roadLength * 100))},
        {"bot_collide_cooldown", car->IsCarCollidedWithOtherCarByCooldown(cooldown)}});
}
void AnalyticLevelService::HandlePlayerCarPlaceChanged(int place) {
  // Overwritten at each change, so LevelEnd reports the latest place.
  if (_levelLifetimeData) _levelLifetimeData->place = place;
}
void AnalyticLevelService::HandleCarFinished(const Car& car) {
  if (!_levelLifetimeData) return;
  if (car == PlayerCarActor::Current()) {
    _levelLifetimeData->playerFinishTime = Time::Unscaled();
  } else if (!_levelLifetimeData->firstAICarFinishTime) {
    // Only the first of the other cars is kept, with 0 meaning none so far. It uses the same clock
    // as the player's time, since the two are subtracted at the end.
    _levelLifetimeData->firstAICarFinishTime = Time::Unscaled();
  }
}
void AnalyticLevelService::HandleTargetDestroyed() {
  // Not capped, so more hits than required can be reported.
  if (_levelLifetimeData) ++_levelLifetimeData->requirementsHit;
}

}  // namespace Ortavia::Analytics::Velodash
