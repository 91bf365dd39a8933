// What a process holds, to compare before and after.
#pragma once

#include <fstream>
#include <map>
#include <string>

#include "engine/core/Object.h"

/// Kilobytes of this process.
inline long ResidentMemory() {
  long size = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> size >> resident;
  return resident * 4;
}

/// Of each class.
inline std::map<std::string, int> ObjectsAlive() {
  std::map<std::string, int> alive;
  for (const std::string& line : engine::LiveObjects()) {
    const size_t end = line.rfind(':');
    alive[line.substr(0, end)] = std::stoi(line.substr(end + 1));
  }
  return alive;
}
