// How smoothly the game runs.
#pragma once

#include <array>

#include "engine/scene/Component.h"

namespace engine {
class Button;
class Text;
}  // namespace engine
namespace Ortavia::Velodash {
struct StartingLevelInfo;
}

namespace Ortavia::UI {

/// Counts samples of the frame rate in bands of ten.
struct FpsBands {
  static constexpr int SamplesCount = 6;
  static constexpr int MinFpsPerSample(int band) { return band * 10; }
  static constexpr int MaxFpsPerSample(int band) { return band * 10 + 9; }

  std::array<int, SamplesCount> Samples{};
  int FramesCount = 0;  // samples, in fact

  void OnSample(float currentFps);
  float GetTimeNormalizedPerSample(int band) const;
  int GetTimePercentPerSample(int band) const { return int(GetTimeNormalizedPerSample(band) * 100); }
  int GetAverageFps() const;
};

/// For each level that was played.
class FPSStatisticsService : public engine::Object {
 public:
  static constexpr float DeltaTimeToMeasureFps = 0.5f;  // seconds a sample
  struct LevelData : FpsBands {
    std::string LevelName;
    int TargetFPS = 0;
  };

  void Initialize();
  void Dispose();
  const std::vector<LevelData>& LevelDatas() const { return _levelDatas; }

 private:
  void HandleLevelStarting(const Velodash::StartingLevelInfo& info);
  void HandleLevelCleared();
  void HandleLevelCompleted(bool) { HandleLevelCleared(); }
  void HandleOnUpdate(float);

  std::vector<LevelData> _levelDatas;
  int _frameCount = 0;
  float _frameCountTime = 0;
  bool _isRecording = false;
  LevelData _recordingLevelData;
};

/// "58 / 60"
class FPSIndicatorWidget : public engine::Component {
 public:
  std::string textFormat = "{0} / {1}";
  engine::Ref<engine::Text> fpsIndicatorLabel;
  float updateInterval = 0.1f;  // seconds
  bool dontDestroyOnLoad = false;

 protected:
  void OnCreate() override;
  void OnLateUpdate() override;

 private:
  float _updateIntervalTimer = 0;
  int _framesCount = 0;
  REFLECTED(FPSIndicatorWidget);
};

/// The share of time in each band since it is there.
class DetailedFPSStatisticWidget : public engine::Component {
 public:
  engine::Ref<engine::Text> fpsLabel;
  engine::Ref<engine::Button> fpsLabelToggleButton;
  void ToggleFPSStatisticsLabel();

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  FpsBands bands_;
  int countFrames = 0;
  float updateTextTimer = 0;
  REFLECTED(DetailedFPSStatisticWidget);
};

}  // namespace Ortavia::UI
