/*
 * Checks the bundles service from both ends. The first tests run it on scripted content, where
 * they set what is missing, what fails and how long a load takes, then read back the attempts; the
 * later ones download real archives from a test server. A process is created by labels or by
 * LoadRequiredAsync, stays among the active ones until it ends, and tells its results through the
 * service's event dispatcher. Tests that change the configuration do so before they make the
 * service.
 */
#include "packages/bundles/Runtime/Implementation/BundlesService.h"

#include <gtest/gtest.h>

#include "engine/assets/RemoteContent.h"
#include "engine/core/Format.h"
#include "tests/driver/Driver.h"
#include "tests/engine/assets/BundleStorage.h"
#include "tests/packages/bundles/ScriptedContent.h"

using namespace engine;
using namespace RiruzuraVozav::Bundles;

namespace {

// A restriction that a test can turn on and off while the service holds it.
struct Passes final : Object, IBundleLoadingRestriction {
  bool IsPasses() const override { return passes; }
  bool passes = true;
};

class BundlesServiceTest : public testing::Test, protected Driver {
 protected:
  /// Always there for a test that asks nothing else.
  void Make(std::vector<BundleDefinition> definitions = {}) {
    service = New<BundlesService>(definitions, content, New<DefaultRetryPolicy>(configuration),
                                  New<DefaultProgressPolicy>(), New<DefaultLoadingPolicy>(), configuration);
    auto tell = [this](std::string what) { events += what + " "; };
    BundlesEventDispatcher& dispatcher = service->Events();
    // Writes one word for each result: the label, its number of attempts and a "!" after a
    // failure, so C done at the third attempt reads "C3".
    listens.To(dispatcher.BundleResultReady, {listener, [=](const BundleResult& result, const auto&) {
                                                tell(result.Label + std::to_string(result.AttemptCount) +
                                                     (result.Error.Message.empty() ? "" : "!"));
                                              }});
  }
  // Also waits for InitializeAsync, which has to be over before catalogs may be updated.
  void MakeReady(std::vector<BundleDefinition> definitions = {}) {
    Make(std::move(definitions));
    WaitFor(service->InitializeAsync());
  }
  template <class T>
  void WaitFor(const Task<T>& task, double limit = 60) {
    WaitUntil([&] { return task.Done(); }, "the task ends", limit);
  }
  template <class T>
  T ResultOf(const Task<T>& task) {
    WaitFor(task);
    return task.Started()->value.value();
  }
  template <class T>
  std::string ErrorOf(const Task<T>& task) {
    WaitFor(task);
    // The error is read from the task's state and not by awaiting it, so it is marked as seen by
    // hand.
    task.Started()->seen = true;
    return task.Started()->error ? Describe(task.Started()->error) : "none";
  }
  Ref<IBundlesProcess> Create(std::vector<std::string> labels) { return service->CreateProcess(labels); }

  // Its place in a BundleDefinition gives its meaning: second makes the bundle required, third
  // lets the background load it, fourth allows its removal. An empty list there means no.
  const BundleLoadingRestrictions always{New<Passes>()};
  LoaderConfiguration configuration;
  Ref<ScriptedContent> content = New<ScriptedContent>();
  Ref<BundlesService> service;
  Ref<Object> listener = New<Object>();
  Subscriptions listens;
  std::string events;
};

}  // namespace

TEST_F(BundlesServiceTest, TheMostImportantComesFirstAndWhatFailsIsTriedLater) {
  content->missing = {{"A", 100}, {"B", 100}, {"C", 100}, {"D", 100}};
  content->failures["C"] = {"503", "503"};
  // The true flag outranks the number: D and B come first, D before B because of its 5, then C
  // with 5 and A with 1.
  Make({BundleDefinition("A", always, {}, {}, false, "", 1), BundleDefinition("B", always, {}, {}, true),
        BundleDefinition("C", always, {}, {}, false, "", 5),
        BundleDefinition("D", always, {}, {}, true, "", 5)});
  Ref<IBundlesProcess> process = ResultOf(service->LoadRequiredAsync());
  EXPECT_EQ(process->Status(), ProcessStatus::Completed);
  EXPECT_EQ(process->Progress(), 1);
  EXPECT_EQ(process->CreateSnapshot().RetryCount, 2);
  // C fails and steps back behind A, then is tried twice more: D, B, C, A, C, C. Its result is
  // told once, at the end.
  EXPECT_EQ(content->Attempted(), "DBCACC");
  EXPECT_EQ(events, "D1 B1 A1 C3 ");
  std::vector<double> times;
  for (const auto& attempt : content->attempts) {
    if (attempt.label == "C") times.push_back(attempt.time);
  }
  // The pause doubles, from 1 second before the second attempt to 2 before the third.
  EXPECT_NEAR(times[1] - times[0], 1, 0.05);
  EXPECT_NEAR(times[2] - times[1], 2, 0.05);
  EXPECT_TRUE(service->ActiveProcesses().empty());
}

