#include <gtest/gtest.h>

int main(int count, char** arguments) {
  setenv("SDL_AUDIODRIVER", "dummy", 0);  // nobody listens
  testing::InitGoogleTest(&count, arguments);
  return RUN_ALL_TESTS();
}
