#include <gtest/gtest.h>

int main(int count, char** arguments) {
  // All of it here: later, other threads may be reading the environment.
  setenv("SDL_AUDIODRIVER", "dummy", 0);            // nobody listens
  setenv("no_proxy", "127.0.0.1,localhost", true);  // a proxy can't find the test server
  testing::InitGoogleTest(&count, arguments);
  return RUN_ALL_TESTS();
}
