/*
 * Keeps a session id and start time across restarts by writing them to the preferences with the
 * time of the last report. ResolveSession compares that report with the clock and either takes the
 * stored session up again or starts a new one. It runs at Initialize and whenever focus returns or
 * a pause ends; a loop renews the report in between, and a lost focus also saves the preferences.
 * Before Initialize the lifecycle handlers do nothing.
 */
#include "packages/analytics/Runtime/AnalyticsSessionWatcher.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/core/Guid.h"
#include "engine/host/Time.h"
#include "engine/json/FieldByField.h"
#include "engine/storage/Preferences.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace RiruzuraVozav::AnalyticService {

static DateTime Now() { return Time::UtcNow().ToLocal(); }

namespace {

struct SessionData {
  std::string sessionId, reportTime, sessionStartTime;
  REFLECTED(SessionData);

  DateTime ReportTime() const { return Read(reportTime); }
  DateTime SessionStartTime() const { return Read(sessionStartTime); }

 private:
  // An empty time counts as now, so a session without a report time shows no gap and can go on.
  static DateTime Read(const std::string& time) { return time.empty() ? Now() : DateTime::Parse(time); }
};
REFLECT(SessionData) {
  FIELD(sessionId);
  FIELD(reportTime);
  FIELD(sessionStartTime);
}

}  // namespace

AnalyticsSessionWatcher::AnalyticsSessionWatcher(Ref<Base::ILogger> logger,
                                                 const Ref<Base::IAppLifecycleProvider>& lifecycleProvider,
                                                 SessionWatcherSettings settings)
    : _logger(std::move(logger)), settings_(std::move(settings)) {
  listens_.To<&AnalyticsSessionWatcher::OnPause>(lifecycleProvider->OnAppPause(), this);
  listens_.To<&AnalyticsSessionWatcher::OnFocus>(lifecycleProvider->OnAppFocus(), this);
  listens_.To<&AnalyticsSessionWatcher::HandleFocusLost>(lifecycleProvider->OnAppQuit(), this);
}

Task<> AnalyticsSessionWatcher::Initialize(Ref<Base::IProgressReceiver>) {
  if (_isInitialized) co_return;
  _isInitialized = true;
  ResolveSession();
  ReportFromTimeToTime().Forget();
}
void AnalyticsSessionWatcher::Dispose() {
  listens_.Clear();
  life_.Cancel();
}

TimeSpan AnalyticsSessionWatcher::SessionDuration() const {
  return std::max(Now() - sessionStartTime_, TimeSpan());  // a clock may be set back
}

// With the default of 30 minutes, a report from 10:00 is taken up at 10:20 and still at 10:30, but
// at 10:31 a new session starts. A start that lies ahead of the clock also leads to a new one, as
// does stored text that can't be read. Taking a session up raises no OnSessionStart.
void AnalyticsSessionWatcher::ResolveSession() {
  const std::string stored = Preferences::Text(settings_.DataStorageKey);
  if (stored.empty()) return StartNewSession();
  try {
    const auto data = json::ReadFields<SessionData>(stored);
    const DateTime startTime = data.SessionStartTime();
    const TimeSpan gap = Now() - data.ReportTime();
    const bool isClockSetBack = startTime > Now();
    if (!data.sessionId.empty() && !isClockSetBack &&
        gap <= TimeSpan::FromMinutes(settings_.AllowedGapMinutes)) {
      sessionId_ = data.sessionId;
      sessionStartTime_ = startTime;
      return;
    }
  } catch (const Error& error) {
    _logger->Error("Failed to parse session data.\n" + error.Message());
  }
  StartNewSession();
}

void AnalyticsSessionWatcher::StartNewSession() {
  sessionId_ = Guid::New().ToText();
  sessionStartTime_ = Now();
  WriteReport();  // a return from the background resolves it twice: for its end and for the focus
  // A listener that throws can't keep Initialize from going on to start the reports.
  try {
    OnSessionStart(sessionId_);
  } catch (const std::exception&) {
    _logger->Warning("Exception thrown while calling OnSessionStart.\n" + Describe(std::current_exception()));
  }
}

void AnalyticsSessionWatcher::WriteReport() const {
  // Three texts in the struct's order: id, report, start. Mixed up, they would still compile.
  const SessionData data{sessionId_, Now().ToText(), sessionStartTime_.ToText()};
  Preferences::SetText(settings_.DataStorageKey, json::WriteFields(data));
}

Task<> AnalyticsSessionWatcher::ReportFromTimeToTime() {
  for (;;) {
    WriteReport();
    co_await Delay(settings_.UpdateIntervalSeconds, life_.Token());
  }
}

// The end of a pause counts as focus gained, its beginning as focus lost.
void AnalyticsSessionWatcher::OnPause(bool isPaused) { OnFocus(!isPaused); }
void AnalyticsSessionWatcher::OnFocus(bool hasFocus) {
  if (!_isInitialized) return;
  if (hasFocus) {
    ResolveSession();
  } else {
    HandleFocusLost();
  }
}
void AnalyticsSessionWatcher::HandleFocusLost() {
  if (!_isInitialized) return;
  WriteReport();
  // Saved here because an app in the background may be ended without a further call.
  Preferences::Save();
}

}  // namespace RiruzuraVozav::AnalyticService
