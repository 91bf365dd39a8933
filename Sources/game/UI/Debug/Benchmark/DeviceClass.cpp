/*
 * Sorts a device into one of three classes by points for memory, graphics memory, processor and
 * graphics chip, each worth 0 to 3. Score adds them up, and Of turns the sum into an entry of a
 * fixed table.
 */
#include "Sources/game/UI/Debug/Benchmark/DeviceClass.h"

#include <algorithm>
#include <array>
#include <initializer_list>
#include <string>

#include "engine/core/Strings.h"
#include "engine/host/Device.h"

namespace Ortavia::Velodash::Benchmark {

// Of uses the tier as an index, so the order here must follow the values of DeviceTier.
static const std::array<DeviceClass, 3> classes{{
    {DeviceTier::Low,
     "LOW",
     {18, 28, 12, 20, 10, 8, 350, 500, 36},
     {150, 70000, 35000, 15, 2000, 8, 15000, 15, 2, 1, 40}},
    {DeviceTier::Mid,
     "MID",
     {25, 40, 18, 28, 5, 3, 450, 700, 25},
     {250, 120000, 60000, 25, 4000, 12, 25000, 25, 4, 2, 80}},
    {DeviceTier::High,
     "HIGH",
     {40, 55, 30, 45, 2, 1, 600, 900, 18},
     {400, 200000, 100000, 40, 8000, 20, 40000, 40, 8, 4, 150}},
}};

/// How many of the steps, from the lowest, the value is above.
static int StepsBelow(int value, std::initializer_list<int> steps) {
  // A value must be above a step: 4096 against 2499, 3999 and 5999 gives 2.
  return int(std::ranges::count_if(steps, [value](int step) { return value > step; }));
}

static int ScoreOfProcessor(int cores, int megahertz) {
  if (cores >= 8 && megahertz > 2499) return 3;
  if (cores >= 6 && megahertz > 1999) return 2;
  return cores > 3 ? 1 : 0;
}

static int ScoreOfGraphics(std::string name) {
  name = engine::Lower(name);
  struct Family {
    int score;
    std::vector<const char*> names;
  };
  static const Family families[] = {
      {3, {"adreno 7", "mali-g7", "apple gpu", "xclipse"}},
      {2, {"adreno 660", "adreno 650", "adreno 64", "mali-g68", "mali-g57"}},
      {1, {"adreno 630", "adreno 620", "mali-g5", "mali-g6"}},
  };
  // The first match wins, so higher scores must come first: "mali-g57" also contains "mali-g5",
  // which is worth only 1.
  for (const Family& family : families) {
    if (std::ranges::any_of(family.names,
                            [&](const char* part) { return name.find(part) != std::string::npos; }))
      return family.score;
  }
  return 0;
}

int DeviceClass::Score(const engine::DeviceProfile& device) {
  return StepsBelow(device.memoryMegabytes, {2499, 3999, 5999}) +
         StepsBelow(device.graphicsMegabytes, {999, 1999, 3999}) +
         ScoreOfProcessor(device.processors, device.processorMegahertz) + ScoreOfGraphics(device.graphics);
}

const DeviceClass& DeviceClass::Of(const engine::DeviceProfile& device) {
  const int score = Score(device);
  // 9 to 12 points are High, 5 to 8 Mid and fewer Low. The reference is to the static table and
  // stays valid.
  return classes[size_t(score > 8 ? DeviceTier::High : score >= 5 ? DeviceTier::Mid : DeviceTier::Low)];
}

}  // namespace Ortavia::Velodash::Benchmark
