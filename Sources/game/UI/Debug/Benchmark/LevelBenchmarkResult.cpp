/*
 * Boils the samples of one level down to averages, extremes, percentiles, counts and a verdict.
 * FrameMetric stores the engine's figures for a single frame. Analyze goes over the samples in
 * four passes, for rates, frame times, costs and memory, and Judge reads what they left in the
 * result, so it has to come last. FindExcesses is a separate step, as it needs scene stats that
 * Analyze doesn't fill.
 */
#include "Sources/game/UI/Debug/Benchmark/LevelBenchmarkResult.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "engine/core/Format.h"
#include "engine/render/Costs.h"

using engine::Format;

namespace Ortavia::Velodash::Benchmark {

// Seconds that a longer frame is felt as.
constexpr float STUTTER_THRESHOLD = 0.033f, FREEZE_THRESHOLD = 0.05f, HITCH_THRESHOLD = 0.1f,
                SEVERE_HITCH_THRESHOLD = 0.25f;
// After a frame of 16 ms the limit is 24 ms, so one of 25 ms counts as jank.
constexpr float JankRatio = 1.5f;  // to the frame before

using Result = LevelBenchmarkResult;
using Frames = std::span<const FrameMetric>;

static float Megabytes(int64_t bytes) { return float(double(bytes) / 1048576); }

// The work figure serves as both the whole CPU time and the main thread's, so drawing isn't part
// of what SetCosts compares with the GPU.
void FrameMetric::SetCost(const engine::FrameCost& cost) {
  CpuFrameTimeMs = CpuMainThreadMs = cost.work;
  CpuRenderThreadMs = cost.drawing;
  GpuFrameTimeMs = cost.gpu;
}
void FrameMetric::SetMemory(const engine::MemoryUse& memory) {
  TotalMemoryMB = Megabytes(memory.all);
  GfxMemoryMB = Megabytes(memory.graphics);
  UsedHeapMB = Megabytes(memory.own);
}

// ---- Lists of values ----

static float MeanOf(std::span<const float> values) {
  return values.empty() ? 0 : float(std::accumulate(values.begin(), values.end(), 0.0) / values.size());
}
static float MaxOf(std::span<const float> values) {
  return values.empty() ? 0 : std::max(0.f, *std::ranges::max_element(values));
}

float MedianOf(std::vector<float> values) {
  if (values.empty()) return 0;
  std::ranges::sort(values);
  const size_t half = values.size() / 2;
  return values.size() % 2 ? values[half] : (values[half - 1] + values[half]) / 2;
}
// Sorts its own copy, so the lowest come first. One percent of 250 values is 2, of 60 values 0,
// which is raised to 1. An empty list gives 0, as the count is cut to its size.
float LowestPercent(std::vector<float> values, int percent) {
  std::ranges::sort(values);
  const size_t count = std::max<size_t>(size_t(percent) * values.size() / 100, 1);
  return MeanOf(std::span(values).first(std::min(count, values.size())));
}
// With 200 values and 95 percent this picks index 190, which has 190 values before it. The cap
// keeps 100 percent on the last value.
float HighPercentile(std::vector<float> values, int percent) {
  if (values.empty()) return 0;
  std::ranges::sort(values);
  return values[std::min(values.size() - 1, size_t(percent) * values.size() / 100)];
}

// ---- A level ----

template <class Value>
static std::vector<float> All(Frames frames, Value value) {
  std::vector<float> values;
  values.reserve(frames.size());
  for (const FrameMetric& frame : frames) values.push_back(std::invoke(value, frame));
  return values;
}

// Needs at least one frame, as the minimum of an empty list is undefined; Analyze sees to that.
// The average is taken over the rates of single frames: 10 ms and 30 ms give about 66.7, not the
// 50 of two frames in 40 ms.
static void SetRates(Result& result, Frames frames) {
  const std::vector<float> rates = All(frames, &FrameMetric::FPS);
  result.AvgFPS = MeanOf(rates);
  result.MinFPS = std::ranges::min(rates);
  result.MaxFPS = MaxOf(rates);
  result.MedianFPS = MedianOf(rates);
  result.OnePercentLowFPS = LowestPercent(rates, 1);
  result.FivePercentLowFPS = LowestPercent(rates, 5);
  double squares = 0;
  for (float rate : rates) squares += std::pow(rate - result.AvgFPS, 2);
  result.FPSStdDev = float(std::sqrt(squares / double(rates.size())));
  // An average of 60 with a deviation of 6 gives 90. The cap stops at 0 when the deviation exceeds
  // the average.
  if (result.AvgFPS > 0)
    result.FrameTimeStability = 100 - std::min(100.f, result.FPSStdDev / result.AvgFPS * 100);
}

static void SetFrameTimes(Result& result, Frames frames) {
  const std::vector<float> times = All(frames, &FrameMetric::FrameTimeMs);
  result.AvgFrameTimeMs = MeanOf(times);
  result.MaxFrameTimeMs = MaxOf(times);
  result.P95FrameTimeMs = HighPercentile(times, 95);
  result.P99FrameTimeMs = HighPercentile(times, 99);

  double all = 0, inStutters = 0, inFreezes = 0;
  float previous = 0;
  for (const FrameMetric& frame : frames) {
    const float time = frame.DeltaTime;
    // The limits nest: a frame of 0.3 s raises all four counts.
    result.StutterCount += time > STUTTER_THRESHOLD;
    result.FreezeCount += time > FREEZE_THRESHOLD;
    result.HitchCount += time > HITCH_THRESHOLD;
    result.SevereHitchCount += time > SEVERE_HITCH_THRESHOLD;
    // A previous time of 0 leaves nothing to compare with, as on the first frame.
    result.JankCount += previous > 0 && time > JankRatio * previous;
    all += time;
    if (time > STUTTER_THRESHOLD) inStutters += time;
    if (time > FREEZE_THRESHOLD) inFreezes += time;
    previous = time;
  }
  if (all <= 0) return;
  // Shares of time, not of frames: nine frames of 0.02 s and one of 0.06 s last 0.24 s, so a tenth
  // of the frames makes 25 percent.
  result.StutterPercent = float(inStutters / all * 100);
  result.FreezePercent = float(inFreezes / all * 100);
}

static void SetCosts(Result& result, Frames frames) {
  std::vector<FrameMetric> timed;
  std::ranges::copy_if(frames, std::back_inserter(timed),
                       [](const FrameMetric& frame) { return frame.CpuFrameTimeMs > 0; });
  // Without any CPU times the costs stay 0 and Bottleneck stays empty.
  if (timed.empty()) return;
  const std::vector<float> cpu = All(timed, &FrameMetric::CpuFrameTimeMs);
  const std::vector<float> gpu = All(timed, &FrameMetric::GpuFrameTimeMs);
  result.AvgCpuMs = MeanOf(cpu);
  result.AvgGpuMs = MeanOf(gpu);
  result.MaxCpuMs = MaxOf(cpu);
  result.MaxGpuMs = MaxOf(gpu);
  result.AvgCpuMainMs = MeanOf(All(timed, &FrameMetric::CpuMainThreadMs));
  result.AvgCpuRenderMs = MeanOf(All(timed, &FrameMetric::CpuRenderThreadMs));

  int waitedForGpu = 0, waitedForCpu = 0;
  for (const FrameMetric& frame : timed) {
    if (frame.GpuFrameTimeMs <= 0) continue;  // nobody knows
    ++(frame.GpuFrameTimeMs > frame.CpuFrameTimeMs ? waitedForGpu : waitedForCpu);
  }
  // Frames with an unknown GPU time count in the divisor but on neither side, so the two shares
  // may add up to less than 100.
  result.GpuBottleneckPercent = float(waitedForGpu) / float(timed.size()) * 100;
  result.CpuBottleneckPercent = float(waitedForCpu) / float(timed.size()) * 100;
  result.Bottleneck = waitedForGpu > waitedForCpu ? "GPU" : "CPU";
}

static void SetMemory(Result& result, Frames frames) {
  const std::vector<float> total = All(frames, &FrameMetric::TotalMemoryMB);
  const std::vector<float> graphics = All(frames, &FrameMetric::GfxMemoryMB);
  result.AvgTotalMemoryMB = MeanOf(total);
  result.MaxTotalMemoryMB = MaxOf(total);
  result.AvgGfxMemoryMB = MeanOf(graphics);
  result.MaxGfxMemoryMB = MaxOf(graphics);
  result.AvgHeapMemoryMB = MeanOf(All(frames, &FrameMetric::UsedHeapMB));
}

// BAD is tried first, so it wins when limits of both kinds are broken. A value right at its limit
// passes: with HitchesBad at 3, only the fourth hitch makes it BAD.
static const char* Judge(const Result& result, const VerdictThresholds& limits) {
  if (result.AvgFPS < limits.FpsBad || result.HitchCount > limits.HitchesBad ||
      result.OnePercentLowFPS < limits.OnePercentBad || result.MaxTotalMemoryMB > limits.RamBadMB)
    return "BAD";
  if (result.AvgFPS < limits.FpsWarn || result.OnePercentLowFPS < limits.OnePercentWarn ||
      result.FreezeCount > limits.FreezesWarn || result.MaxTotalMemoryMB > limits.RamWarnMB ||
      result.AvgFrameTimeMs > limits.FrameTimeWarnMs)
    return "WARN";
  return "OK";
}

Result Result::Analyze(Frames frames, const VerdictThresholds& thresholds) {
  Result result;
  result.TotalFrames = int(frames.size());
  if (frames.empty()) {
    result.Error = "NO_FRAMES";
    return result;
  }
  SetRates(result, frames);
  SetFrameTimes(result, frames);
  SetCosts(result, frames);
  SetMemory(result, frames);
  result.Verdict = Judge(result, thresholds);
  return result;
}

std::string Result::FindExcesses(const SceneBudgets& budgets) const {
  // An empty verdict gets past this, so a level without frames still has its track checked.
  if (Verdict == "OK") return {};
  std::string found;
  auto add = [&](const std::string& text) { found += (found.empty() ? "" : "; ") + text; };
  auto check = [&](const char* name, int value, int budget) {
    if (value > budget) add(Format("{0} ({1} > {2})", name, value, budget));
  };
  check("MeshRenderers", SceneStats.MeshRenderers, budgets.MeshRenderers);
  check("Vertices", SceneStats.Vertices, budgets.Vertices);
  check("Triangles", SceneStats.Triangles, budgets.Triangles);
  check("ParticleSystems", SceneStats.ParticleSystems, budgets.ParticleSystems);
  check("MaxParticles", SceneStats.TotalMaxParticles, budgets.MaxParticles);
  check("MeshColliders", SceneStats.MeshColliders, budgets.MeshColliders);
  check("MeshColliderVerts", SceneStats.MeshColliderVertices, budgets.MeshColliderVerts);
  check("UniqueMaterials", SceneStats.UniqueMaterials, budgets.UniqueMaterials);
  check("Lights", SceneStats.Lights, budgets.Lights);
  check("ReflectionProbes", SceneStats.ReflectionProbes, budgets.ReflectionProbes);
  if (SceneStats.TextureMemoryMB > budgets.TextureMemoryMB)
    add(Format("TextureMemoryMB ({0:F1} > {1})", SceneStats.TextureMemoryMB, budgets.TextureMemoryMB));
  // A fixed rule outside the budgets: 50 renderers pass without LOD groups, 51 don't.
  if (SceneStats.LODGroups == 0 && SceneStats.MeshRenderers > 50) add("No LOD groups");
  return found;
}

}  // namespace Ortavia::Velodash::Benchmark
