/*
 * Puts together two snapshots on request: the latest frame's times, with the loop's seconds turned
 * into milliseconds, and the memory in use.
 */
#include "engine/render/Costs.h"

#include <fcntl.h>
#include <unistd.h>

#include <array>
#include <cstdio>

#include "engine/host/FrameLoop.h"
#include "engine/render/Screenshot.h"
#include "engine/render/gl/Gpu.h"

namespace engine {

FrameCost FrameCost::Latest() {
  const PictureCost picture = CostOfPicture();
  return {float(FrameLoop::LatestWork() * 1000), picture.milliseconds, picture.gpuMilliseconds};
}

MemoryUse MemoryUse::Now() {
  // Stays open: a race asks every few frames.
  static const int file = open("/proc/self/statm", O_RDONLY | O_CLOEXEC);
  static const int64_t page = sysconf(_SC_PAGESIZE);
  std::array<char, 128> text{};
  long resident = 0, shared = 0;  // in pages
  // One byte stays zero to end the text for sscanf; if opening or reading fails, both counts stay
  // 0.
  if (pread(file, text.data(), text.size() - 1, 0) > 0) {
    std::sscanf(text.data(), "%*d %ld %ld", &resident, &shared);
  }
  return {resident * page, (resident - shared) * page, GpuBytes::Total()};
}

}  // namespace engine
