// How long the game loads, and how smoothly each level runs.
#pragma once

#include "Sources/Common/Debug/PerformanceLogger/PerformanceLogger.h"
#include "Sources/game/UI/Debug/DebugSubmenuBase.h"
#include "engine/core/Subscriptions.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"

namespace Ortavia::Velodash {
struct StartingLevelInfo;
}

namespace Ortavia::Velodash::DebugUI {

/// Levels are measured while monitoring is on.
class PerformanceDebugMenu : public DebugSubmenuBase {
 public:
  /// What was measured in a level, a value a frame.
  struct LevelData {
    static constexpr size_t capacity = 18000;  // frames, until the lists must grow
    std::string LevelName;
    float MaxRAM = 0;  // MB
    std::vector<int> Fps;
    std::vector<float> CPUTime, GPUTime;  // milliseconds

    LevelData();
    /// "Coast_01, 29, 58.50, 60, ..."
    std::string ToText() const;
  };

  engine::Ref<engine::Text> _text;
  engine::Ref<engine::Toggle> monitoring;

  // Each shows a report, which goes into the clipboard too.
  void HandleShowPerformanceStat();
  void HandleShowInitialLoadStat();
  void HandleShowLevelsLoadStat();
  void HandleShowAllStat();
  void HandleRunBenchMark();
  void TogglePerfMon(bool enabled);

 protected:
  void InitInternal(DebugMenuUI& menu) override;

 private:
  using Results = std::vector<RiruzuraVozav::PerformanceLogging::PerformanceLogger::Result>;
  void HandleFlushRecords(const Results& results, const std::string& reason);
  void HandleLevelTransitionCompleted();
  void HandleLevelStarting(const StartingLevelInfo&);
  void HandleLevelCleared();
  void HandleLevelCompleted(bool) { HandleLevelCleared(); }
  void HandleOnUpdate(float);

  void ShowReport(std::string report);
  std::string InitialLoadStat() const;
  std::string PerformanceStat() const;

  DebugMenuUI* menu_ = nullptr;
  std::string _initialLoadingCounters, _levelLoadingCounters, _levelPerfCounters;
  bool _firstStart = false, _firstLevelTransition = true;
  std::optional<LevelData> _currentLevelData;  // while a level is measured
  engine::Subscriptions measures_;             // while monitoring is on
  REFLECTED(PerformanceDebugMenu);
};

}  // namespace Ortavia::Velodash::DebugUI
