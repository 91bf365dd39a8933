/*
 * Times named steps and reports them as a tree. Begin notes the clocks in a Scope, whose first
 * Dispose works out the elapsed time and passes the result to Add. Finished results wait in one
 * shared store until FlushRecords takes them out and hands them to the subscribers. For a report,
 * Tree links the results by key and parent, and AppendText and Grouped walk it as text or JSON,
 * each carrying the set of keys open on its path so that a circle of parents ends.
 */
#include "Sources/Common/Debug/PerformanceLogger/PerformanceLogger.h"

#include <mutex>
#include <set>

#include "engine/core/Format.h"
#include "engine/core/Static.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"

using engine::Format;
using engine::Time;
using RiruzuraVozav::Base::ILogger;
namespace json = engine::json;

namespace RiruzuraVozav::PerformanceLogging {

namespace {

using Result = PerformanceLogger::Result;

// What the static methods share. The mutex guards the results, which steps on several threads
// append to.
struct Store {
  const int64_t start = Time::Ticks();
  std::mutex mutex;
  std::vector<Result> results;
  engine::Event<const std::vector<Result>&, const std::string&> flushed;
  engine::Ref<ILogger> logger =
      Base::MakeAreaLogger("<b><color=#000000>[PerformanceLogger]</color></b>", "hh\\:mm\\:ss\\.fff");

  // Subtracts whole ticks and divides as double, so that rounding to float touches just the short
  // time since the start.
  float Now() const { return float(double(Time::Ticks() - start) / engine::TimeSpan::ticksPerSecond); }
};
engine::Static<Store> store;

// So its clock begins early, and other threads find it made.
const bool hooked = engine::FrameLoop::On(engine::LoadStage::BeforeSplash, [] { (void)*store; });

// Seconds as hours, minutes, seconds and thousandths: 75.25 gives 00:01:15.250. A negative time
// counts as zero.
std::string Clock(float seconds) {
  return engine::TimeSpan::FromSeconds(std::max(seconds, 0.f)).ToText("hh\\:mm\\:ss\\.fff");
}
// Puts the separator before the text, or gives nothing for an empty text, so that no stray
// separator is left in a line.
std::string After(std::string_view separator, const std::string& text) {
  return text.empty() ? "" : std::string(separator) + text;
}

/// The results as a tree: children belong to a key, whoever has it.
struct Tree {
  using Results = std::vector<const Result*>;
  // These pointers, and the key views in the map, point into the vector given to the constructor.
  // It must outlive the tree and stay unchanged.
  Results roots;
  std::map<std::string_view, Results> children;

  explicit Tree(const std::vector<Result>& results) {
    // All keys are gathered before any result is placed, because an inner step usually ends, and
    // so is stored, before the step around it.
    std::set<std::string_view> keys;
    for (const Result& result : results) {
      if (!result.Key.empty()) keys.insert(result.Key);
    }
    for (const Result& result : results) {
      // A step whose parent has no result, perhaps because it still runs, becomes a root instead
      // of vanishing.
      bool isRoot = result.Parent.empty() || !keys.contains(result.Parent);
      (isRoot ? roots : children[result.Parent]).push_back(&result);
    }
    Sort(roots);
    for (auto& [key, list] : children) Sort(list);
  }
  // Orders by the start, since the store keeps the order in which steps ended. Equal starts keep
  // that stored order.
  static void Sort(Results& results) { std::ranges::stable_sort(results, {}, &Result::StartedAtRealtimeSec); }

