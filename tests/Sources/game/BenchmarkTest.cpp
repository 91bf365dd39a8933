// How a device and the frames of a level are judged, and what the report says.
#include <gtest/gtest.h>

#include "Sources/Common/HelpersAndExtensions/CSVParser.h"
#include "Sources/game/UI/Debug/Benchmark/BenchmarkReport.h"
#include "engine/host/Device.h"
#include "engine/storage/Files.h"
#include "tests/driver/Driver.h"

using namespace engine;
using namespace Ortavia::Velodash::Benchmark;

namespace {

// The figures are memory and graphics memory in megabytes, then cores and megahertz. The other
// fields keep their defaults.
DeviceProfile Phone(int memory, int graphicsMemory, int cores, int megahertz, std::string graphics) {
  DeviceProfile phone;
  phone.memoryMegabytes = memory;
  phone.graphicsMegabytes = graphicsMemory;
  phone.processors = cores;
  phone.processorMegahertz = megahertz;
  phone.graphics = std::move(graphics);
  return phone;
}

// The thresholds of the HIGH class, which the first row of the scoring test also gets.
const VerdictThresholds& Strict() {
  return DeviceClass::Of(Phone(8192, 4096, 8, 2800, "Adreno 740")).thresholds;
}

/// 300 frames: mostly 16 ms, every 20th 40 ms, two freezes and a hitch.
std::vector<FrameMetric> Script() {
  // The slow frames are 19, 39 and so on to 299, fifteen in all. Frames 50, 150 and 250 are not
  // among them, so 18 frames are longer than 16 ms.
  std::vector<FrameMetric> frames(300);
  for (size_t i = 0; i < frames.size(); ++i) {
    FrameMetric& frame = frames[i];
    frame.DeltaTime = i % 20 == 19 ? 0.04f : 0.016f;
    // Half of the frame's length in milliseconds, 8 for a frame of 16. The three frames lengthened
    // below keep this 8.
    frame.CpuFrameTimeMs = frame.DeltaTime * 500;
    // Two frames of three take 30 ms on the graphics side, well above the processor's 8, which
    // makes the GPU the bottleneck.
    frame.GpuFrameTimeMs = i % 3 ? 30 : 4;
    frame.TotalMemoryMB = 400 + float(i);
  }
  frames[50].DeltaTime = frames[150].DeltaTime = 0.08f;
  frames[250].DeltaTime = 0.2f;
  return frames;
}

}  // namespace

TEST(BenchmarkTest, ADeviceIsScoredByWhatItHas) {
  // The second and third rows differ only in their cores, and that one point lifts the phone from
  // LOW to MID. The fourth and fifth lie just below and right on the same round figures, though
  // their graphics differ too.
  const struct {
    DeviceProfile device;
    int score;
    const char* name;
  } cases[] = {
      {Phone(8192, 4096, 8, 2800, "Adreno 740"), 12, "HIGH"},
      {Phone(3072, 1536, 4, 2000, "Mali-G52"), 4, "LOW"},
      {Phone(3072, 1536, 8, 2000, "Mali-G52"), 5, "MID"},
      {Phone(5999, 1999, 8, 2499, "Adreno (TM) 740"), 5, "MID"},
      {Phone(6000, 2000, 8, 2500, "Mali-G78 MP24"), 11, "HIGH"},
      {Phone(2499, 999, 3, 3000, "Adreno 640"), 2, "LOW"},
  };
  for (const auto& one : cases) {
    EXPECT_EQ(DeviceClass::Score(one.device), one.score) << one.device.graphics;
    EXPECT_STREQ(DeviceClass::Of(one.device).name, one.name) << one.device.graphics;
  }
}

TEST(BenchmarkTest, ALevelIsJudgedByItsFrames) {
  const LevelBenchmarkResult level = LevelBenchmarkResult::Analyze(Script(), Strict());
  EXPECT_EQ(level.TotalFrames, 300);
  // Rates are averaged, not lengths: 200 ms is 5 frames a second, 80 ms is 12.5 and 40 ms is 25.
  // Five percent of 300 frames are 15, and one percent are 3.
  EXPECT_NEAR(level.FivePercentLowFPS, (5 + 2 * 12.5 + 12 * 25) / 15, 0.01);  // the 15 slowest
  EXPECT_NEAR(level.OnePercentLowFPS, (5 + 2 * 12.5) / 3, 0.01);
  // With the lengths sorted upwards, 99% of 300 is index 297, the first of the two frames of 80
  // ms. In the same way 95% is index 285, the first of 40 ms.
  EXPECT_NEAR(level.P99FrameTimeMs, 80, 0.01);
  EXPECT_NEAR(level.P95FrameTimeMs, 40, 0.01);
  // The counts overlap: the frame of 200 ms is a hitch, a freeze and a stutter at once, and those
  // of 80 ms are both freezes and stutters.
  EXPECT_EQ(level.StutterCount, 18);
  EXPECT_EQ(level.FreezeCount, 3);
  EXPECT_EQ(level.HitchCount, 1);
  EXPECT_EQ(level.JankCount, 18);
  EXPECT_EQ(level.Bottleneck, "GPU");
  EXPECT_EQ(level.Verdict, "BAD");  // its slowest frames are too slow
}

