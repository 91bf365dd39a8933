/*
 * Checks how a process ends a download that makes no progress, and that waiting in line isn't
 * taken for a stall. Scripted content gets stuck at a chosen share, and a scripted resolver, put
 * into the global registry before the process is made, says what to do. The tests compare the game
 * time that passes, the message and the error type.
 */
#include "packages/bundles/Runtime/Implementation/BundleStallTracker.h"

#include <gtest/gtest.h>

#include "packages/bundles/Runtime/Implementation/BundlesProcess.h"
#include "tests/driver/Driver.h"
#include "tests/packages/bundles/ScriptedContent.h"

using namespace engine;
using namespace RiruzuraVozav::Bundles;

namespace {

struct ScriptedResolver final : Object, IDownloadStallResolver {
  Task<StallResolution> ResolveAsync(std::string, float, TimeSpan, CancelToken token) override {
    ++asked;
    // Longer than a resolver is waited for: the case without an answer ends at 50 seconds, 15
    // after the stall was noticed at 35.
    if (!answer) co_await Delay(1000, token);
    // A value outside the named answers stands for a resolver that fails.
    if (answer == StallResolution(-1)) throw Error("no store");
    co_return *answer;
  }
  Task<bool> CanSkipDownloadAsync(std::string, CancelToken) override { co_return false; }
  Task<std::optional<BundleLoadError>> TryClassifyProviderFailureAsync(std::exception_ptr, std::string,
                                                                       CancelToken) override {
    co_return std::nullopt;
  }
  std::optional<StallResolution> answer;  // none: it takes for ever
  int asked = 0;
};

class BundleStallTrackerTest : public testing::Test, protected Driver {
 protected:
  // Makes the process without a service around it. The cases expect the first stall to end it, so
  // the retry policy mustn't add attempts or pauses.
  Ref<BundlesProcess> Make(std::vector<BundleDefinition> bundles) {
    return New<BundlesProcess>("one", bundles, content, New<DefaultRetryPolicy>(1, TimeSpan(), 1, TimeSpan()),
                               New<DefaultProgressPolicy>(), New<DefaultLoadingPolicy>(),
                               LoaderConfiguration(), nullptr, New<BundlesEventDispatcher>());
  }
  Ref<ScriptedContent> content = New<ScriptedContent>();
};

}  // namespace

TEST_F(BundleStallTrackerTest, ADownloadThatGetsNoFurtherEnds) {
  // The resolver has a say only at 0: Complete saves a download stuck there, but not one stuck at
  // 0.425, which fails with 42.5%. WaitAndRetry goes on for 20 checks, and 20 times 35 seconds
  // make the 700.
  const struct {
    float stuckAt;
    std::optional<StallResolution> answer;
    bool hasResolver;
    double after;
    std::string message;  // empty: it succeeds
  } cases[] = {
      {0.425f, StallResolution::Complete, true, 35, "Download stalled at 42.5% - no progress for 35s"},
      {0, {}, false, 35, "Download stalled at 0.0% - no progress for 35s"},
      {0, StallResolution::Retry, true, 35, "Download stalled at 0% - resolver returned Retry"},
      {0, StallResolution::Fail, true, 35,
       "Download stalled at 0% - non-recoverable (resolver returned Fail)"},
      {0, StallResolution(-1), true, 35, "Download stalled at 0% - resolver error: no store"},
      {0, {}, true, 50, "Download stalled at 0% - resolver error: no answer in time"},
      {0, StallResolution::WaitAndRetry, true, 700,
       "Download stalled at 0% - WaitAndRetry exhausted after 20 checks"},
      {0, StallResolution::Complete, true, 35, ""},
  };
  for (const auto& expected : cases) {
    auto resolver = New<ScriptedResolver>();
    resolver->answer = expected.answer;
    DownloadStallResolverRegistry::Resolver() = expected.hasResolver ? resolver : nullptr;
    content->missing = {{"A", 100}};
    content->stuckAt = {{"A", expected.stuckAt}};
    Ref<BundlesProcess> process = Make({BundleDefinition("A")});
    const double start = Time::Game();
    process->LoadAsync().Forget();
    WaitUntil([&] { return IsFinal(process->Status()); }, "the download ends", 1000);
    EXPECT_NEAR(Time::Game() - start, expected.after, 1) << expected.message;
    EXPECT_EQ(process->Error().Message, expected.message);
    EXPECT_EQ(process->Status(), expected.message.empty() ? ProcessStatus::Completed : ProcessStatus::Failed);
    const bool isFinal = expected.answer == StallResolution::Fail;
    if (!expected.message.empty()) {
      EXPECT_EQ(process->Error().ErrorType,
                isFinal ? BundleErrorType::PadCancelled : BundleErrorType::Stalled);
    }
    // In the case without a resolver this one exists but isn't registered, so its count has to
    // stay 0.
    EXPECT_EQ(resolver->asked > 0, expected.hasResolver && expected.stuckAt == 0);
    // Gives the abandoned download time to leave, so that nothing runs on after the process has
    // ended.
    Frames(2);
    EXPECT_EQ(content->running, 0);
  }
}

TEST_F(BundleStallTrackerTest, WhoWaitsForItsTurnDoesNotStall) {
  content->missing = {{"A", 100}, {"B", 100}, {"C", 100}};
  // Loaded in turn at 100 seconds apiece, C starts after about 200, far beyond the 35 that end a
  // stuck download.
  content->seconds = 100;
  Ref<BundlesProcess> process = Make({BundleDefinition("A"), BundleDefinition("B"), BundleDefinition("C")});
  process->LoadAsync().Forget();
  WaitUntil([&] { return IsFinal(process->Status()); }, "all three are here", 400);
  EXPECT_EQ(process->Status(), ProcessStatus::Completed);
  EXPECT_EQ(content->Attempted(), "ABC");
}