  const Results* ChildrenOf(const Result& result) const {
    auto found = result.Key.empty() ? children.end() : children.find(result.Key);
    return found == children.end() ? nullptr : &found->second;
  }
};

// Writes the result's line, then its children one level deeper. At depth 2 a line begins with four
// spaces and "- ".
void AppendText(const Tree& tree, const Result& result, size_t depth, std::set<std::string_view>& open,
                std::string& text) {
  if (depth > 0) text += std::string(2 * depth, ' ') + "- ";
  text += Format("[{0:F4} -> {1:F4}] {2}{3} [{4:F3} ms]\n", result.StartedAtRealtimeSec,
                 result.EndedAtRealtimeSec, result.Key, After(" ", result.Description),
                 result.Elapsed.TotalMilliseconds());
  const Tree::Results* children = tree.ChildrenOf(result);
  if (!children) return;
  // The key is already open further up, so going on would never end. With A inside B and B inside
  // A, starting from A, the lines are A, B, A and then this notice.
  if (!open.insert(result.Key).second) {
    text += std::string(2 * depth + 2, ' ') + "! cycle detected for key '" + result.Key + "'\n";
    return;
  }
  for (const Result* child : *children) AppendText(tree, *child, depth + 1, open, text);
  // Closed again on the way back, so that another result of the same key elsewhere may show its
  // children too.
  open.erase(result.Key);
}

// Builds one object for the results of a level and calls itself for the children. Where AppendText
// writes a notice for a circle, the node here just has no "children".
json::Value Grouped(const Tree& tree, const Tree::Results& results, std::set<std::string_view>& open) {
  json::Value group = json::Value::Object();
  for (const Result* result : results) {
    json::Value node = json::Value::Object({{"elapsedMs", result->Elapsed.TotalMilliseconds()},
                                            {"startedAt", result->StartedAtRealtimeSec},
                                            {"endedAt", result->EndedAtRealtimeSec}});
    const Tree::Results* children = tree.ChildrenOf(*result);
    if (children && open.insert(result->Key).second) {  // a key inside itself would never end
      node.Set("children", Grouped(tree, *children, open));
      open.erase(result->Key);
    }
    // An object holds a key once. The first result of a key stands alone, the second turns the
    // entry into an array of both, and a third is appended to it.
    json::Value* same = group.Find(result->Key);
    if (!same) {
      group.Add(result->Key, std::move(node));
    } else if (same->IsArray()) {
      same->Add(std::move(node));
    } else {
      *same = json::Value::Array({*same, std::move(node)});
    }
  }
  return group;
}

}  // namespace

// Lives on the heap behind a shared_ptr, so a Scope can move by passing the pointer on, although
// the atomic flag itself can't move. It also lets the header leave this type undefined.
struct PerformanceLogger::Scope::Running {
  Result result;
  int64_t start;
  bool logResults;
  std::atomic<bool> disposed = false;
};

PerformanceLogger::Scope PerformanceLogger::Begin(std::string_view key, std::string_view parent,
                                                  std::string description, bool logResults) {
  Scope scope;
  scope.running_ = std::make_shared<Scope::Running>();
  scope.running_->result = {.Key = std::string(key),
                            .Parent = std::string(parent),
                            .Description = std::move(description),
                            .StartedAtUtc = Time::UtcNow(),
                            .StartedAtRealtimeSec = store->Now()};
  // Read after the texts are copied, so that this work doesn't count towards Elapsed.
  scope.running_->start = Time::Ticks();
  scope.running_->logResults = logResults;
  return scope;
}

void PerformanceLogger::Scope::Dispose() {
  // A default or moved-from Scope has nothing to end. The exchange lets one caller through, so an
  // explicit End followed by the destructor stores one result.
  if (!running_ || running_->disposed.exchange(true)) return;
  Result& result = running_->result;
  result.Elapsed = engine::TimeSpan(Time::Ticks() - running_->start);
  result.EndedAtUtc = Time::UtcNow();
  result.EndedAtRealtimeSec = store->Now();
  // Passes a copy, as the log message below still reads the result.
  Add(result);
  if (running_->logResults && Logger()) {
    Logger()->MessageFiltered(
        [&] {
          return Format("[{0} -> {1}] {2}{3} [{4:F3} ms]", Clock(result.StartedAtRealtimeSec),
                        Clock(result.EndedAtRealtimeSec), result.Key, After(" ", result.Description),
                        result.Elapsed.TotalMilliseconds());
        },
        ILogger::EEnableMode::AnyDebug);
  }
}

void PerformanceLogger::Add(Result result) {
  std::lock_guard lock(store->mutex);
  store->results.push_back(std::move(result));
}

std::vector<Result> PerformanceLogger::GetResults() {
  // The copy to return is made before the lock is released.
  std::lock_guard lock(store->mutex);
  return store->results;
}

void PerformanceLogger::FlushRecords(const std::string& reason) {
  if (Logger()) {
    Logger()->MessageFiltered([&] { return "[PerformanceLogger] FlushRecords reason " + reason; },
                              ILogger::EEnableMode::AnyDebug);
  }
  // Swapped out under the lock, but announced after it is released: a handler may then call Add or
  // GetResults, which lock the same non-recursive mutex. What is added meanwhile waits for the
  // next flush. The list ends with this call, so a handler that needs it longer must copy it.
  std::vector<Result> results;
  {
    std::lock_guard lock(store->mutex);
    results.swap(store->results);
  }
  store->flushed(results, reason);
}

engine::Event<const std::vector<Result>&, const std::string&>& PerformanceLogger::OnFlushRecordsEvent() {
  return store->flushed;
}

std::string PerformanceLogger::Result::ToText() const {
  return Format("[{0} -> {1}] {2} (parent: {3}){4} = {5:F3} ms", Clock(StartedAtRealtimeSec),
                Clock(EndedAtRealtimeSec), Key, Parent.empty() ? "-" : Parent, After(" | ", Description),
                Elapsed.TotalMilliseconds());
}

std::string PerformanceLogger::FormatResultAsString(const std::vector<Result>& results) {
  if (results.empty()) return "[PerformanceLogger] No results.";
  std::string text = "[PerformanceLogger] Results (" + std::to_string(results.size()) + ")\n";
  Tree tree(results);
  // If every result has a parent among the results, none is a root. All become roots then, and the
  // open keys stop the walk.
  if (tree.roots.empty()) {  // a circle has no beginning
    for (const Result& result : results) tree.roots.push_back(&result);
    Tree::Sort(tree.roots);
  }
  std::set<std::string_view> open;
  for (const Result* root : tree.roots) AppendText(tree, *root, 0, open, text);
  return text;
}

json::Value PerformanceLogger::GetResultsAsJson(const std::vector<Result>& results) {
  Tree tree(results);
  std::set<std::string_view> open;
  return Grouped(tree, tree.roots, open);
}

void PerformanceLogger::LogResults(ILogger* logger) {
  // Without a logger from the caller, the shared one is used; if that is unset too, nothing is
  // logged.
  if (!logger && Logger()) logger = &*Logger();
  if (logger) logger->MessageFiltered(&GetResultsAsString, ILogger::EEnableMode::AnyDebug);
}

const engine::Ref<ILogger>& PerformanceLogger::Logger() { return store->logger; }
void PerformanceLogger::SetLogger(engine::Ref<ILogger> logger) { store->logger = std::move(logger); }

}  // namespace RiruzuraVozav::PerformanceLogging