TEST_F(BundlesServiceTest, TheWordsOfAFailureDecideWhetherItIsTriedAgain) {
  // The number of bytes inside this text changes the verdict: with 300 it is a cache error worth
  // three attempts, with 240416 the bundle counts as not found and is tried once.
  const std::string missing =
      "[Bundles] Cache integrity check failed for 'A': download reported success but {0} bytes still need "
      "downloading. The bundle was not written to the shared cache.";
  // Upper and lower case matter: "connection" is a lost connection, "Connection" is unknown. Where
  // two hints meet, as in "disk: no network", the disk wins.
  const struct {
    std::string message;
    BundleErrorType type;
    int attempts;
    // A cache error clears the bundle between attempts, so three attempts make two clearings.
    size_t cleared;
  } cases[] = {
      {"404", BundleErrorType::NotFound, 1, 0},
      {Format(missing, 300), BundleErrorType::CacheError, 3, 2},
      {Format(missing, 240416), BundleErrorType::NotFound, 1, 0},
      {"DataProcessingError", BundleErrorType::CacheError, 3, 2},
      {"disk: no network", BundleErrorType::InsufficientStorage, 1, 0},
      {"timeout 504", BundleErrorType::Timeout, 3, 0},
      {"Connection", BundleErrorType::Unknown, 3, 0},
      {"connection", BundleErrorType::ConnectionLost, 3, 0},
  };
  MakeReady();
  for (const auto& expected : cases) {
    content->missing = {{"A", 100}};
    // 3 is no string, so the braces mean a count: three failures with the same text, enough for
    // the longest case.
    content->failures["A"] = {3, expected.message};
    content->attempts.clear();
    content->cleared.clear();
    Ref<IBundlesProcess> process = Create({"A"});
    WaitFor(process->LoadAsync());
    EXPECT_EQ(process->Status(), ProcessStatus::Failed);
    EXPECT_EQ(process->Error().Message, expected.message);
    EXPECT_EQ(process->Error().ErrorType, expected.type) << expected.message;
    EXPECT_EQ(content->attempts.size(), expected.attempts) << expected.message;
    EXPECT_EQ(content->cleared.size(), expected.cleared) << expected.message;

    // The player tries again.
    content->failures.clear();
    // A failed process can be loaded again: it is back among the active ones at once, and success
    // wipes its old error.
    Task<> again = process->LoadAsync();
    EXPECT_EQ(service->ActiveProcesses().size(), 1u);
    WaitFor(again);
    EXPECT_EQ(process->Status(), ProcessStatus::Completed);
    EXPECT_EQ(process->Error().Category, BundleErrorCategory::None);
    EXPECT_TRUE(service->ActiveProcesses().empty());
  }
}

