// What previews say of their content.
#pragma once

#include <cstdio>

#include "engine/core/Log.h"

/// Prints faults of content, and nothing else.
struct Faults : engine::LogHandler {
  void Write(const engine::LogEntry& entry) override {
    if (entry.level > engine::LogLevel::Information) std::fprintf(stderr, "%s\n", entry.text.c_str());
  }
};
