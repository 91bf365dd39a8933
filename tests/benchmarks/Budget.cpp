/*
 * Runs registered benchmarks and judges their budgets. Static Benchmark objects fill a list before
 * main begins; main then starts its own executable again for an entry, handing it the entry's
 * index and the write end of a pipe. In that child, CheckBudget prints results to stdout and sends
 * those over their bound through the pipe, so empty text means success. An entry that gives any
 * text is run once more, and only the second answer decides the exit code.
 */
#include "tests/benchmarks/Budget.h"

#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <map>
#include <new>
#include <system_error>
#include <vector>

#include "engine/core/Log.h"
#include "engine/storage/Folders.h"
#include "tests/support/TemporaryFolder.h"

namespace engine {

namespace {

struct Registered {
  std::string file;
  void (*measure)();
};
std::vector<Registered>& Benchmarks() {
  // Made at first use, so that Benchmark objects in other source files can register during static
  // initialisation, in whatever order that happens.
  static std::vector<Registered> benchmarks;
  return benchmarks;
}

constexpr const char* run = "--run";

/// From a benchmark's process: the budgets that are out, a line each.
FILE* isOut = nullptr;

/// In a process that begins anew, as a player's does: its memory counts.
std::string Run(size_t which) {
  int ends[2];
  if (pipe(ends) != 0) throw std::system_error(errno, std::generic_category(), "pipe");
  const pid_t process = fork();
  if (process < 0) throw std::system_error(errno, std::generic_category(), "fork");
  if (process == 0) {
    close(ends[0]);
    execl("/proc/self/exe", "benchmarks", run, std::to_string(which).c_str(), std::to_string(ends[1]).c_str(),
          nullptr);
    // Reached only if execl fails; the status of 1 then ends up in the text as "didn't end well".
    std::_Exit(1);
  }
  // While this process still held a write end, the read below would never come to the end of the
  // pipe.
  close(ends[1]);
  std::string out;
  char part[256];
  for (ssize_t size; (size = read(ends[0], part, sizeof part)) > 0;) out.append(part, size_t(size));
  close(ends[0]);
  int status = 0;
  // Waiting comes after reading: a child that filled the pipe would otherwise block while its
  // parent waits for it.
  waitpid(process, &status, 0);
  if (status != 0) out += "  " + Benchmarks()[which].file + " didn't end well\n";
  return out;
}

}  // namespace

Benchmark::Benchmark(void (*measure)(), std::source_location at) {
  Benchmarks().push_back({at.file_name(), measure});
}

void CheckBudget(const std::string& name, double bound, const std::string& unit, double measured) {
  static const std::map<std::string, double> seconds = {{"ns", 1e-9}, {"us", 1e-6}, {"ms", 1e-3}, {"s", 1}};
  // With "ms", 0.003 s becomes 0.003 / 1e-3 = 3. A unit that isn't in the map, such as "MB",
  // leaves the number as it is.
  if (auto scale = seconds.find(unit); scale != seconds.end()) measured /= scale->second;
  const bool isWithin = measured <= bound;
  char result[100];
  std::snprintf(result, sizeof result, "%8.*g %-9s at most %.5g", measured < 1e4 ? 4 : 6, measured,
                unit.c_str(), bound);
  std::printf("%-66s %s%s\n", name.c_str(), result, isWithin ? "" : "  OUT");
  std::fflush(stdout);
  if (!isWithin) std::fprintf(isOut, "  %-66s %s\n", name.c_str(), result);
}

static thread_local size_t allocations = 0;
size_t Allocations() { return allocations; }

}  // namespace engine

void* operator new(size_t size) {
  ++engine::allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

/// With a word, only the files that have it in their names: `benchmarks Popup`.
int main(int count, char** arguments) {
  using namespace engine;
  if (count == 4 && std::string_view(arguments[1]) == run) {
    PrintLogFrom(LogLevel::Assertion);
    isOut = fdopen(std::stoi(arguments[3]), "w");
    {
      const TemporaryFolder folder;  // never the player's own data
      Folders::SetData(folder.path);
      Benchmarks().at(std::stoul(arguments[2])).measure();
    }
    // _Exit flushes no streams, so without this the lines for the pipe could be lost. The block
    // above has already ended, as _Exit runs no destructors either.
    std::fflush(nullptr);
    std::_Exit(0);
  }
  double load = 0;
  getloadavg(&load, 1);
  std::string out;
  for (size_t i = 0; i < Benchmarks().size(); ++i) {
    if (count > 1 && Benchmarks()[i].file.find(arguments[1]) == std::string::npos) continue;
    if (Run(i).empty()) continue;
    std::printf("Once more, as something else may have held up the machine:\n");
    std::fflush(stdout);
    out += Run(i);
  }
  if (out.empty()) return 0;
  std::fprintf(stderr, "\nOver their budgets:\n%s", out.c_str());
  if (load > 1)
    std::fprintf(stderr, "The machine was busy before (load %.1f): times may be out for that.\n", load);
  return 1;
}
