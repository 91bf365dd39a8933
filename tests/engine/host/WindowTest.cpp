#include "engine/host/Window.h"

#include <SDL2/SDL.h>

#include "engine/host/Input.h"
#include "engine/host/Screen.h"
#include "tests/engine/Running.h"

using namespace engine;

namespace {

/// A window as on a desk, though nobody sees it.
class WindowTest : public Running {
 protected:
  WindowTest() {
    End();
    setenv("SDL_VIDEODRIVER", "offscreen", true);
    Application::Start({.dataFolder = folder.path});
    window = SDL_GL_GetCurrentWindow();
  }
  ~WindowTest() override {
    Application::End();
    unsetenv("SDL_VIDEODRIVER");
  }

  void Click(int x, int y) {
    SDL_Event event{.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .x = x, .y = y}};
    SDL_PushEvent(&event);
    event.type = SDL_MOUSEBUTTONUP;
    SDL_PushEvent(&event);
    Frames(1);
  }

  TemporaryFolder folder;
  SDL_Window* window;
};

TEST_F(WindowTest, AMouseTouchesWhatItPointsAtWhateverTheWindowsShape) {
  struct Case {
    int width, height, x, y;
    Vec2 touched;  // nothing below zero: beside the picture
  };
  for (const Case& c : {
           Case{540, 960, 270, 240, {540, 1440}},
           Case{900, 480, 450, 240, {540, 960}},  // wider than the game
           Case{900, 480, 316, 479, {4, 4}},
           Case{900, 480, 100, 240, {-1, -1}},
           Case{540, 1200, 270, 120 + 960, {540, 0}},  // higher than the game
           Case{540, 1200, 270, 60, {-1, -1}},
       }) {
    SCOPED_TRACE(testing::Message() << c.width << " x " << c.height << " at " << c.x << ", " << c.y);
    SDL_SetWindowSize(window, c.width, c.height);
    Click(c.x, c.y);
    ASSERT_EQ(Input::Touches().size(), c.touched.x < 0 ? 0u : 1u);
    if (c.touched.x >= 0) {
      EXPECT_NEAR(Input::Position().x, c.touched.x, 2);
      EXPECT_NEAR(Input::Position().y, c.touched.y, 2);
    }
    Frames(2);
  }
}

TEST_F(WindowTest, TheRightButtonIsAKeyForWhoHoldsTheLeftOne) {
  SDL_Event event{.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .x = 100, .y = 100}};
  SDL_PushEvent(&event);
  Frames(1);
  EXPECT_FALSE(Input::WentDown(Key::Space));
  event.button.button = SDL_BUTTON_RIGHT;
  SDL_PushEvent(&event);
  Frames(1);
  EXPECT_TRUE(Input::WentDown(Key::Space));
  EXPECT_TRUE(Input::IsHeld());
}

TEST_F(WindowTest, ClosingItPausesAndThenQuits) {
  std::string heard;
  auto owner = New<Object>();
  Application::Paused() +=
      Action<bool>{owner, [&](bool paused) { heard += paused ? "paused " : "resumed "; }};
  Application::Quitting() += Action<>{owner, [&] { heard += "quitting"; }};
  SDL_Event event{.type = SDL_QUIT};
  SDL_PushEvent(&event);
  EXPECT_EQ(Application::Run(), 0);
  Application::End();
  EXPECT_EQ(heard, "paused quitting");
}

TEST_F(WindowTest, LosingTheFocusLetsGoOfAllFingers) {
  SDL_Event down{.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .x = 100, .y = 100}};
  SDL_PushEvent(&down);
  Frames(1);
  EXPECT_TRUE(Input::IsHeld());
  SDL_Event lost{.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST}};
  SDL_PushEvent(&lost);
  Frames(1);
  EXPECT_FALSE(Input::IsHeld());
  EXPECT_FALSE(Application::IsFocused());
}

}  // namespace
