/*
 * Keeps the play times in the analytics profile running and decides when a new session starts.
 * Each counted update adds its unscaled step to the session, to the total and to either race or
 * meta time, as the last level event chose. A pause or a return makes the next update not count,
 * and a return after a long enough pause opens a new session. The first session starts at the end
 * of the constructor.
 */
#include "Sources/Analytics/Services/AnalyticTimingsService.h"

#include "Sources/Analytics/AnalyticsConfig.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/The.h"
#include "engine/core/Format.h"
#include "engine/host/Time.h"

namespace The = Ortavia::Velodash::The;
using engine::Ref;
using RiruzuraVozav::Base::ILogger;

namespace Ortavia::Analytics::Velodash {

AnalyticTimingsService::AnalyticTimingsService(Ref<ILogger> logger, Ref<IAnalyticsService> analyticsService,
                                               Ref<AnalyticsConfig> config)
    : EventService(std::move(analyticsService)),
      _logger(std::move(logger)),
      _config(std::move(config)),
      _pauseDateTime(engine::Time::UtcNow()) {
  using Self = AnalyticTimingsService;
  listens_.To<&Self::OnUpdate>(The::UpdateSender()->OnUpdate(), this);
  listens_.To<&Self::ProcessPause>(The::AppLifecycleProvider()->OnAppPause(), this);
  listens_.To<&Self::OnLevelStarting>(The::LevelEvents()->LevelStarting, this);
  listens_.To<&Self::OnLevelStarting>(The::LevelEvents()->SpecialLevelStarting, this);
  listens_.To<&Self::OnLevelCleared>(The::LevelEvents()->LevelCleared, this);
  listens_.To<&Self::OnLevelCompleted>(The::LevelEvents()->LevelCompleted, this);
  StartNewSession();
}

void AnalyticTimingsService::StartNewSession() {
  AnalyticPlayerProfile& profile = Profile();
  profile.EventID = 0;
  ++profile.sessionId;
  // Zeroes the time and keeps the old value for the log line.
  const float previousTime = std::exchange(profile.SessionTime, 0.0f);
  _logger->Print(
      engine::Format("Started new Session: {0} previous time: {1}", profile.sessionId, previousTime));
}

void AnalyticTimingsService::OnUpdate(float) {
  // The first step after a pause may hold the whole time away, so it is dropped and not counted as
  // play.
  if (std::exchange(_fromBackground, false)) return;
  const float step = engine::Time::UnscaledStep();
  AnalyticPlayerProfile& profile = Profile();
  profile.SessionTime += step;
  profile.totalPlayTime += step;
  (_gameMode == GameMode::Race ? profile.totalRaceTime : profile.totalMetaTime) += step;
}

void AnalyticTimingsService::ProcessPause(bool isPaused) {
  // The time since the last change of either kind. Only on a return is that the pause itself,
  // hence the test of isPaused below. With a limit of 30 minutes, leaving at 12:00 and returning
  // at 12:30 starts a session; returning at 12:29 doesn't.
  const engine::TimeSpan length = engine::Time::UtcNow() - _pauseDateTime;
  _pauseDateTime = engine::Time::UtcNow();
  _logger->PrintFiltered([=] { return engine::Format("Paused for  {0} seconds", length.TotalSeconds()); },
                         ILogger::EEnableMode::AnyDebug);
  _fromBackground = true;
  if (!isPaused && length.TotalMinutes() >= _config->newSessionIdPauseTimeMinutes) StartNewSession();
}

}  // namespace Ortavia::Analytics::Velodash
