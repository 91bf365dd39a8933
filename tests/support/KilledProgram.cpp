/*
 * Starts this same executable again as a child that runs a single test, and kills it while it
 * works. The folder reaches the child in an environment variable, and its numbers come back
 * through a pipe on a fixed descriptor.
 */
#include "tests/support/KilledProgram.h"

#include <fcntl.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstring>
#include <string>

constexpr const char* folderVariable = "VELODASH_KILLED_FOLDER";
constexpr int tellingEnd = 3;  // whatever the program logs goes elsewhere

std::optional<std::filesystem::path> KilledProgram::Folder() {
  const char* folder = getenv(folderVariable);
  if (!folder) return {};
  return folder;
}

void KilledProgram::Tell(int64_t number) {
  std::string line = std::to_string(number) + "\n";
  // Written directly in one piece, so a kill loses nothing in a buffer.
  if (write(tellingEnd, line.data(), line.size()) < 0) _exit(1);
}

int64_t KilledProgram::Run(const char* test, const std::filesystem::path& folder, std::minstd_rand& random) {
  int ends[2];
  if (pipe(ends) != 0) return 0;
  std::string filter = std::string("--gtest_filter=") + test;
  pid_t child = fork();
  if (child == 0) {
    setenv(folderVariable, folder.c_str(), true);
    // Else the child could inherit a shard to which its only test doesn't belong.
    for (const char* part : {"GTEST_TOTAL_SHARDS", "GTEST_SHARD_INDEX"}) unsetenv(part);
    int nowhere = open("/dev/null", O_WRONLY);
    dup2(nowhere, STDOUT_FILENO);
    dup2(nowhere, STDERR_FILENO);
    dup2(ends[1], tellingEnd);
    execl("/proc/self/exe", "killed", filter.c_str(), nullptr);
    _exit(1);
  }
  // While the parent held this end too, reading would never come to an end.
  close(ends[1]);
  std::FILE* lines = fdopen(ends[0], "r");
  char line[100];
  int64_t told = 0;
  auto listen = [&] {
    bool heard = std::fgets(line, sizeof(line), lines);
    if (heard && std::strchr(line, '\n')) told = std::atoll(line);
    return heard;
  };
  // Hears 1 to 20 lines, then waits up to a millisecond more, so that the kill falls at varying
  // points of a save.
  for (int count = random() % 20; count >= 0 && listen(); --count) continue;
  auto end = std::chrono::steady_clock::now() + std::chrono::microseconds(random() % 1000);
  while (std::chrono::steady_clock::now() < end) continue;
  kill(child, SIGKILL);
  waitpid(child, nullptr, 0);
  while (listen()) continue;  // what it told before it died
  std::fclose(lines);
  return told;
}