TEST_F(BundlesServiceTest, WhoJoinsADownloadWaitsForItAndGetsTheRestAfterIt) {
  content->missing = {{"A", 100}, {"B", 100}, {"C", 100}};
  MakeReady();
  Ref<IBundlesProcess> first = Create({"B", "C"});
  Task<> load = first->LoadAsync();
  Frames(5);
  Ref<IBundlesProcess> joined = Create({"A", "B"});
  // B is already being loaded, so the caller gets the running process instead of a new one; A is
  // put off until that process is over.
  EXPECT_EQ(joined, first);
  CancelSource impatient;
  Task<> gaveUp = joined->LoadAsync(impatient.Token());
  Task<> waits = joined->LoadAsync();
  Frames(2);
  // Cancelling one waiter ends his wait alone; the download and the other waiter go on.
  impatient.Cancel();
  EXPECT_EQ(ErrorOf(gaveUp), "Cancelled: cancelled");
  EXPECT_EQ(first->Status(), ProcessStatus::Loading);
  EXPECT_FALSE(waits.Done());
  WaitFor(waits);
  EXPECT_EQ(first->Status(), ProcessStatus::Completed);
  // A completed process answers at once and loads nothing again.
  EXPECT_TRUE(first->LoadAsync().Done());
  // A isn't part of the joined process, so its end doesn't bring A; the service loads it
  // afterwards by itself.
  WaitUntil([&] { return content->missing.empty(); }, "the rest is loaded");
  EXPECT_EQ(content->Attempted(), "BCA");
  EXPECT_EQ(events, "B1 C1 A1 ");
}

TEST_F(BundlesServiceTest, WhatIsRequiredComesAlsoWhenOthersWhoLoadItFail) {
  content->missing = {{"A", 100}, {"B", 100}, {"C", 100}};
  content->failures["C"] = {"404"};
  MakeReady({BundleDefinition("A", always), BundleDefinition("B", always)});
  for (bool isCancelled : {false, true}) {
    // Shares B with the required bundles but also wants C, so it can end before B is here: in the
    // first round through the 404, in the second through the cancel.
    Ref<IBundlesProcess> others = Create({"C", "B"});
    others->LoadAsync().Forget();
    Frames(3);
    Task<Ref<IBundlesProcess>> load = service->LoadRequiredAsync();
    if (isCancelled) others->Cancel();
    Ref<IBundlesProcess> process = ResultOf(load);
    EXPECT_EQ(process->Status(), ProcessStatus::Completed);
    EXPECT_FALSE(content->missing.contains("A"));
    EXPECT_FALSE(content->missing.contains("B"));
    // The first round has loaded bundles, so the second needs them missing again.
    content->missing = {{"A", 100}, {"B", 100}, {"C", 100}};
  }
}

TEST_F(BundlesServiceTest, WhoHearsOfAProcessMayComeBackIntoTheService) {
  content->missing = {{"A", 100}, {"B", 100}};
  MakeReady();
  std::string heard;
  // Creating the same label inside the event has to join the new process, so it must be registered
  // before anybody is told.
  listens.To(service->Events().ProcessCreated, {listener, [&](const Ref<IBundlesProcess>& process) {
                                                  heard += process == Create({"A"}) ? "joined " : "other ";
                                                }});
  // By the time of this event the process has left the active ones, hence "0 left", and the
  // CancelAll inside finds nothing more to cancel and tells no second event.
  listens.To(service->Events().ProcessCancelled, {listener, [&](const Ref<IBundlesProcess>&) {
                                                    heard += Format("{0} left ",
                                                                    service->ActiveProcesses().size());
                                                    service->CancelAll();
                                                  }});
  Ref<IBundlesProcess> process = Create({"A"});
  Task<> load = process->LoadAsync();
  Frames(5);
  service->CancelAll();
  EXPECT_EQ(ErrorOf(load), "Cancelled: cancelled");
  EXPECT_EQ(heard, "joined 0 left ");
  EXPECT_EQ(content->running, 0);

  configuration.CollisionBehavior = ProcessCollisionBehavior::Reject;
  MakeReady();
  Create({"A", "C"});
  Create({"B"});
  try {
    // A process claims its labels when it is created, even though none was loaded here. The
    // message names the taken ones in the order of this request, C before B, and leaves out D.
    Create({"D", "C", "B"});
    FAIL();
  } catch (const StateError& error) {
    EXPECT_EQ(error.Message(), "Labels already being loaded: C, B");
  }
}

