#include "tests/benchmarks/Budget.h"

#include <atomic>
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
  /// Plain times are for a quiet machine.
  bool IsOut() const { return best < 0 || (IsRate() ? best * 2 < bound : best > bound * 2); }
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

static std::atomic<size_t> allocations = 0;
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
  benchmark::Initialize(&count, arguments);
  if (benchmark::ReportUnrecognizedArguments(count, arguments)) return 2;
  engine::PrintLogFrom(engine::LogLevel::Assertion);
  engine::Printer printer;
  benchmark::RunSpecifiedBenchmarks(&printer);
}
