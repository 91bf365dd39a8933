// A running application without a window, and a component that tells what happens to it.
#pragma once

#include <gtest/gtest.h>

#include "engine/core/DateTime.h"
#include "engine/core/Log.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "engine/scene/Scene.h"

namespace engine {

/// "Car.create Car.enable", and so on.
inline std::string story;
inline std::string Told() { return std::exchange(story, {}); }

class Stage : public testing::Test, public LogHandler {
 protected:
  Stage() {
    story.clear();
    Time::SetClock(&clock);
    before_ = SetLogHandler(this);
    Application::Start({.window = false, .picture = false});
  }
  ~Stage() override {
    Application::End();
    SetLogHandler(before_);
    Time::SetClock(nullptr);
    EXPECT_EQ(LiveObjects(), std::vector<std::string>());
  }
  void Frames(int count, double step = 0.02) {
    for (int i = 0; i < count; ++i) {
      clock.Advance(step);
      FrameLoop::RunFrame();
    }
  }
  void Write(const LogEntry& entry) override { logged.push_back(entry.text); }

  ManualClock clock{DateTime(638'000'000'000'000'000, TimeKind::Utc)};
  std::vector<std::string> logged;

 private:
  LogHandler* before_;
};

class Teller : public Component {
 public:
  Action<> duringUpdate, duringEnable, duringDestroy;

 protected:
  void OnCreate() override { Tell("create"); }
  void OnEnable() override { Tell("enable"), duringEnable(); }
  void OnStart() override { Tell("start"); }
  void OnUpdate() override { Tell("update"), duringUpdate(); }
  void OnPhysicsStep() override { Tell("step"); }
  void OnLateUpdate() override { Tell("late"); }
  void OnDisable() override { Tell("disable"); }
  void OnDestroy() override { Tell("destroy"), duringDestroy(); }
  void OnApplicationPause(bool paused) override { Tell(paused ? "pause" : "resume"); }
  void OnApplicationQuit() override { Tell("quit"); }

 private:
  void Tell(const char* what) { story += (story.empty() ? "" : " ") + Name() + "." + what; }
  REFLECTED(Teller);
};

}  // namespace engine