TEST_F(BundlesServiceTest, CatalogsAreUpdatedAsOftenAsTheyShould) {
  configuration.CatalogUpdateInterval = TimeSpan::FromHours(1);
  Make();
  Task<> first = service->InitializeAsync(), second = service->InitializeAsync();
  // The first initialization is still running, so the update is refused through its task.
  EXPECT_EQ(ErrorOf(service->UpdateCatalogsAsync(true)),
            "StateError: Cannot update catalogs before InitializeAsync has completed.");
  WaitFor(first);
  WaitFor(second);
  // The second call joined the first instead of initializing again.
  EXPECT_EQ(content->initializations, 1);
  EXPECT_EQ(content->catalogUpdates, 1);

  Seconds(600, 1);
  // This is a new service, yet it knows of the last update: the time lies in the key-value store
  // and not in the service.
  MakeReady();
  EXPECT_EQ(content->catalogUpdates, 1) << "still fresh";
  EXPECT_EQ(ResultOf(service->UpdateCatalogsAsync(true)), 1);
  content->catalogFailure = "connection";
  // A failing update answers 0 and doesn't throw.
  EXPECT_EQ(ResultOf(service->UpdateCatalogsAsync(true)), 0);
  content->catalogFailure = "";
  // An update succeeded a moment before the failure, so within the hour this unforced call would
  // be skipped; the failure has to make the catalogs count as old.
  EXPECT_EQ(ResultOf(service->UpdateCatalogsAsync(false)), 1) << "a failure is no update";
  Seconds(3601, 1);
  EXPECT_EQ(ResultOf(service->UpdateCatalogsAsync(false)), 1);
  // A time 9 days ahead gives a negative age, which would look fresh until the clock caught up, so
  // it has to count as expired.
  PlayerPrefsKeyValueStore().SetString("Bundles_CatalogLastUpdateTimestamp",
                                       std::to_string((Time::UtcNow() + TimeSpan::FromDays(9)).Ticks()));
  EXPECT_EQ(ResultOf(service->UpdateCatalogsAsync(false)), 1) << "the clock was wound back";
}

TEST_F(BundlesServiceTest, TheBackgroundWaitsForTheRightNetwork) {
  configuration.SoftBundlesWifiOnly = true;
  content->missing = {{"A", 100}, {"B", 100}};
  auto later = New<Passes>();
  later->passes = false;
  // B is wanted by the background too, but becomes required once later passes; A is for the
  // background alone.
  MakeReady({BundleDefinition("A", {}, always), BundleDefinition("B", {later}, always)});
  DeviceProfile profile = Device::Profile();
  profile.network = Reachability::Carrier;
  Device::SetProfile(profile);
  EXPECT_FALSE(service->LoadInBackground());
  profile.network = Reachability::LocalNetwork;
  Device::SetProfile(profile);

  later->passes = true;  // now it is required, so the background has nothing to do with it
  // Each request starts the wait anew. The last is 1 second old after the loop, 4.9 after the next
  // wait and 5.1 after the one behind it, so the load begins 5 seconds after the last request.
  for (int request = 0; request < 3; ++request) {
    service->RequestSoftLoadResume();
    Seconds(1);
  }
  Seconds(3.9);
  EXPECT_TRUE(service->ActiveProcesses().empty());
  Seconds(0.2);
  ASSERT_EQ(service->ActiveProcesses().size(), 1u);
  EXPECT_EQ(service->ActiveProcesses()[0]->Labels(), (std::vector<std::string>{"A"}));
  Seconds(10);
  EXPECT_EQ(content->Attempted(), "A");
}

TEST_F(BundlesServiceTest, OnlyWhatNobodyNeedsIsRemoved) {
  // A may go. B may go too, but the background still wants it, and C has no permission to be
  // removed.
  MakeReady({BundleDefinition("A", {}, {}, always), BundleDefinition("B", {}, always, always),
             BundleDefinition("C")});
  EXPECT_EQ(ResultOf(service->RemoveFromCacheAsync()), (std::vector<std::string>{"A"}));
  EXPECT_EQ(content->cleared, (std::vector<std::string>{"A"}));
  // Content in use can't be cleared, and what wasn't cleared isn't listed.
  content->isInUse = true;
  EXPECT_TRUE(ResultOf(service->RemoveFromCacheAsync()).empty());
}

