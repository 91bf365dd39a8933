#include "engine/host/Time.h"

#include <gtest/gtest.h>

#include "engine/core/DateTime.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"

using namespace engine;

namespace {

int physicsSteps = 0;
float lastPhysicsStep = 0;
void (*duringPhysics)() = nullptr;
const bool hooked = FrameLoop::On(Phase::PhysicsStep, [] {
  ++physicsSteps;
  lastPhysicsStep = Time::Step();
  if (duringPhysics) duringPhysics();
});

class TimeTest : public testing::Test {
 protected:
  void SetUp() override {
    Time::SetClock(&clock);
    Application::Start({.window = false, .picture = false});
    physicsSteps = 0;
    duringPhysics = nullptr;
  }
  void TearDown() override {
    Application::End();
    Time::SetClock(nullptr);
  }
  void Frame(double seconds) {
    clock.Advance(seconds);
    FrameLoop::RunFrame();
  }
  ManualClock clock{DateTime(638'000'000'000'000'000, TimeKind::Utc)};
};

TEST_F(TimeTest, AFrameOfOnePhysicsStepRunsExactlyOne) {
  for (int frame = 1; frame <= 10'000; ++frame) {
    Frame(0.02);
    ASSERT_EQ(physicsSteps, frame);
  }
  EXPECT_NEAR(Time::Game(), 200, 1e-4);
  EXPECT_NEAR(Time::Physics(), 200, 1e-4);
  EXPECT_EQ(Time::Frame(), 10'000);
}

TEST_F(TimeTest, ADayPassesQuickly) {
  DateTime start = Time::UtcNow();
  for (int frame = 0; frame < 24 * 3600 * 4; ++frame) Frame(0.25);
  EXPECT_EQ(Time::Unscaled(), 24 * 3600);
  EXPECT_EQ(Time::Game(), 24 * 3600);
  EXPECT_EQ(Time::UtcNow() - start, TimeSpan(TimeSpan::ticksPerDay));
}

TEST_F(TimeTest, ScaleStepAndLongestStepActTogether) {
  struct Case {
    float scale, physicsStep, longestStep;
    double frame;
    float step;
    int steps;
  };
  for (const Case& c : {
           Case{1, 0.02f, 1 / 3.0f, 0.1, 0.1f, 5},
           Case{0.5f, 0.01f, 0.05f, 0.1, 0.05f, 5},  // slowed down, as many steps as before
           Case{1, 0.02f, 0.1f, 5, 0.1f, 5},         // a long frame loses time
           Case{0, 0, 0, 0.1, 0, 0},                 // paused: nothing loops or divides
           Case{1, 0, 1, 0.1, 0.1f, 0},
           Case{1, 0.02f, 0, 0.1, 0, 0},
           Case{-1, -1, NAN, 0.1, 0, 0},
       }) {
    Application::End();
    SetUp();
    Time::SetScale(c.scale);
    Time::SetPhysicsStep(c.physicsStep);
    Time::SetLongestStep(c.longestStep);
    Frame(c.frame);
    SCOPED_TRACE(testing::Message() << c.scale << " " << c.physicsStep << " " << c.longestStep);
    EXPECT_FLOAT_EQ(Time::Step(), c.step);
    EXPECT_FLOAT_EQ(Time::UnscaledStep(), float(c.frame));
    EXPECT_EQ(physicsSteps, c.steps);
    if (c.steps > 0) EXPECT_EQ(lastPhysicsStep, c.physicsStep);
  }
}

TEST_F(TimeTest, APauseDuringAPhysicsStepEndsTheSteps) {
  duringPhysics = [] {
    if (physicsSteps == 2) Time::SetPhysicsStep(0);
  };
  Frame(0.1);
  EXPECT_EQ(physicsSteps, 2);
  Time::SetPhysicsStep(0.02f);
  Frame(0.02);
  EXPECT_EQ(physicsSteps, 3);  // the others are not made up for
}

TEST_F(TimeTest, WhatIsLeftOfALongStepDoesNotBecomeManyShortOnes) {
  Time::SetPhysicsStep(0.1f);
  Frame(0.09);
  Time::SetPhysicsStep(0.001f);
  Frame(0.001);
  EXPECT_EQ(physicsSteps, 1);
}

TEST_F(TimeTest, APausedApplicationLosesNoRealTimeButMakesNoLongStep) {
  Frame(0.02);
  Application::SetPaused(true);
  clock.Advance(600);
  Application::SetPaused(false);
  Frame(0.02);
  EXPECT_NEAR(Time::Unscaled(), 600.04, 1e-6);
  EXPECT_NEAR(Time::Game(), 0.04, 1e-6);
}

}  // namespace