TEST(BenchmarkTest, EvenFramesAreJudgedByTheirLength) {
  // These are 62.5, 50 and about 38 frames a second. With all frames equal, no slow tail can
  // decide the verdict.
  for (const auto& [milliseconds, verdict] : {std::pair{16, "OK"}, {20, "WARN"}, {26, "BAD"}}) {
    const std::vector<FrameMetric> frames(300, {.DeltaTime = float(milliseconds) / 1000});
    LevelBenchmarkResult level = LevelBenchmarkResult::Analyze(frames, Strict());
    EXPECT_EQ(level.Verdict, verdict) << milliseconds;
    level.SceneStats.Lights = 9;
    // Where all is well, nobody asks why.
    EXPECT_EQ(level.FindExcesses({.Lights = 8}).empty(), level.Verdict == "OK") << milliseconds;
  }
}

TEST(BenchmarkTest, TheEdgesOfAnalysis) {
  EXPECT_EQ(LevelBenchmarkResult::Analyze({}, Strict()).Error, "NO_FRAMES");
  // Frames of no length would lead to a division by zero, so the stability has to come out as a
  // plain 0.
  const std::vector<FrameMetric> still(3);
  EXPECT_EQ(LevelBenchmarkResult::Analyze(still, Strict()).FrameTimeStability, 0);  // and no nonsense
  // The limit itself doesn't count as a stutter, only what is longer.
  const std::vector<FrameMetric> onTheEdge(10, {.DeltaTime = 0.033f});
  EXPECT_EQ(LevelBenchmarkResult::Analyze(onTheEdge, Strict()).StutterCount, 0);

  std::vector<float> values(50);
  // The values fall from 50 to 1, so the function can't rely on sorted input. One percent of 50 is
  // half a value, and at least one is still taken.
  for (size_t i = 0; i < values.size(); ++i) values[i] = float(50 - i);
  EXPECT_EQ(LowestPercent(values, 1), 1);
  EXPECT_EQ(HighPercentile({1, 2, 3, 4, 5, 6, 7, 8, 9, 10}, 99), 10);
  // An even count has two middle values, 2 and 3, and their mean is the median.
  EXPECT_EQ(MedianOf({4, 1, 3, 2}), 2.5f);
}

TEST(BenchmarkTest, TheReportReadsBack) {
  DeviceProfile phone = Phone(8192, 4096, 8, 2800, "Adreno 740");
  // The comma and the quotes test the escaping of the table, and the slash tests the file name,
  // where it can't stay.
  phone.model = "Pixel 7/Pro, \"blue\"";
  Driver game({.device = phone});
  LevelBenchmarkResult level = LevelBenchmarkResult::Analyze(Script(), Strict());
  level.LevelIndex = 1;
  level.LevelName = "Tracks/Coast, by night";
  level.SceneStats.MeshRenderers = 401;
  // Comes after the scene's figures are set and before the level is copied into the list, or the
  // report would miss the findings. 401 renderers are one above the budget.
  level.Diagnostics = level.FindExcesses(DeviceClass::Of(phone).budgets);
  const std::vector<LevelBenchmarkResult> levels{level};
  const BenchmarkReport report{DeviceClass::Of(phone), levels, 1, DateTime(2025, 3, 3, 14, 5, 0)};

  const CSVParser::Table table = CSVParser::LoadFromString(report.ToCsv(), CSVParser::Delimiter::Comma);
  // The mark stands alone in its row, with the heads in the next row and the values in the one
  // after.
  const auto summary = std::ranges::find(table, std::vector<std::string>{"[SUMMARY]"});
  ASSERT_LT(summary + 2, table.end());
  const std::vector<std::string>&heads = summary[1], &values = summary[2];
  ASSERT_EQ(heads.size(), 56);
  ASSERT_EQ(values.size(), 56);
  // Finds a value by its head, so the order of the columns is free. The head must be in the row.
  const auto value = [&](const char* head) {
    return values[size_t(std::ranges::find(heads, head) - heads.begin())];
  };
  EXPECT_EQ(value("Device"), phone.model);
  EXPECT_EQ(value("Level Name"), level.LevelName);
  EXPECT_EQ(value("Test Date"), "2025-03-03 14:05");
  EXPECT_EQ(value("P99 Frame ms"), "80.0");
  EXPECT_EQ(value("Diagnostics"), "MeshRenderers (401 > 400); No LOD groups");
  // Only the slash is replaced. The date is written day first here, unlike in the table.
  EXPECT_EQ(report.FileName(), "Pixel 7_Pro, \"blue\" 03.03.2025,14:05.csv");
}
