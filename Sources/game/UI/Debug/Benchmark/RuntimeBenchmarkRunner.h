// Measures how smoothly chosen levels run on this device, while somebody races on them.
#pragma once

#include "Sources/game/UI/Debug/Benchmark/LevelBenchmarkResult.h"
#include "Sources/game/UI/Debug/DebugWidgets.h"
#include "engine/core/Subscriptions.h"
#include "engine/tasks/Task.h"

namespace Ortavia::Velodash::Benchmark {

/// A level in the list.
class LevelCard : public engine::Component {
 public:
  enum class State { Disabled, Normal, Tested, Recorded };
  engine::Ref<DebugUI::ButtonWithLabel> button;
  engine::Ref<engine::Image> fill, border;
  engine::Ref<engine::Text> verdict;

  void Show(std::string text, State state, const std::string& judgement);
  REFLECTED(LevelCard);
};

}  // namespace Ortavia::Velodash::Benchmark

/// A test lasts from START TEST to FINISH TEST, which writes a report into the data folder. Its panel covers
/// the game, and goes when a level is chosen.
class RuntimeBenchmarkRunner : public engine::Component {
 public:
  // Of the panel, which stands below it.
  engine::Ref<engine::SceneObject> panel, startTest, finishTest;
  engine::Ref<engine::SceneObject> recordingSign, recordingNow;  // over the race, and in the panel
  engine::Ref<engine::Text> status, info, recordingText;
  engine::Ref<engine::Transform> levelList;
  engine::Ref<Ortavia::Velodash::Benchmark::LevelCard> levelCard;  // a template

  /// Opens the panel; makes the one runner when there is none.
  static void Launch();
  void Close();
  void StartTest();
  void FinishTest();

  bool IsRecording() const { return _isRecording; }
  const std::vector<Ortavia::Velodash::Benchmark::LevelBenchmarkResult>& Results() const { return _results; }

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnUpdate() override;

 private:
  struct LevelEntry {
    int Index = 0;  // in LevelsConfig
    std::string Name, DisplayName;
    std::string Verdict;  // empty until it was judged in this test
    engine::Ref<Ortavia::Velodash::Benchmark::LevelCard> card;
  };
  void BuildLevelList();
  void ChooseLevel(int levelIndex) { LoadLevel(levelIndex).Forget(); }
  engine::Task<> LoadLevel(int levelIndex);

  void OnRaceStarted();
  void OnPlayerFinished();
  void OnLevelCleared();
  engine::Task<> StartRecordingAfterWarmup();
  void Sample();
  /// Adds what was recorded to the results.
  const Ortavia::Velodash::Benchmark::LevelBenchmarkResult& EndRecording();
  void SaveUnifiedCSV() const;

  void SetStatus(std::string text) { status->SetValue(std::move(text)); }
  void ShowTest();
  void ShowInfo();

  float _warmupDuration = 1;  // seconds from the start of a race until it is recorded
  bool _testActive = false, _isRecording = false;
  std::string _currentLevelName;
  double _levelRecordStart = 0;
  const Ortavia::Velodash::Benchmark::DeviceClass* deviceClass_ = nullptr;
  Ortavia::Velodash::Benchmark::SceneCompositionStats _currentSceneStats;
  std::vector<Ortavia::Velodash::Benchmark::FrameMetric> _frameMetrics;
  std::vector<Ortavia::Velodash::Benchmark::LevelBenchmarkResult> _results;
  std::vector<LevelEntry> _levelEntries;
  engine::Subscriptions listens_;
  engine::CancelSource warmup_;
  REFLECTED(RuntimeBenchmarkRunner);
};
