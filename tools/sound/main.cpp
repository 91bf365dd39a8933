/*
 * Fills the folder named on the command line with sounds. Jobs are queued first, then threads take
 * them in order from a shared counter; a failed job is reported and the rest still run.
 */
#include <atomic>
#include <cstdio>
#include <exception>
#include <filesystem>
#include <string>
#include <thread>
#include "sounds.h"

extern std::string outputFolder;

int main(int count, char** arguments) {
  if (count != 2) {
    std::fputs("usage: sounds FOLDER\n", stderr);
    return 2;
  }
  outputFolder = arguments[1];
  std::filesystem::create_directories(outputFolder);

  Work work;
  AddMusic(work);  // the longest first
  AddEngines(work);
  AddRoad(work);
  AddMissions(work);
  AddInterface(work);

  std::atomic<size_t> next = 0;
  std::atomic<bool> failed = false;
  {
    // Leaving the block joins the threads, so failed is final when it is read below.
    std::vector<std::jthread> hands;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
      hands.emplace_back([&] {
        for (size_t job; (job = next++) < work.size();) try {
            work[job]();
          } catch (const std::exception& e) {
            std::fprintf(stderr, "%s\n", e.what());
            failed = true;
          }
      });
  }
  return failed;
}
