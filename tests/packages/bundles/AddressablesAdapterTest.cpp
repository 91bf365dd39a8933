/*
 * Checks the adapter that answers size questions, downloads, loads and clears bundles and updates
 * catalogs, working on bundles from a test server. The fixture lays out the storage, starts the
 * engine on its folders and then makes the adapter; a test starts a task and lets frames pass
 * until it ends. The registered size provider is global state: the fixture takes it out, a test
 * may put Packs in its place, and the destructor restores the old one.
 */
#include "packages/bundles/Runtime/Implementation/AddressablesAdapter.h"

#include "engine/assets/RemoteContent.h"
#include "packages/bundles/Runtime/IPadDownloadSizeProvider.h"
#include "packages/bundles/Runtime/SizeInfo.h"
#include "tests/engine/Running.h"
#include "tests/engine/assets/BundleStorage.h"

using namespace engine;
using namespace RiruzuraVozav::Bundles;

namespace {

/// Some of the content comes in packs of a store.
struct Packs final : Object, IPadDownloadSizeProvider {
  // Given back once for a whole list of labels, but for each label of a batch.
  int64_t size = 0;
  // Labels for which a batch also needs the size of the bundles outside the packs.
  std::vector<std::string> others;
  std::map<std::string, BundleSizes> known;
  std::optional<DownloadInfo> info;

  Task<int64_t> GetDownloadSizeAsync(std::vector<std::string>, CancelToken) override { co_return size; }
  Task<PadBatchResult> GetBatchDownloadSizesAsync(std::vector<std::string> labels,
                                                  std::map<std::string, BundleSizes> sizes,
                                                  CancelToken) override {
    known = sizes;
    PadBatchResult result{.LabelsNeedingCdnQuery = others};
    for (const std::string& label : labels) result.PadSizes[label] = size;
    co_return result;
  }
  Task<std::optional<DownloadInfo>> GetDownloadInfoAsync(std::string, CancelToken) override {
    co_return info;
  }
};

struct AddressablesAdapterTest : BundleStorage, Running {
  AddressablesAdapterTest() : Running(content.path, made.path) { RemoteContent::AddRewrite(&Redirect); }
  // The registry outlives the fixture, so the saved provider goes back, or a later test would meet
  // a leftover Packs.
  ~AddressablesAdapterTest() override {
    PadDownloadSizeProviderRegistry::Provider() = store;
    adapter = nullptr;
  }

  // A task that ends with an error leaves the optional empty and gives T(), so a failed call shows
  // as a zero or empty value.
  template <class T>
  T ResultOf(Task<T> task) {
    WaitUntil([&] { return task.Done(); }, "the answer");
    std::optional<T> result;
    // The lambda captures nothing, since a coroutine keeps its parameters but not the lambda
    // object. The task is done by now, so the result is there when the next line reads it.
    [](Task<T> task, std::optional<T>* result) -> Task<> { *result = co_await task; }(task, &result).Forget();
    return result.value_or(T());
  }
  std::string ErrorOf(Task<> task) {
    WaitUntil([&] { return task.Done(); }, "the end");
    std::string text;
    [](Task<> task, std::string* text) -> Task<> {
      try {
        co_await task;
      } catch (const std::exception& error) {
        *text = error.what();
      }
    }(task, &text)
                                              .Forget();
    return text;
  }

  const Ref<IPadDownloadSizeProvider> store =
      std::exchange(PadDownloadSizeProviderRegistry::Provider(), nullptr);
  Ref<AddressablesAdapter> adapter = New<AddressablesAdapter>(1);
  const int64_t moon = Moon().bundle.size, mars = Mars().bundle.size;
};

}  // namespace

