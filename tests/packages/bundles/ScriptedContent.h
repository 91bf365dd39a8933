// Content of which a test says what is missing and how its downloads end.
#pragma once

#include <gtest/gtest.h>

#include <map>

#include "engine/host/Time.h"
#include "engine/tasks/Semaphore.h"
#include "engine/tasks/Wait.h"
#include "packages/bundles/Runtime/Implementation/IAddressablesAdapter.h"
#include "packages/bundles/Runtime/SizeInfo.h"

// Tests fill in the script, hand the object to the code under test and then read its records. The
// script is also the state: a completed download removes its label from what is missing, so later
// questions about size get another answer.
struct ScriptedContent final : engine::Object, RiruzuraVozav::Bundles::IAddressablesAdapter {
  using SizeInfo = RiruzuraVozav::Bundles::SizeInfo;
  using DownloadInfo = RiruzuraVozav::Bundles::DownloadInfo;
  using Token = engine::CancelToken;

  std::map<std::string, int64_t> missing;                    // bytes by label
  // Taken from the front, one for each attempt. With two messages the first two attempts fail and
  // the third downloads.
  std::map<std::string, std::vector<std::string>> failures;  // what the next attempts say
  // Below 1 such a download ends only when it is cancelled. The value is read once at its start,
  // so a later change doesn't free it.
  std::map<std::string, float> stuckAt;                      // their downloads come so far, and no further
  std::string sizeFailure, catalogFailure;
  bool isInUse = false;  // the cache can't be cleared
  double seconds = 0.2;  // a download takes

  struct Attempt {
    std::string label;
    double time;
  };
  std::vector<Attempt> attempts;
  std::vector<std::string> cleared;
  int initializations = 0, catalogUpdates = 0, running = 0;

  // Labels in the order in which attempts began, failed ones included: A, B and A again give
  // "ABA".
  std::string Attempted() const {
    std::string labels;
    for (const Attempt& attempt : attempts) labels += attempt.label;
    return labels;
  }

  engine::Task<> InitializeAsync(Token token) override {
    // Counted before the wait, so a cancelled call counts too.
    ++initializations;
    co_await engine::Delay(0.1, token);
  }
  engine::Task<int> UpdateCatalogsAsync(Token token) override {
    ++catalogUpdates;
    co_await engine::Delay(0.1, token);
    if (!catalogFailure.empty()) throw engine::Error(catalogFailure);
    co_return 1;
  }
  engine::Task<> DownloadDependenciesAsync(std::string label, ProgressCallback onProgress,
                                           Token token) override {
    // Kept in a local, so the place is given back however the coroutine ends. Those who wait at
    // the gate aren't recorded as attempts yet.
    const auto place = co_await gate_.Enter(token);
    attempts.push_back({label, engine::Time::Game()});
    if (std::vector<std::string>& next = failures[label]; !next.empty()) {
      // Copied first, because erase destroys the element.
      const std::string message = next.front();
      next.erase(next.begin());
      throw engine::Error(message);
    }
    struct Running {
      explicit Running(int& c) : count(c) { EXPECT_EQ(++count, 1) << "one download at a time"; }
      // Runs on cancellation as well, so the next download finds the count at zero again.
      ~Running() { --count; }
      int& count;
    } one(running);
    const double start = engine::Time::Game();
    // Asks before it reads, since the index operator would insert a zero and the download would
    // hang at its start.
    const float end = stuckAt.contains(label) ? stuckAt[label] : 1;
    for (float progress = 0; progress < 1;) {
      // After 0.05 of 0.2 seconds this gives 0.25. The limit makes the last report exactly 1 and
      // ends the loop.
      progress = std::min(float((engine::Time::Game() - start) / seconds), end);
      onProgress(progress);
      co_await engine::NextFrame(engine::Point::Update, token);
    }
    missing.erase(label);
  }
  engine::Task<SizeInfo> GetSizeInfoAsync(std::vector<std::string> labels, Token token) override {
    co_await engine::Delay(0.02, token);
    if (!sizeFailure.empty()) throw engine::Error(sizeFailure);
    // The map per label is created empty here, because the loop writes through it.
    SizeInfo size{.ResourceCount = int(labels.size()), .Labels = labels, .PerLabelDownloadBytes{{}}};
    for (const std::string& label : labels) {
      // A label that isn't missing counts as zero bytes but still gets its entry.
      const int64_t bytes = missing.contains(label) ? missing[label] : 0;
      size.DownloadBytes += bytes;
      (*size.PerLabelDownloadBytes)[label] = bytes;
    }
    size.TotalBytes = size.DownloadBytes;
    co_return size;
  }
  engine::Task<std::map<std::string, SizeInfo>> GetBatchSizeInfoAsync(std::vector<std::string> labels,
                                                                      Token token) override {
    std::map<std::string, SizeInfo> sizes;
    // One after another, so three labels wait three times, and a size failure ends the whole
    // batch.
    for (const std::string& label : labels) sizes[label] = co_await GetSizeInfoAsync({label}, token);
    co_return sizes;
  }
  engine::Task<bool> ClearCacheAsync(std::string label, Token token) override {
    co_await engine::Delay(0.02, token);
    if (!isInUse) cleared.push_back(label);
    co_return !isInUse;
  }
  engine::Task<DownloadInfo> GetDownloadInfoAsync(std::string label, Token) override {
    co_return missing.contains(label) ? DownloadInfo::NeedsDownload(missing[label])
                                      : DownloadInfo::Downloaded();
  }
  engine::Task<engine::Handle<engine::Object>> LoadAssetAsync(std::string, const engine::TypeInfo&,
                                                              ProgressCallback, Token) override {
    // There is no co_await or co_return here, so this is no coroutine: it throws at the call
    // itself, not through the task.
    throw engine::StateError("there is none");
  }

 private:
  engine::Semaphore gate_;
};
