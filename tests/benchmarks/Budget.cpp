#include "tests/benchmarks/Budget.h"

#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <map>
#include <new>

#include "engine/core/Log.h"

namespace engine {

namespace {

struct Line {
  double bound;
  std::string unit;
  double best = -1;

  bool IsRate() const { return unit == "MB/s"; }
  void Take(const benchmark::BenchmarkReporter::Run& run) {
    static const std::map<std::string, double> seconds = {{"ns", 1e-9}, {"us", 1e-6}, {"ms", 1e-3}, {"s", 1}};
    double value = 0;
    if (auto scale = seconds.find(unit); scale != seconds.end()) {
      value = run.real_accumulated_time / double(run.iterations) / scale->second;
    } else {
      auto counter = run.counters.find(IsRate() ? "bytes_per_second" : "measured");
      if (counter == run.counters.end()) return;
      value = IsRate() ? counter->second / 1e6 : double(counter->second);
    }
    if (best < 0 || (IsRate() ? value > best : value < best)) best = value;
  }
  /// Times are for a quiet machine. Memory is the same on a busy one.
  bool IsOut() const {
    const double slack = unit == "MB" ? 1 : 2;
    return best < 0 || (IsRate() ? best * slack < bound : best > bound * slack);
  }
};

std::map<std::string, Line>& Lines() {
  static std::map<std::string, Line> lines;
  return lines;
}

class Printer : public benchmark::BenchmarkReporter {
 public:
  bool ReportContext(const Context&) override { return true; }
  void ReportRuns(const std::vector<Run>& runs) override {
    if (runs.at(0).run_type == Run::RT_Aggregate) return;
    const std::string name = runs.at(0).run_name.function_name;
    Line& line = Lines().at(name);
    for (const Run& run : runs) {
      if (run.error_occurred) {
        std::printf("%-60s %s\n", name.c_str(), run.error_message.c_str());
      } else {
        line.Take(run);
      }
    }
    std::printf("%-60s %9.4g %-5s %s %.4g%s\n", name.c_str(), line.best, line.unit.c_str(),
                line.IsRate() ? "at least" : "at most ", line.bound, line.IsOut() ? "  OUT" : "");
    std::fflush(stdout);
  }
};

}  // namespace

Budget::Budget(std::string name, double bound, std::string unit,
               std::function<void(benchmark::State&)> measure) {
  Lines()[name] = {.bound = bound, .unit = std::move(unit)};
  benchmark::RegisterBenchmark(name.c_str(), measure)->Repetitions(5)->MinTime(0.05)->UseRealTime();
}

void Budget::Measured(benchmark::State& state, double value) { state.counters["measured"] = value; }

/// What is to be played in this process, by the place of its budget.
static std::vector<double (*)()>& Plays() {
  static std::vector<double (*)()> plays;
  return plays;
}
static const std::string playOption = "--play=";

PlayedBudget::PlayedBudget(std::string name, double bound, std::string unit, double (*play)()) {
  const std::string command =
      "/proc/" + std::to_string(getpid()) + "/exe " + playOption + std::to_string(Plays().size());
  Plays().push_back(play);
  Lines()[name] = {.bound = bound, .unit = std::move(unit)};
  auto measure = [command](benchmark::State& state) {
    for (auto _ : state) {
      FILE* answer = popen(command.c_str(), "r");
      double measured = 0;
      if (!answer || std::fscanf(answer, "%lf", &measured) != 1) state.SkipWithError("it didn't end well");
      if (answer) pclose(answer);
      Budget::Measured(state, measured);
    }
  };
  benchmark::RegisterBenchmark(name.c_str(), measure)->Iterations(1);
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

int main(int count, char** arguments) {
  if (count == 2 && std::string_view(arguments[1]).starts_with(engine::playOption)) {
    const size_t which = std::stoul(arguments[1] + engine::playOption.size());
    std::printf("%f\n", engine::Plays().at(which)());
    return 0;
  }
  benchmark::Initialize(&count, arguments);
  if (benchmark::ReportUnrecognizedArguments(count, arguments)) return 2;
  engine::PrintLogFrom(engine::LogLevel::Assertion);
  engine::Printer printer;
  benchmark::RunSpecifiedBenchmarks(&printer);
}
