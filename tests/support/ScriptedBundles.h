// Downloads of bundles that end as a test says.
#pragma once

#include "engine/core/Map.h"
#include "engine/tasks/Wait.h"
#include "packages/bundles/Runtime/IBundlesService.h"

namespace RiruzuraVozav::Bundles {

// A download without any loading: it stays where it is until the test calls End or somebody
// cancels it. Id takes the first label, so there must be at least one.
struct ScriptedProcess final : engine::Object, IBundlesProcess {
  explicit ScriptedProcess(std::vector<std::string> labels) : labels(std::move(labels)) {}

  const std::string& Id() const override { return labels.front(); }
  ProcessStatus Status() const override { return status; }
  const std::vector<std::string>& Labels() const override { return labels; }
  float Progress() const override { return 0; }
  const BundleLoadError& Error() const override { return error; }
  engine::Event<ProcessStatus>& StatusChanged() override { return statusChanged; }
  engine::Task<> LoadAsync(engine::CancelToken) override {
    // A process that has already ended keeps its final status.
    if (status == ProcessStatus::Pending) status = ProcessStatus::Loading;
    co_await ended;
    // Only cancelling throws. After any other end the task completes normally, and the caller has
    // to look at Status and Error.
    if (status == ProcessStatus::Cancelled) throw engine::Cancelled();
  }
  void Cancel() override { End(ProcessStatus::Cancelled); }
  ProcessSnapshot CreateSnapshot() const override { return {}; }

  void End(ProcessStatus how, BundleLoadError why = {}) {
    // The first end counts: a Cancel after it changes nothing and raises no second event.
    if (IsFinal(status)) return;
    status = how;
    error = std::move(why);
    // Status and error are set by now, so both the listeners and whoever awaits LoadAsync find the
    // final values.
    statusChanged(status);
    ended.Set();
  }

  const std::vector<std::string> labels;
  ProcessStatus status = ProcessStatus::Pending;
  BundleLoadError error;
  engine::Event<ProcessStatus> statusChanged;
  engine::Completion<> ended;
};

// Answers from the fields that a test sets, and keeps every process that it created, so that the
// test can end each one when it likes.
struct ScriptedBundles : engine::Object, IBundlesService {
  std::map<std::string, int64_t> sizes;  // in bytes; what isn't here has no entry in answers either
  bool knowsSizes = true;
  double secondsForSizes = 0;
  int backgroundLoads = 0;
  engine::Ref<ScriptedProcess> required;                // what the game can't begin without; unset: nothing
  std::vector<engine::Ref<ScriptedProcess>> processes;  // all so far

  std::vector<engine::Ref<IBundlesProcess>> ActiveProcesses() const override {
    std::vector<engine::Ref<IBundlesProcess>> active;
    for (const auto& process : processes) {
      if (!IsFinal(process->status)) active.push_back(process);
    }
    return active;
  }
  engine::Ref<IBundlesProcess> CreateProcess(const std::vector<std::string>& labels) override {
    // The same labels in the same order share a process while it is unfinished. Finished ones stay
    // in the list but aren't handed out again, so a new attempt after a failure gets a process of
    // its own.
    for (const auto& process : processes) {
      if (!IsFinal(process->status) && process->labels == labels) return process;
    }
    processes.push_back(engine::New<ScriptedProcess>(labels));
    return processes.back();
  }
  engine::Task<std::map<std::string, SizeInfo>> CalculateSizeBatchAsync(std::vector<std::string> labels,
                                                                        engine::CancelToken) override {
    // The delay comes before the error, so a test can also have sizes that fail late.
    if (secondsForSizes > 0) co_await engine::Delay(secondsForSizes);
    if (!knowsSizes) throw engine::StateError("no idea");
    std::map<std::string, SizeInfo> found;
    for (const std::string& label : labels) {
      // Unknown labels are left out instead of getting a size of 0, so the caller can tell the two
      // apart.
      if (auto size = sizes.find(label); size != sizes.end()) found[label].DownloadBytes = size->second;
    }
    co_return found;
  }
  engine::Ref<IBundlesProcess> LoadInBackground(engine::CancelToken) override {
    // Only counted: there is no process to follow.
    ++backgroundLoads;
    return nullptr;
  }

  // Nobody who is tested with it asks for these.
  engine::Task<> InitializeAsync(engine::CancelToken) override { co_return; }
  engine::Task<int> UpdateCatalogsAsync(bool, engine::CancelToken) override { co_return 0; }
  engine::Task<SizeInfo> CalculateSizeAsync(std::vector<std::string> labels,
                                            engine::CancelToken token) override {
    SizeInfo all;
    // Goes through the batch, and so shares its delay and its error. With sizes of 100 for a and
    // 50 for b, the labels a, b and c give 150, as c is unknown. A label given twice counts once,
    // since the answer is a map.
    for (const auto& [label, size] : co_await CalculateSizeBatchAsync(labels, token))
      all.DownloadBytes += size.DownloadBytes;
    co_return all;
  }
  engine::Task<engine::Ref<IBundlesProcess>> LoadRequiredAsync(engine::CancelToken) override {
    co_return nullptr;
  }
  void RequestSoftLoadResume() override {}
  engine::Task<std::vector<std::string>> RemoveFromCacheAsync(engine::CancelToken) override {
    co_return std::vector<std::string>();
  }
  using IBundlesService::LoadAssetAsync;
  engine::Task<engine::Handle<engine::Object>> LoadAssetAsync(std::string, const engine::TypeInfo*,
                                                              engine::CancelToken) override {
    co_return engine::Handle<engine::Object>();
  }
  void Dispose() override {}
};

}  // namespace RiruzuraVozav::Bundles
