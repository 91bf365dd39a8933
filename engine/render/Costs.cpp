#include "engine/render/Costs.h"

#include <unistd.h>

#include <fstream>

#include "engine/host/FrameLoop.h"
#include "engine/render/Screenshot.h"
#include "engine/render/gl/Gpu.h"

namespace engine {

FrameCost FrameCost::Latest() {
  const PictureCost picture = CostOfPicture();
  return {float(FrameLoop::LatestWork() * 1000), picture.milliseconds, picture.gpuMilliseconds};
}

MemoryUse MemoryUse::Now() {
  int64_t all = 0, resident = 0, shared = 0;  // in pages
  std::ifstream("/proc/self/statm") >> all >> resident >> shared;
  static const int64_t page = sysconf(_SC_PAGESIZE);
  return {resident * page, (resident - shared) * page, GpuBytes::Total()};
}

}  // namespace engine
