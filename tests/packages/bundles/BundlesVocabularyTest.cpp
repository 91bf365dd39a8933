/*
 * Checks the small decisions of the bundle package one at a time, as the policies under test are
 * plain calculations that need no downloads. The tests of the settings, the retries and the
 * progress wrap the call in a lambda that condenses the result into a short text, so a whole
 * decision is compared in one line. The dispatcher's test differs: it needs a Driver, because an
 * event raised on a worker has to cross over to the main thread while frames run.
 */
#include <gtest/gtest.h>

#include "engine/core/Format.h"
#include "packages/bundles/Runtime/Implementation/BundlesEventDispatcher.h"
#include "packages/bundles/Runtime/LoaderConfiguration.h"
#include "packages/bundles/Runtime/LoadingPolicy.h"
#include "packages/bundles/Runtime/ProgressPolicy.h"
#include "packages/bundles/Runtime/RetryPolicy.h"
#include "tests/driver/Driver.h"
#include "tests/support/RunFrames.h"

using namespace engine;
using namespace RiruzuraVozav::Bundles;

TEST(LoaderConfigurationTest, TheFirstSettingThatMakesNoSenseIsNamed) {
  // Starts from the default settings, applies one change and returns the complaint, or an empty
  // text when Validate accepts them. Other kinds of exception aren't caught and fail the test.
  auto faultOf = [](auto change) -> std::string {
    LoaderConfiguration configuration;
    change(configuration);
    try {
      configuration.Validate();
      return "";
    } catch (const ArgumentError& error) {
      return error.Message();
    }
  };
  EXPECT_EQ(faultOf([](auto&) {}), "");
  // Two settings are changed at once, and the message names just the one that is checked first.
  EXPECT_EQ(faultOf([](auto& c) { c.MaxConcurrentDownloads = 0, c.ConnectionTimeout = TimeSpan(); }),
            "MaxConcurrentDownloads must be at least 1.");
  EXPECT_EQ(faultOf([](auto& c) { c.InitialRetryDelay = TimeSpan::FromMinutes(1); }),
            "MaxRetryDelay must be at least InitialRetryDelay.");
  EXPECT_EQ(faultOf([](auto& c) { c.StallMonitorInterval = TimeSpan(); }),
            "StallMonitorInterval must be positive when DownloadStallTimeout is enabled.");
  // A timeout of zero turns the stall check off, so an interval of zero is accepted here though it
  // was refused above.
  EXPECT_EQ(faultOf([](auto& c) { c.StallMonitorInterval = c.DownloadStallTimeout = TimeSpan(); }), "");
}

TEST(RetryPolicyTest, EachWaitIsLongerUpToTheLongest) {
  DefaultRetryPolicy policy(5, TimeSpan::FromSeconds(10), 3, TimeSpan::FromSeconds(30));
  auto decide = [&](int attempts, BundleErrorCategory category = BundleErrorCategory::Recoverable) {
    RetryDecision decision = policy.ShouldRetry(
        {.Error = {category, BundleErrorType::NotFound, "", "", nullptr}, .AttemptCount = attempts});
    // The wait is left out of a refusal, which is then compared by its reason alone.
    return (decision.ShouldRetry ? ToText(decision.Delay.TotalSeconds()) + " s, " : "") + decision.Reason;
  };
  // AttemptCount holds the attempts already made, so 1 leads to the second.
  EXPECT_EQ(decide(1), "10 s, Attempt 2 of 5");
  EXPECT_EQ(decide(2), "30 s, Attempt 3 of 5");
  // Without the limit the fourth wait would be 10 * 3 * 3 * 3 = 270 seconds.
  EXPECT_EQ(decide(4), "30 s, Attempt 5 of 5");
  EXPECT_EQ(decide(5), "Max attempts (5) reached");
  // The category outweighs the four attempts that are left.
  EXPECT_EQ(decide(1, BundleErrorCategory::NonRecoverable), "Non-recoverable error: NotFound");
}

TEST(ProgressPolicyTest, CountsBytesOnceSomethingIsLoaded) {
  auto progressOf = [](ProcessStatus status, int64_t total, int64_t downloaded) {
    ProgressResult result = DefaultProgressPolicy().CalculateProgress({total, downloaded, status});
    // A question mark stands for indeterminate, an exclamation mark for frozen.
    return ToText(result.Progress) + (result.IsIndeterminate ? "?" : "") + (result.IsFrozen ? "!" : "");
  };
  EXPECT_EQ(progressOf(ProcessStatus::Calculating, 200, 50), "0?");
  EXPECT_EQ(progressOf(ProcessStatus::Ready, 200, 50), "0");
  EXPECT_EQ(progressOf(ProcessStatus::Loading, 200, 50), "0.25");
  // 300 of 200 bytes would be 1.5, so the result is cut at 1.
  EXPECT_EQ(progressOf(ProcessStatus::Loading, 200, 300), "1");
  // Nothing to download counts as finished, and nothing is divided by zero.
  EXPECT_EQ(progressOf(ProcessStatus::Loading, 0, 0), "1");
  EXPECT_EQ(progressOf(ProcessStatus::Failed, 200, 50), "0.25!");
}

TEST(LoadingPolicyTest, LeavesOutWhatOthersLoadAndKeepsTheOrderOfEquals) {
  LoadingContext context{{BundleDefinition("A"), BundleDefinition("B"), BundleDefinition("C")}, 4, {"B"}};
  std::vector<LoadingBatch> batches = DefaultLoadingPolicy().CreateBatches(context);
  ASSERT_EQ(batches.size(), 1u);
  EXPECT_EQ(batches[0].Bundles, (std::vector{BundleDefinition("A"), BundleDefinition("C")}));
  context.ActiveLabels = {"A", "B", "C"};
  // With nothing left there is no batch, rather than one empty batch.
  EXPECT_TRUE(DefaultLoadingPolicy().CreateBatches(context).empty());
}

TEST(BundlesEventDispatcherTest, OtherThreadsAreHeardInTheNextFrame) {
  Driver game;
  auto dispatcher = New<BundlesEventDispatcher>();
  auto listener = New<Object>();
  std::string heard;
  dispatcher->AssetLoadStarted += {listener, [&](const std::string& label) {
                                     EXPECT_TRUE(IsMainThread());
                                     heard += label;
                                   }};
  // Raised on the main thread, the event arrives before the call returns: no frame runs before the
  // check.
  dispatcher->RaiseAssetLoadStarted("here");
  EXPECT_EQ(heard, "here");
  Task<> other = OnWorker([dispatcher] { dispatcher->RaiseAssetLoadStarted(" and there"); });
  EXPECT_TRUE(RunFramesUntil([&] { return other.Done(); }));
  EXPECT_EQ(heard, "here and there");
}