TEST_F(AddressablesAdapterTest, SizesCountSharedBundlesOnceAndPacksOnTop) {
  // Far/Moon and Far/Long share one bundle: the total has its size once, while both labels report
  // it in full, so the sizes by label may add up to more than the total.
  SizeInfo size = ResultOf(adapter->GetSizeInfoAsync({"Far/Moon", "Far/Long", "Near"}));
  EXPECT_EQ(size.TotalBytes, moon);
  EXPECT_EQ(size.DownloadBytes, moon);
  EXPECT_EQ(size.ResourceCount, 1);
  EXPECT_EQ(size.PerLabelDownloadBytes,
            (std::map<std::string, int64_t>{{"Far/Moon", moon}, {"Far/Long", moon}, {"Near", 0}}));
  EXPECT_TRUE(ResultOf(adapter->GetSizeInfoAsync({})).Labels.empty());
  EXPECT_EQ(ResultOf(adapter->GetDownloadInfoAsync("Mars")).DownloadSize, mars);
  EXPECT_TRUE(ResultOf(adapter->GetDownloadInfoAsync("Near")).IsDownloaded());

  std::map<std::string, SizeInfo> batch =
      ResultOf(adapter->GetBatchSizeInfoAsync({"Far/Moon", "Nowhere", "Far", "Near"}));
  // Checked before batch is indexed, because operator[] would add an entry for a label that is
  // missing.
  EXPECT_EQ(batch.size(), 3u) << "what no catalog has is left out";
  EXPECT_EQ(batch["Far"].DownloadBytes, moon + mars);
  EXPECT_EQ(batch["Far"].ResourceCount, 2);
  EXPECT_TRUE(batch["Near"].IsFullyCached());

  auto packs = New<Packs>();
  PadDownloadSizeProviderRegistry::Provider() = packs;
  // With -1 the sum is mars + max(0, -1) = mars, so a provider without an answer doesn't make the
  // download smaller.
  for (int64_t extra : {-1, 0, 100'000'000}) {
    packs->size = extra;
    size = ResultOf(adapter->GetSizeInfoAsync({"Mars"}));
    EXPECT_EQ(size.DownloadBytes, mars + std::max<int64_t>(0, extra));
    EXPECT_EQ(size.TotalBytes, size.DownloadBytes);
  }
  packs->size = 7;
  packs->others = {"Mars"};
  packs->info = DownloadInfo::Unknown("the store sleeps");
  // Far/Moon is left to the packs, so 7 bytes are its whole download; Mars is also named in others
  // and gets its bundle on top, mars + 7.
  batch = ResultOf(adapter->GetBatchSizeInfoAsync({"Far/Moon", "Mars"}));
  EXPECT_EQ(packs->known["Mars"], (IPadDownloadSizeProvider::BundleSizes{{"Mars", mars}}));
  EXPECT_EQ(batch["Far/Moon"].DownloadBytes, 7);
  EXPECT_EQ(batch["Far/Moon"].TotalBytes, moon);
  EXPECT_EQ(batch["Mars"].DownloadBytes, mars + 7);
  EXPECT_EQ(ResultOf(adapter->GetDownloadInfoAsync("Mars")).StatusReason, "the store sleeps");
}

TEST_F(AddressablesAdapterTest, DownloadsOneAfterTheOtherAndGivesThePlaceBack) {
  auto first = adapter->InitializeAsync(), second = adapter->InitializeAsync();
  EXPECT_EQ(ErrorOf(first) + ErrorOf(second), "");
  // The adapter doesn't try again by itself: the 503 reaches the caller, and the next download of
  // Moon gets the archive.
  server.Answer("/Moon.zip", std::vector<TestServer::Reply>{{.status = 503}, {.body = Moon().archive}});
  EXPECT_EQ(ErrorOf(adapter->DownloadDependenciesAsync("Moon")), "HTTP error 503");

  std::vector<float> progress;
  CancelSource source;
  auto moonComes = adapter->DownloadDependenciesAsync("Moon", [&](float now) { progress.push_back(now); });
  auto waits = adapter->DownloadDependenciesAsync("Mars", {}, source.Token());
  auto marsComes = adapter->DownloadDependenciesAsync("Mars");
  // Lets the moon start and the cancellable download queue up, so that the cancel hits one that is
  // still waiting.
  Frames(1);
  source.Cancel();
  EXPECT_EQ(ErrorOf(waits), "cancelled");
  WaitUntil([&] { return BundlesAskedFor() == 2; }, "the second request for the moon, and none for Mars");
  // Mars still comes although the cancelled download queued before it; a place that wasn't given
  // back would block it.
  EXPECT_EQ(ErrorOf(moonComes) + ErrorOf(marsComes), "");
  EXPECT_EQ(progress.back(), 1);
  EXPECT_EQ(BundlesAskedFor(), 3);

  progress.clear();
  EXPECT_EQ(ErrorOf(adapter->DownloadDependenciesAsync("Moon", [&](float now) { progress.push_back(now); })),
            "");
  // What is already here reports a single 1 and no steps between.
  EXPECT_EQ(progress, std::vector<float>{1});

  Handle<Object> handle = ResultOf(adapter->LoadAssetAsync("Far/Moon", TypeOf<SceneObject>()));
  EXPECT_EQ(As<SceneObject>(handle.Result())->Name(), "384 thousand km");
  // The handle keeps the bundle in use, so clearing is refused until it is released.
  EXPECT_FALSE(ResultOf(adapter->ClearCacheAsync("Moon")));
  handle.Release();
  EXPECT_TRUE(ResultOf(adapter->ClearCacheAsync("Moon")));
  EXPECT_FALSE(ResultOf(adapter->ClearCacheAsync("")));
  EXPECT_FALSE(ResultOf(adapter->GetDownloadInfoAsync("Moon")).IsDownloaded());
}

TEST_F(AddressablesAdapterTest, CountsTheCatalogsThatAreNewer) {
  EXPECT_EQ(ResultOf(adapter->UpdateCatalogsAsync()), 0);
  // While nothing is newer, the small hash file is enough and the catalog itself isn't fetched.
  for (const auto& request : server.Requests()) EXPECT_EQ(request.target, "/catalog.hash");
  Offer(Moon("a bit farther"));
  EXPECT_EQ(ResultOf(adapter->UpdateCatalogsAsync()), 1);
  // The newer catalog has been taken over by the call before, so it doesn't count twice.
  EXPECT_EQ(ResultOf(adapter->UpdateCatalogsAsync()), 0);
}