TEST_F(BundlesServiceTest, ADisposedServiceStopsItsDownloadsAndRefusesOthers) {
  content->missing = {{"A", 100}};
  MakeReady({BundleDefinition("A", {}, always)});
  // Leaves a background load pending, which the disposal has to drop as well.
  service->RequestSoftLoadResume();
  Task<> load = Create({"A"})->LoadAsync();
  Frames(5);
  service->Dispose();
  // Disposing twice is allowed.
  service->Dispose();
  EXPECT_EQ(ErrorOf(load), "Cancelled: cancelled");
  // Longer than the 5 seconds a background load waits, so one that survived would show as a second
  // attempt.
  Seconds(10);
  EXPECT_EQ(content->Attempted(), "A");
  EXPECT_THROW(Create({"A"}), DestroyedError);
  // CreateProcess throws at once, while this one puts its error into the task.
  EXPECT_EQ(ErrorOf(service->LoadRequiredAsync()), "DestroyedError: BundlesService");
}

TEST_F(BundlesServiceTest, ProgressCountsSharedContentOnceAndIsToldNowAndThen) {
  content->missing = {{"A", 100}, {"B", 300}};
  content->seconds = 1;
  MakeReady();
  std::vector<ProgressInfo> told;
  listens.To(service->Events().ProgressUpdated,
             {listener, [&](const auto&, const ProgressInfo& progress) { told.push_back(progress); }});
  Ref<IBundlesProcess> process = Create({"A", "B"});
  Task<> load = process->LoadAsync();
  Seconds(0.55);
  // Progress is weighted by bytes: A is about half done after 0.55 seconds, and 50 of 400 bytes
  // are 0.125, though it is one bundle of two.
  EXPECT_NEAR(process->Progress(), 0.125, 0.02);
  // About one message each tenth of a second, not one each frame.
  EXPECT_EQ(told.size(), 5u);
  WaitFor(load);
  EXPECT_EQ(told.back().ToText(), Format("Progress({0}, 100%, 400/400 bytes)", process->Id()));
  EXPECT_EQ(told.back().CompletedBundles, 2);
  EXPECT_TRUE(std::ranges::is_sorted(told, {}, &ProgressInfo::DownloadedBytes));
  const ProcessSnapshot snapshot = process->CreateSnapshot();
  EXPECT_NEAR(*snapshot.DurationSeconds(), 2, 0.2);
  // 400 bytes in about 2 seconds.
  EXPECT_NEAR(snapshot.BytesPerSecond(), 200, 20);
}

namespace {

/// A server with a bundle for each letter.
struct Letters : BundleStorage {
  Letters() {
    Catalog catalog{.name = "letters", .address = "https://far.test/"};
    for (const std::string letter : {"A", "B", "C", "D"}) {
      // Kept by letter, so that a test can serve an archive again or damage a copy of it.
      bundles[letter] =
          Pack(letter, {{"Letters/" + letter + ".json", TemplateNamed("the letter " + letter)}});
      catalog.bundles.push_back(bundles[letter].bundle);
      Answer(letter, {{.body = bundles[letter].archive}});
    }
    Files::Write(made.path / "Bundles/catalog.json", catalog.ToJson().ToText());
  }
  void Answer(const std::string& letter, std::vector<TestServer::Reply> replies) {
    server.Answer("/" + letter + ".zip", std::move(replies));
  }
  std::string AskedFor() const {
    std::string letters;
    for (const auto& request : server.Requests())
      if (request.target.ends_with(".zip")) letters += request.target[1];
    // The letter follows the slash: "/A.zip" gives A. The result is the order of the requests,
    // repeated ones included.
    return letters;
  }
  std::map<std::string, Packed> bundles;
};

// Letters stands before Driver, because the catalog has to be written before the driver starts on
// the folder.
class ServedBundlesTest : public testing::Test, protected Letters, protected Driver {
 protected:
  ServedBundlesTest() : Driver({.contentFolder = content.path, .madeFolder = made.path}) {
    // The catalog points to far.test, so requests have to be led to the test server before the
    // first download.
    RemoteContent::AddRewrite(&Redirect);
    LoaderConfiguration configuration;
    configuration.UpdateCatalogBeforeLoading = false;
    const BundleLoadingRestrictions always{New<Passes>()};
    // The same bundles and ranks as in the scripted test of the order, so the two orders can be
    // compared.
    service = New<BundlesService>(std::vector{BundleDefinition("A", always, {}, {}, false, "", 1),
                                              BundleDefinition("B", always, {}, {}, true),
                                              BundleDefinition("C", always, {}, {}, false, "", 5),
                                              BundleDefinition("D", always, {}, {}, true, "", 5)},
                                  configuration);
  }
  Ref<IBundlesProcess> LoadRequired() {
    Task<Ref<IBundlesProcess>> load = service->LoadRequiredAsync();
    WaitUntil([&] { return load.Done(); }, "the downloads end", 60);
    return load.Started()->value.value();
  }
  Ref<BundlesService> service;
};

}  // namespace

