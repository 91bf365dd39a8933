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

namespace engine {

namespace {

struct Registered {
  std::string file;
  void (*measure)();
};
std::vector<Registered>& Benchmarks() {
  static std::vector<Registered> benchmarks;
  return benchmarks;
}

/// From a benchmark's process: the budgets that are out, a line each.
FILE* isOut = nullptr;

std::string Run(const Registered& benchmark) {
  int ends[2];
  if (pipe(ends) != 0) throw std::system_error(errno, std::generic_category(), "pipe");
  const pid_t process = fork();
  if (process < 0) throw std::system_error(errno, std::generic_category(), "fork");
  if (process == 0) {
    close(ends[0]);
    isOut = fdopen(ends[1], "w");
    benchmark.measure();
    std::fflush(nullptr);
    std::_Exit(0);
  }
  close(ends[1]);
  std::string out;
  char part[256];
  for (ssize_t size; (size = read(ends[0], part, sizeof part)) > 0;) out.append(part, size_t(size));
  close(ends[0]);
  int status = 0;
  waitpid(process, &status, 0);
  if (status != 0) out += "  " + benchmark.file + " didn't end well\n";
  return out;
}

}  // namespace

Benchmark::Benchmark(void (*measure)(), std::source_location at) {
  Benchmarks().push_back({at.file_name(), measure});
}

void CheckBudget(const std::string& name, double bound, const std::string& unit, double measured) {
  static const std::map<std::string, double> seconds = {{"ns", 1e-9}, {"us", 1e-6}, {"ms", 1e-3}, {"s", 1}};
  if (auto scale = seconds.find(unit); scale != seconds.end()) measured /= scale->second;
  const bool isWithin = measured <= bound;
  std::printf("%-66s %8.4g %-9s at most %.4g%s\n", name.c_str(), measured, unit.c_str(), bound,
              isWithin ? "" : "  OUT");
  std::fflush(stdout);
  if (!isWithin)
    std::fprintf(isOut, "  %s: %.4g %s, at most %.4g\n", name.c_str(), measured, unit.c_str(), bound);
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
  engine::PrintLogFrom(engine::LogLevel::Assertion);
  double load = 0;
  getloadavg(&load, 1);
  std::string out;
  for (const engine::Registered& benchmark : engine::Benchmarks())
    if (count < 2 || benchmark.file.find(arguments[1]) != std::string::npos) out += engine::Run(benchmark);
  if (out.empty()) return 0;
  std::fprintf(stderr, "Over their budgets:\n%s", out.c_str());
  if (load > 1)
    std::fprintf(stderr, "The machine was busy with other things (load %.1f): times may be out for that.\n",
                 load);
  return 1;
}
