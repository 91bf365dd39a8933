// How smoothly a level ran, worked out from all its frames.
#pragma once

#include <span>
#include <string>
#include <vector>

#include "Sources/game/UI/Debug/Benchmark/DeviceClass.h"
#include "Sources/game/UI/Debug/Benchmark/SceneCompositionStats.h"

namespace engine {
struct FrameCost;
struct MemoryUse;
}  // namespace engine

namespace Ortavia::Velodash::Benchmark {

struct FrameMetric {
  float DeltaTime = 0;  // seconds, without the time scale
  float CpuFrameTimeMs = 0, GpuFrameTimeMs = 0, CpuMainThreadMs = 0, CpuRenderThreadMs = 0;  // 0: unknown
  float TotalMemoryMB = 0, GfxMemoryMB = 0, UsedHeapMB = 0;

  void SetCost(const engine::FrameCost& cost);
  void SetMemory(const engine::MemoryUse& memory);
  float FPS() const { return DeltaTime > 0 ? 1 / DeltaTime : 0; }
  float FrameTimeMs() const { return DeltaTime * 1000; }
};

struct LevelBenchmarkResult {
  int LevelIndex = 0;  // in the test, from 1
  std::string LevelName, Error, Verdict;
  float AvgFPS = 0, MinFPS = 0, MaxFPS = 0, MedianFPS = 0, OnePercentLowFPS = 0, FivePercentLowFPS = 0,
        FPSStdDev = 0, FrameTimeStability = 0;
  float AvgFrameTimeMs = 0, MaxFrameTimeMs = 0, P95FrameTimeMs = 0, P99FrameTimeMs = 0;
  int StutterCount = 0, FreezeCount = 0, HitchCount = 0, SevereHitchCount = 0, JankCount = 0;
  float StutterPercent = 0, FreezePercent = 0;  // of the time
  float AvgCpuMs = 0, AvgGpuMs = 0, MaxCpuMs = 0, MaxGpuMs = 0, AvgCpuMainMs = 0, AvgCpuRenderMs = 0;
  std::string Bottleneck;
  float GpuBottleneckPercent = 0, CpuBottleneckPercent = 0;  // of the frames that were timed
  float AvgTotalMemoryMB = 0, MaxTotalMemoryMB = 0, AvgGfxMemoryMB = 0, MaxGfxMemoryMB = 0,
        AvgHeapMemoryMB = 0;
  float LoadTimeSeconds = 0, RaceDuration = 0;
  int TotalFrames = 0;
  SceneCompositionStats SceneStats;
  std::string Diagnostics;

  /// No verdict without frames.
  static LevelBenchmarkResult Analyze(std::span<const FrameMetric> frames,
                                      const VerdictThresholds& thresholds);
  /// Where the track has more than the device should get. Nothing when all is well.
  std::string FindExcesses(const SceneBudgets& budgets) const;
};

// Zero of no values.
float MedianOf(std::vector<float> values);
/// The mean of the lowest ones, one at least.
float LowestPercent(std::vector<float> values, int percent);
/// The value that so many percent don't reach.
float HighPercentile(std::vector<float> values, int percent);

}  // namespace Ortavia::Velodash::Benchmark
