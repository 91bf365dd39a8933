#include "engine/host/Input.h"

#include <gtest/gtest.h>

#include "engine/core/DateTime.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"

using namespace engine;

namespace {

class InputTest : public testing::Test {
 protected:
  void SetUp() override { Application::Start({.window = false, .picture = false}); }
  void TearDown() override { Application::End(); }

  /// What the next frames see, as "0 Began 10,20; 1 Ended 5,5".
  std::string NextFrame() {
    FrameLoop::RunFrame();
    static const char* phases[] = {"Began", "Moved", "Resting", "Ended", "Cancelled"};
    std::string text;
    for (const Touch& touch : Input::Touches()) {
      if (!text.empty()) text += "; ";
      text += std::to_string(touch.id) + " " + phases[int(touch.phase)] + " " +
              std::to_string(int(touch.position.x)) + "," + std::to_string(int(touch.position.y));
    }
    return text;
  }
};

TEST_F(InputTest, ATapWithinOneFrameIsSeenFromItsBeginToItsEnd) {
  Input::Press({10, 20});
  Input::Move({30, 20});
  Input::Move({50, 20});
  Input::Release();
  Input::Press({70, 20});
  EXPECT_EQ(NextFrame(), "0 Began 10,20");
  EXPECT_TRUE(Input::IsHeld());
  EXPECT_EQ(NextFrame(), "0 Ended 50,20");
  EXPECT_EQ(Input::Touches()[0].delta, Vec2(40, 0));
  EXPECT_FALSE(Input::IsHeld());
  EXPECT_EQ(NextFrame(), "0 Began 70,20");
  EXPECT_EQ(NextFrame(), "0 Resting 70,20");
}

TEST_F(InputTest, TheOldestFingerIsThePointer) {
  Input::Press({10, 10}, 0);
  Input::Press({90, 10}, 1);
  EXPECT_EQ(NextFrame(), "0 Began 10,10; 1 Began 90,10");
  EXPECT_EQ(Input::Position(), Vec2(10, 10));
  Input::Release(0);
  NextFrame();
  EXPECT_TRUE(Input::IsHeld());
  EXPECT_EQ(NextFrame(), "1 Resting 90,10");
  EXPECT_EQ(Input::Position(), Vec2(90, 10));
  Input::CancelTouches();
  EXPECT_EQ(NextFrame(), "1 Cancelled 90,10");
  EXPECT_EQ(NextFrame(), "");
  EXPECT_EQ(Input::Position(), Vec2(90, 10));
}

TEST_F(InputTest, TheMousePointsAlsoWhileItHoldsNothing) {
  Input::Move({30, 40});
  EXPECT_EQ(NextFrame(), "");
  EXPECT_EQ(Input::Position(), Vec2(30, 40));
}

TEST_F(InputTest, KeysAndTextKeepTheirOrderAndLastOneFrame) {
  Input::Type("Vé");
  Input::PressKey(Key::Backspace);
  Input::PressKey(Key::Back);
  Input::Turn(2);
  NextFrame();
  ASSERT_EQ(Input::Keys().size(), 3u);
  EXPECT_EQ(Input::Keys()[0].text, "Vé");
  EXPECT_EQ(Input::Keys()[1].key, Key::Backspace);
  EXPECT_TRUE(Input::WentDown(Key::Back));
  EXPECT_FALSE(Input::WentDown(Key::Enter));
  EXPECT_EQ(Input::Wheel(), 2);
  Input::TakeKeys();
  EXPECT_FALSE(Input::WentDown(Key::Back));
  Input::PressKey(Key::Back);
  NextFrame();
  EXPECT_TRUE(Input::WentDown(Key::Back)) << "only one frame was taken";
  NextFrame();
  EXPECT_FALSE(Input::WentDown(Key::Back));
  EXPECT_EQ(Input::Wheel(), 0);
}

}  // namespace
