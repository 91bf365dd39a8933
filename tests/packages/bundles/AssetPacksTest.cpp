#include <gtest/gtest.h>

#include "engine/assets/Catalog.h"
#include "engine/core/Format.h"
#include "engine/sdk/StandIns.h"
#include "engine/storage/Files.h"
#include "packages/bundles/Runtime/PAD/PadDownloadSizeProvider.h"
#include "packages/bundles/Runtime/PAD/PadStallResolver.h"
#include "packages/bundles/Runtime/PAD/PlayAssetDeliveryHelper.h"
#include "tests/driver/Driver.h"

using namespace engine;
using namespace RiruzuraVozav::Bundles;
using namespace RiruzuraVozav::Bundles::PAD;
using Status = sdk::AssetPacks::Status;
using ErrorCode = sdk::AssetPacks::ErrorCode;

namespace {

/// Coast lies in a pack, City in another one and half outside, Start came with the application, Far is in
/// none.
struct Packs {
  Packs() {
    Catalog catalog{.name = "far", .address = "https://far.test/"};
    // Each call makes one bundle with a single file of the same size and a single label, so Coast
    // has 100 + 200 bytes and City 1000 + 2000.
    auto add = [&](const std::string& name, int64_t size, const std::string& label) {
      catalog.bundles.push_back({.name = name,
                                 .file = name + ".zip",
                                 .size = size,
                                 .sha256 = std::string(64, 'a'),
                                 .labels = {label},
                                 .files = {{name + ".json", size}}});
    };
    add("coast1", 100, "Coast");
    add("coast2", 200, "Coast");
    add("city1", 1000, "City");
    add("city2", 2000, "City");
    add("start", 10, "Start");
    add("far", 7, "Far");
    Files::Write(made.path / "Bundles/catalog.json", catalog.ToJson().ToText());
  }
  // The map is written after the providers were fetched from their registries, so they have to
  // read it when they are asked. The second entry is broken on purpose: the city entry behind it
  // must still count. City lists city1 without city2, which makes it a label that lies half in a
  // pack.
  void WriteMap() {
    Files::Write(
        made.path / "Bundles/CustomAssetPacksData.json",
        R"({"Entries":[{"m_AssetPackName":"coast","m_DeliveryType":3,"AssetBundles":["coast1","coast2"]},)"
        R"({"m_AssetPackName":7,"AssetBundles":[broken]},)"
        R"({"m_AssetPackName":"city","m_DeliveryType":2,"AssetBundles":["city1"]},)"
        R"({"m_AssetPackName":"base","m_DeliveryType":1,"AssetBundles":["start"]}]})");
  }
  TemporaryFolder made;
};

// Packs stands before Driver, so the catalog is on disk when the driver starts on that folder, and
// the folder outlives the driver at the end.
class AssetPacksTest : public testing::Test, protected Packs, protected Driver {
 protected:
  AssetPacksTest() : Driver({.madeFolder = made.path}) {
    // The store's sizes match the mapped bundles: 100 + 200 for coast, and for city the 1000 of
    // city1 alone. There is no pack named base here, yet Start has to count as downloaded.
    store.packs["coast"] = {.bytes = 300};
    store.packs["city"] = {.bytes = 1000};
  }
  template <class T>
  T ResultOf(Task<T> task) {
    // The limit has to stay above the 10 seconds that the resolver waits for a silent store.
    WaitUntil([&] { return task.Done(); }, "an answer", 20);
    // A task that ended without a value makes value() throw, so an unexpected error fails the test
    // and doesn't pass for an empty answer.
    return task.Started()->value.value();
  }
  std::string InfoOf(const std::string& label) {
    const std::optional<DownloadInfo> info = ResultOf(sizes->GetDownloadInfoAsync(label));
    return info ? Format("{0} {1}", NameOf(info->Status), info->DownloadSize) : "nothing to say";
  }

