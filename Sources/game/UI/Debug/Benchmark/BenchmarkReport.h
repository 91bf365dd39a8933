// A benchmark as a table that other programs read.
#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "Sources/game/UI/Debug/Benchmark/LevelBenchmarkResult.h"
#include "engine/core/DateTime.h"

namespace Ortavia::Velodash::Benchmark {

struct BenchmarkReport {
  const DeviceClass& deviceClass;
  const std::vector<LevelBenchmarkResult>& results;
  float warmupDuration;  // seconds
  engine::DateTime date;

  /// Two tables, each below its name: the device, and a line a level.
  std::string ToCsv() const;
  /// For this device and minute.
  std::string FileName() const;
};

}  // namespace Ortavia::Velodash::Benchmark
