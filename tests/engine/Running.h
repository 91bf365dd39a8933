// An application without a window whose clock the test moves.
#pragma once

#include <gtest/gtest.h>

#include "engine/core/DateTime.h"
#include "engine/core/Log.h"
#include "engine/core/Object.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"

namespace engine {

/// Fails when an object outlives the application, or when something was logged that the test didn't take.
class Running : public testing::Test, public LogHandler {
 protected:
  Running() {
    Time::SetClock(&clock);
    before_ = SetLogHandler(this);
    Application::Start({.window = false, .picture = false});
  }
  ~Running() override {
    Application::End();
    SetLogHandler(before_);
    Time::SetClock(nullptr);
    EXPECT_EQ(LiveObjects(), std::vector<std::string>());
    EXPECT_EQ(TakeLog(), "");
  }

  void Frames(int count, double step = 0.02) {
    for (int i = 0; i < count; ++i) {
      clock.Advance(step);
      FrameLoop::RunFrame();
    }
  }
  /// What was logged since the last call, a line an entry.
  std::string TakeLog() {
    std::lock_guard lock(mutex_);
    return std::exchange(logged_, {});
  }

  ManualClock clock{DateTime(638'000'000'000'000'000, TimeKind::Utc)};

 private:
  void Write(const LogEntry& entry) override {
    std::lock_guard lock(mutex_);
    logged_ += entry.text + "\n";
  }

  std::mutex mutex_;
  std::string logged_;
  LogHandler* before_;
};

}  // namespace engine