  sdk::StandInAssetPacks& store = sdk::StandIns::AssetPacks();
  Ref<IPadDownloadSizeProvider> sizes = PadDownloadSizeProviderRegistry::Provider();
  Ref<IDownloadStallResolver> resolver = DownloadStallResolverRegistry::Resolver();
};

}  // namespace

TEST_F(AssetPacksTest, WithoutPacksTheyHaveNothingToSay) {
  // -1 says that the packs have no answer, unlike 0, which says that they have nothing left to
  // bring.
  EXPECT_EQ(ResultOf(sizes->GetDownloadSizeAsync({"Coast"})), -1);
  EXPECT_EQ(InfoOf("Coast"), "nothing to say");
  const PadBatchResult batch = ResultOf(sizes->GetBatchDownloadSizesAsync({"Coast"}, {{"Coast", {}}}));
  EXPECT_EQ(batch.LabelsNeedingCdnQuery, (std::vector<std::string>{"Coast"}));
  EXPECT_FALSE(ResultOf(resolver->CanSkipDownloadAsync("Coast")));
  EXPECT_EQ(ResultOf(resolver->ResolveAsync("Coast", 0, TimeSpan())), StallResolution::Retry);
  EXPECT_TRUE(store.Calls().empty());
}

TEST_F(AssetPacksTest, TellWhatTheyStillHaveToBring) {
  WriteMap();
  EXPECT_EQ(InfoOf("Coast"), "NotDownloaded 300");
  EXPECT_EQ(InfoOf("City"), "NotDownloaded 1000");
  EXPECT_EQ(InfoOf("Start"), "Downloaded 0");
  EXPECT_EQ(InfoOf("Far"), "nothing to say");
  // 300 for Coast and 1000 for City; Start is already here and Far is in no pack, so both add 0.
  EXPECT_EQ(ResultOf(sizes->GetDownloadSizeAsync({"Coast", "City", "Start", "Far"})), 1300);
  EXPECT_EQ(ResultOf(sizes->GetDownloadSizeAsync({"Start", "Far"})), 0);

  // A path that exists marks the pack as present, and its 300 bytes drop to 0.
  store.packs["coast"].path = made.path;
  EXPECT_EQ(InfoOf("Coast"), "Downloaded 0");
  // Drops the calls recorded so far, so that the check below sees those of the batch alone.
  store.Forget();
  // City shows both sides: 1000 bytes come from its pack, and it is still handed on because city2
  // lies outside. Far has no sizes here, gets 0 and is handed on too.
  const PadBatchResult batch = ResultOf(sizes->GetBatchDownloadSizesAsync(
      {"Coast", "City", "Far"},
      {{"Coast", {{"coast1", 100}, {"coast2", 200}}}, {"City", {{"city1", 1000}, {"city2", 2000}}}}));
  EXPECT_EQ(batch.PadSizes, (std::map<std::string, int64_t>{{"Coast", 0}, {"City", 1000}, {"Far", 0}}));
  EXPECT_EQ(batch.LabelsNeedingCdnQuery, (std::vector<std::string>{"City", "Far"}));
  EXPECT_TRUE(store.Calls().empty()) << "a batch asks no store";

  EXPECT_TRUE(ResultOf(resolver->CanSkipDownloadAsync("Coast")));
  EXPECT_TRUE(ResultOf(resolver->CanSkipDownloadAsync("Start")));
  EXPECT_FALSE(ResultOf(resolver->CanSkipDownloadAsync("City"))) << "half of it lies elsewhere";
  // A path by itself isn't enough: the folder has to exist.
  store.packs["coast"].path = made.path / "gone";
  EXPECT_FALSE(ResultOf(resolver->CanSkipDownloadAsync("Coast")));
}

