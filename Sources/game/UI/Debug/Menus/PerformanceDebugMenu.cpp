/*
 * Gathers timing texts in three strings and hands them out as reports, on screen and in the
 * clipboard. The initial load text arrives with a flush of the performance logger, and each later
 * level transition appends its own block. The monitoring toggle connects level events and the
 * frame update: a level start opens a record, the updates fill it, and clearing or completing the
 * level turns it into one line. The reports only read these strings, so they can be asked for at
 * any time.
 */
#include "Sources/game/UI/Debug/Menus/PerformanceDebugMenu.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Level/LevelConfig.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/UI/Debug/Benchmark/RuntimeBenchmarkRunner.h"
#include "Sources/game/UI/Debug/DebugMenuUI.h"
#include "engine/core/Format.h"
#include "engine/host/Device.h"
#include "engine/host/Time.h"
#include "engine/render/Costs.h"
#include "engine/storage/Preferences.h"
#include "packages/base/Runtime/Lifecycle/IUpdateSender.h"

using namespace engine;
using RiruzuraVozav::PerformanceLogging::PerformanceLogger;

namespace Ortavia::Velodash::DebugUI {

using Menu = PerformanceDebugMenu;

REFLECT(PerformanceDebugMenu) {
  BASE(DebugSubmenuBase);
  FIELD(_text);
  FIELD(monitoring);
  METHOD(HandleShowPerformanceStat);
  METHOD(HandleShowInitialLoadStat);
  METHOD(HandleShowLevelsLoadStat);
  METHOD(HandleShowAllStat);
  METHOD(HandleRunBenchMark);
}

static constexpr std::string_view NoData = "No Data, are you enable monitoring?";

void Menu::InitInternal(DebugMenuUI& menu) {
  DebugSubmenuBase::InitInternal(menu);
  menu_ = &menu;
  constexpr const char* firstStart = "_perfFirstStart";
  // A missing key reads as 1 and so means a first start. The 0 is stored at once, and the member
  // keeps the answer for the rest of this run.
  _firstStart = Preferences::Whole(firstStart, 1) == 1;
  if (_firstStart) Preferences::SetWhole(firstStart, 0);
  _levelPerfCounters = NoData;
  monitoring->ValueChanged.Subscribe<&Menu::TogglePerfMon>(this);
  The::LevelEvents()->LevelTransitionCompleted.Subscribe<&Menu::HandleLevelTransitionCompleted>(this);
  PerformanceLogger::OnFlushRecordsEvent().Subscribe<&Menu::HandleFlushRecords>(this);
}

// ---- Loading ----

void Menu::HandleFlushRecords(const Results& results, const std::string& reason) {
  if (reason == "InitialLoadCompleted")
    _initialLoadingCounters = PerformanceLogger::FormatResultAsString(results);
}
void Menu::HandleLevelTransitionCompleted() {
  // The exchange returns the old value, so the first transition is skipped and all later ones
  // pass.
  if (std::exchange(_firstLevelTransition, false)) return;
  _levelLoadingCounters += Format("{0}\n{1}\n{2}\n", The::LevelChanger()->GetCurrentLevelConfig()->Name(),
                                  PerformanceLogger::GetResultsAsString(), std::string(37, '_'));
  // Comes after the results were read. The reason differs from the one HandleFlushRecords looks
  // for, so the initial load text stays as it is.
  PerformanceLogger::FlushRecords("LevelLoadingComplete");
}

// ---- Levels ----

void Menu::TogglePerfMon(bool enabled) {
  // Old subscriptions go first, so switching on twice does not count each frame twice. A half
  // measured level and all earlier lines are dropped, whichever way the toggle goes.
  measures_.Clear();
  _currentLevelData = {};
  _levelPerfCounters = enabled ? "" : std::string(NoData) + "\n";
  if (!enabled) return;
  LevelEvents& events = *The::LevelEvents();
  measures_.To<&Menu::HandleLevelStarting>(events.LevelStarting, this);
  measures_.To<&Menu::HandleLevelStarting>(events.SpecialLevelStarting, this);
  measures_.To<&Menu::HandleLevelCleared>(events.LevelCleared, this);
  measures_.To<&Menu::HandleLevelCompleted>(events.LevelCompleted, this);
  measures_.To<&Menu::HandleOnUpdate>(The::UpdateSender()->OnUpdate(), this);
}

void Menu::HandleLevelStarting(const StartingLevelInfo&) {
  // Two start events lead here. If both come for one level, the second must not throw away the
  // samples already taken.
  if (_currentLevelData) return;
  _currentLevelData.emplace();
  _currentLevelData->LevelName = The::LevelChanger()->GetCurrentLevelConfig()->Name();
}
void Menu::HandleLevelCleared() {
  // Clearing and completing both end here. Whichever comes first writes the line and empties the
  // record, so the other adds nothing.
  if (!_currentLevelData) return;
  _levelPerfCounters += _currentLevelData->ToText() + "\n";
  _currentLevelData = {};
}
void Menu::HandleOnUpdate(float) {
  if (!_currentLevelData) return;
  LevelData& level = *_currentLevelData;
  const float step = Time::UnscaledStep();
  const FrameCost cost = FrameCost::Latest();
  // The fraction is cut off: a step of 0.016 s gives 62, not 62.5. A step of zero counts as 0
  // instead of dividing by it.
  level.Fps.push_back(step > 0 ? int(1 / step) : 0);
  level.CPUTime.push_back(cost.work);
  level.GPUTime.push_back(cost.gpu);
  // Bytes become MB, and only the peak of the level is kept.
  level.MaxRAM = std::max(level.MaxRAM, float(double(MemoryUse::Now().all) / 1048576));
}

Menu::LevelData::LevelData() {
  // Keeps the lists from reallocating while frames are being measured. At 60 frames a second the
  // room lasts 300 seconds.
  Fps.reserve(capacity);
  CPUTime.reserve(capacity);
  GPUTime.reserve(capacity);
}

// Zero of no values.
template <class T>
static T Percentile(std::vector<T> values, int percentile) {
  if (values.empty()) return 0;
  std::ranges::sort(values);
  // Of 200 sorted values, 5 picks index 10 and 95 picks index 190. The percentile must stay below
  // 100, or the index runs past the end.
  return values[values.size() * size_t(percentile) / 100];
}
template <class T>
static double Average(const std::vector<T>& values) {
  // The sum starts from 0.0 so that whole numbers are added up as doubles too.
  return values.empty() ? 0 : std::accumulate(values.begin(), values.end(), 0.0) / double(values.size());
}

std::string Menu::LevelData::ToText() const {
  // The low end of Fps and the high end of the two times both describe the slow frames.
  return Format("{0}, {1}, {2:0.00}, {3}, {4:0.00}, {5:0.00}, {6:0.00}, {7:0.00} {8:0.00}MB", LevelName,
                Percentile(Fps, 5), Average(Fps), Percentile(Fps, 95), Average(CPUTime),
                Percentile(CPUTime, 95), Average(GPUTime), Percentile(GPUTime, 95), MaxRAM);
}

// ---- Reports ----

std::string Menu::InitialLoadStat() const {
  return Format("First start: {0}\n", _firstStart) + _initialLoadingCounters;
}
std::string Menu::PerformanceStat() const {
  return "Name, FPS05, FPSAVG, FPS95, CPUAvg, CPU95, GPUAvg, GPU95, RAM\n" + _levelPerfCounters;
}

void Menu::ShowReport(std::string report) {
  // The clipboard comes first, because the move below leaves the report without its text.
  Device::SetClipboard(report);
  _text->SetValue(std::move(report));
}
void Menu::HandleShowPerformanceStat() { ShowReport(PerformanceStat()); }
void Menu::HandleShowInitialLoadStat() { ShowReport(InitialLoadStat()); }
void Menu::HandleShowLevelsLoadStat() { ShowReport(_levelLoadingCounters); }
void Menu::HandleShowAllStat() {
  ShowReport(Format("Initial Load Stats\n{0}\nLevels Loading Stats\n{1}\nLevels Performance Stats\n{2}\n",
                    InitialLoadStat(), _levelLoadingCounters, PerformanceStat()));
}

void Menu::HandleRunBenchMark() {
  menu_->CloseDebugMenu();  // which would hold the levels that are tested
  RuntimeBenchmarkRunner::Launch();
}

}  // namespace Ortavia::Velodash::DebugUI
