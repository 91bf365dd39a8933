#include <gtest/gtest.h>

int main(int count, char** arguments) {
  // All of it here: later, other threads may be reading the environment.
  setenv("SDL_AUDIODRIVER", "dummy", 0);             // nobody listens
  setenv("http_proxy", "http://127.0.0.1:9", true);  // what is on this machine is reached without one
  setenv("no_proxy", ".test", true);                 // which nobody resolves
  testing::InitGoogleTest(&count, arguments);
  return RUN_ALL_TESTS();
}