TEST_F(AssetPacksTest, TheStoreKnowsWhyADownloadStandsStillOrFails) {
  WriteMap();
  // Status and error are judged together. With the status Unknown the error decides: NetworkError
  // gives the same Retry and cancel as a Failed pack, while AccessDenied means to wait and
  // ApiNotAvailable ends it.
  const struct {
    Status status;
    ErrorCode error;
    StallResolution resolution;
    // Whether resolving the stall also cancels the pack at the store.
    bool cancels;
    BundleErrorCategory category;
    BundleErrorType type;
    // The same for classifying a failure, which cancels in more cases: a Canceled pack, for one,
    // is cancelled here but not when a stall is resolved.
    bool cancelsAfterFailure;
  } cases[] = {
      {Status::Completed, ErrorCode::NoError, StallResolution::Complete, false,
       BundleErrorCategory::Recoverable, BundleErrorType::PadTransient, false},
      {Status::WaitingForWifi, ErrorCode::NoError, StallResolution::WaitAndRetry, false,
       BundleErrorCategory::Recoverable, BundleErrorType::Unknown, false},
      {Status::Failed, ErrorCode::NetworkError, StallResolution::Retry, true,
       BundleErrorCategory::Recoverable, BundleErrorType::Unknown, true},
      {Status::Canceled, ErrorCode::NoError, StallResolution::Fail, false, BundleErrorCategory::Recoverable,
       BundleErrorType::PadCancelled, true},
      {Status::Unknown, ErrorCode::AccessDenied, StallResolution::WaitAndRetry, false,
       BundleErrorCategory::Recoverable, BundleErrorType::Unknown, true},
      {Status::Unknown, ErrorCode::NetworkError, StallResolution::Retry, true,
       BundleErrorCategory::Recoverable, BundleErrorType::Unknown, true},
      {Status::Unknown, ErrorCode::ApiNotAvailable, StallResolution::Fail, false,
       BundleErrorCategory::NonRecoverable, BundleErrorType::PadUnavailable, false},
  };
  const auto failure = std::make_exception_ptr(Error("it is unavailable for this application"));
  for (const auto& expected : cases) {
    const std::string what = NameOf(expected.status) + " " + NameOf(expected.error);
    store.packs["coast"].status = expected.status;
    store.packs["coast"].error = expected.error;
    store.Forget();
    EXPECT_EQ(ResultOf(resolver->ResolveAsync("Coast", 0, TimeSpan())), expected.resolution) << what;
    EXPECT_EQ(store.Was("Cancel coast"), expected.cancels) << what;
    // Without this a cancel from resolving would be taken for one from classifying.
    store.Forget();
    const auto error = ResultOf(resolver->TryClassifyProviderFailureAsync(failure, "Coast"));
    EXPECT_EQ(error->Category, expected.category) << what;
    EXPECT_EQ(error->ErrorType, expected.type) << what;
    EXPECT_EQ(store.Was("Cancel coast"), expected.cancelsAfterFailure) << what;
  }
  // The store's state is still that of the last case, so it is the failure itself that gets no
  // verdict here; an empty answer leaves it to others.
  EXPECT_FALSE(
      ResultOf(resolver->TryClassifyProviderFailureAsync(std::make_exception_ptr(Error("404")), "Coast")));
}

TEST_F(AssetPacksTest, AStoreThatDoesNotAnswerIsAskedOnce) {
  WriteMap();
  store.answers = false;
  const double start = Time::Game();
  EXPECT_EQ(ResultOf(resolver->ResolveAsync("Coast", 0, TimeSpan())), StallResolution::Retry);
  // The resolver gives up on the silent store after 10 seconds of game time and answers Retry.
  EXPECT_NEAR(Time::Game() - start, 10, 0.5);
  Task<bool> skips = resolver->CanSkipDownloadAsync("Coast");
  Seconds(1);
  store.packs["coast"].status = Status::Completed;
  store.answers = true;
  EXPECT_TRUE(ResultOf(skips));
  // The skip question took up the request still open from the stall; a second one would make two
  // calls.
  EXPECT_EQ(store.Calls().size(), 1u);

  store.available = false;
  EXPECT_EQ(ResultOf(resolver->ResolveAsync("Coast", 0, TimeSpan())), StallResolution::Retry);
  // With no store to ask, the pack counts as not downloaded with 1 byte, not as complete with 0.
  EXPECT_EQ(InfoOf("Coast"), "NotDownloaded 1");
}