TEST_F(ServedBundlesTest, TroubleCostsOnlyTime) {
  std::string damaged = bundles["B"].archive;
  // One flipped bit leaves the size as it was, so only a check of the content can tell that the
  // archive is bad.
  damaged[damaged.size() / 2] ^= 1;
  Answer("B", {{.body = damaged}, {.body = bundles["B"].archive}});
  Answer("C", {{.status = 503}, {.status = 503}, {.body = bundles["C"].archive}});
  Ref<IBundlesProcess> process = LoadRequired();
  EXPECT_EQ(process->Status(), ProcessStatus::Completed) << process->Error().ToText();
  // The damaged B is fetched again at once, before C has its turn; the 503 sends C back behind A,
  // as with the scripted content.
  EXPECT_EQ(AskedFor(), "DBBCACC");
  EXPECT_EQ(Assets::Get<SceneObject>("Letters/B")->Name(), "the letter B");
  EXPECT_EQ(LoadRequired()->Status(), ProcessStatus::Completed);
  // The second load found everything in place and sent no request for a bundle.
  EXPECT_EQ(AskedFor(), "DBBCACC") << "all is here";
}

TEST_F(ServedBundlesTest, WhatIsNotThereIsAskedForOnce) {
  Answer("D", {{.status = 404}});
  Ref<IBundlesProcess> process = LoadRequired();
  EXPECT_EQ(process->Status(), ProcessStatus::Failed);
  EXPECT_EQ(process->Error().ErrorType, BundleErrorType::NotFound);
  EXPECT_EQ(process->Error().Label, "D");
  // Time enough for a retry to show itself. C and A aren't asked for either, since the failed
  // batch ends the process.
  Seconds(10);
  EXPECT_EQ(AskedFor(), "DB") << "the other one of its batch still comes";
}

TEST_F(ServedBundlesTest, AnAssetIsDownloadedBeforeItIsLoaded) {
  Answer("D", {{.status = 404}});
  std::string failures;
  auto listener = New<Object>();
  service->Events().AssetLoadFailed +=
      {listener, [&](const std::string& label, const BundleLoadError& error) {
         failures += label + ": " + error.ToText();
       }};
  // Loading by name first brings the bundle that holds the asset. The two loads run side by side,
  // and the failure of D leaves A alone.
  auto load = service->LoadAssetAsync<SceneObject>("Letters/A");
  auto fails = service->LoadAssetAsync<SceneObject>("Letters/D");
  WaitUntil([&] { return load.Done() && fails.Done(); }, "both end");
  Ref<AssetHandle<SceneObject>> handle = load.Started()->value.value();
  EXPECT_EQ(handle->Asset()->Name(), "the letter A");
  EXPECT_EQ(handle->ToText(), "AssetHandle(Letters/A, Active)");
  handle->Dispose();
  // A second Dispose does no harm, and the handle gives no asset afterwards.
  handle->Dispose();
  EXPECT_TRUE(handle->IsDisposed());
  EXPECT_FALSE(handle->Asset());
  fails.Started()->seen = true;
  EXPECT_EQ(Describe(fails.Started()->error), "BundleLoadException: HTTP error 404");
  EXPECT_EQ(failures, "Letters/D: [NonRecoverable] NotFound: HTTP error 404 (Label: Letters/D)");
  EXPECT_EQ(AskedFor(), "AD");
}

TEST_F(ServedBundlesTest, TheGameMayEndAmidADownload) {
  service->LoadRequiredAsync().Forget();
  // Waits until the server has been asked for a bundle, so that the end really falls into a
  // download.
  WaitUntil([&] { return !service->ActiveProcesses().empty() && !AskedFor().empty(); }, "one is under way");
  // The service goes first and the engine after it; the test holds when both ends pass without a
  // crash or a hang.
  service = nullptr;
  End();
}
