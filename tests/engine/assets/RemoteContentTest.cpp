/*
 * Checks the download, caching, updating and clearing of content that does not come with the
 * application. A fixture joins a running application with a storage of bundles and a test server,
 * and a rewrite sends the requests for bundles there. Most tests start a task, run it to its end
 * through ErrorOf and then compare what the catalog, the assets and the cache folder say.
 * CatalogTest needs no application and only reads altered catalog texts. The last part runs a
 * second program that downloads and clears without end, kills it, and starts on the folder which
 * it left.
 */
#include "engine/assets/RemoteContent.h"

#include "engine/assets/BundleCache.h"
#include "engine/assets/Catalog.h"
#include "engine/host/Application.h"
#include "tests/engine/Running.h"
#include "tests/engine/assets/BundleStorage.h"
#include "tests/support/KilledProgram.h"
#include "tests/support/RunFrames.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

// BundleStorage comes first among the bases because Running is built from its content and made
// folders, and bases are built in the order in which they are listed.
struct RemoteContentTest : BundleStorage, Running {
  RemoteContentTest() : Running(content.path, made.path) {
    RemoteContent::AddRewrite(&BundleStorage::Redirect);
  }
  void Restart() {
    End();
    Start();
    RemoteContent::AddRewrite(&BundleStorage::Redirect);
  }
  // Gives the message of the error with which a task ended, or an empty string when it succeeded.
  // A task reports its error where it is awaited, so a small coroutine awaits it and catches.
  template <class T>
  std::string ErrorOf(Task<T> task) {
    // The task must be done before it is awaited: the coroutine below then runs through at once
    // and has written to the local text before that is returned. It takes the task and the pointer
    // as parameters, not captures, because parameters live in the coroutine's own frame while the
    // lambda is gone after the statement.
    WaitUntil([&] { return task.Done(); }, "the end");
    std::string text;
    [](Task<T> task, std::string* text) -> Task<> {
      try {
        (void)co_await task;
      } catch (const std::exception& error) {
        *text = error.what();
      }
    }(task, &text)
                                               .Forget();
    return text;
  }
  void Download(const std::string& key) { ASSERT_EQ(ErrorOf(RemoteContent::Download(key)), ""); }
  static std::string Words(std::string_view address) {
    Ref<SceneObject> found = Assets::Get<SceneObject>(address);
    return found ? found->Name() : "";
  }
};

}  // namespace

TEST_F(RemoteContentTest, ArrivesIsFoundLikeOtherContentAndSurvivesARestart) {
  EXPECT_FALSE(Assets::Exists("Far/Moon"));
  EXPECT_TRUE(RemoteContent::Knows("Far/Moon"));
  const int64_t size = BundleStorage::Moon().bundle.size;
  for (const char* key : {"Far/Moon", "Moon"}) EXPECT_EQ(RemoteContent::DownloadSize({key}), size) << key;
  // Keys may overlap: the whole of Far includes what Far/Moon needs, yet the sum is one Moon and
  // one Mars, so a bundle reached by several keys counts once.
  EXPECT_EQ(RemoteContent::DownloadSize({"Far/Moon", "Far/Long", "Far"}), size + Mars().bundle.size);
  // Near comes with the application, so there is nothing to download, whereas an unknown key is an
  // error and not a size of 0.
  EXPECT_EQ(RemoteContent::DownloadSize({"Near"}), 0);
  EXPECT_THROW(RemoteContent::DownloadSize({"Far/Pluto"}), UnknownKey);
  ASSERT_EQ(RemoteContent::Locate({"Far/Moon"}).size(), 1u);
  EXPECT_EQ(RemoteContent::Locate({"Far/Moon"})[0].dependencies.at(0).source, "https://far.test/Moon.zip");

  float progress = -1;
  bool isRising = true;
  // The exchange stores the new value and gives back the one before, so each report is compared
  // with its predecessor. Equal reports are allowed, and -1 lets the first one be 0.
  auto onProgress = [&](float now) { isRising &= std::exchange(progress, now) <= now; };
  ASSERT_EQ(ErrorOf(RemoteContent::Download("Far/Moon", onProgress)), "");
  EXPECT_TRUE(isRising);
  EXPECT_EQ(progress, 1);
  // The first round looks at the run that downloaded, the second at one that was restarted and
  // initialized. The count of requests stays 1 although Download is called again, which shows that
  // the bundle came from the cache.
  for (int start = 0; start < 2; ++start) {
    EXPECT_EQ(RemoteContent::DownloadSize({"Moon"}), 0);
    EXPECT_EQ(Words("Far/Moon"), "384 thousand km");
    EXPECT_EQ(Words("Near"), "2 km");
    EXPECT_EQ(Assets::Locate("Far/Moon").at(0).source, "Far/Moon.json");
    EXPECT_EQ(BundlesAskedFor(), 1);
    Restart();
    EXPECT_EQ(ErrorOf(RemoteContent::Initialize()), "");
    Download("Moon");
  }
}

TEST_F(RemoteContentTest, SaysWhatWentWrongAndLeavesNothingBehind) {
  const std::string whole = BundleStorage::Moon().archive;
  std::string changed = whole;
  // One bit in the middle changes and the length stays the same, so this damage can't be noticed
  // by size alone; the next two cases are a byte too long and a byte too short.
  changed[changed.size() / 2] ^= 1;
  const struct {
    TestServer::Reply reply;
    std::string error;
  } cases[] = {{{.body = changed}, "DataProcessingError: a bundle came damaged"},
               {{.body = whole + "!"}, "DataProcessingError: a bundle came damaged"},
               {{.body = whole.substr(1)}, "DataProcessingError: a bundle came damaged"},
               {{.body = whole, .trouble = TestServer::Trouble::Cut}, "the connection was lost"},
               {{.status = 404}, "HTTP error 404"},
               {{.status = 503}, "HTTP error 503"}};
  // The cases share one key and one cache folder, so a leftover of one failure would show in the
  // checks after it. The good answer at the end proves that a failed key can be asked for again.
  for (const auto& [reply, error] : cases) {
    server.Answer("/Moon.zip", reply);
    EXPECT_EQ(ErrorOf(RemoteContent::Download("Moon")), error);
    EXPECT_FALSE(Assets::Exists("Far/Moon"));
    EXPECT_TRUE(fs::is_empty(BundleCache::Folder())) << error;
  }
  EXPECT_EQ(ErrorOf(RemoteContent::Download("Pluto")), "Invalid key: no catalog has it");
  server.Answer("/Moon.zip", {.body = whole});
  Download("Moon");
  EXPECT_EQ(Words("Far/Moon"), "384 thousand km");
}

TEST_F(RemoteContentTest, ANewerCatalogBringsANewVersionWhichReplacesTheOldOneWhole) {
  // Runs the search to its end and hands out the names of the catalogs that have something newer;
  // empty means up to date.
  auto newer = [&] {
    auto search = RemoteContent::FindNewerCatalogs();
    WaitUntil([&] { return search.Done(); }, "the answer");
    std::vector<std::string> found;
    [](Task<std::vector<std::string>> search,
       std::vector<std::string>* found) -> Task<> { *found = co_await search; }(search, &found).Forget();
    return found;
  };
  Download("Moon");
  EXPECT_TRUE(newer().empty());
  Offer(BundleStorage::Moon("a bit farther"));
  ASSERT_EQ(newer(), std::vector<std::string>{"far"});
  ASSERT_EQ(ErrorOf(RemoteContent::UpdateCatalogs({"far"})), "");
  EXPECT_TRUE(newer().empty());
  // The new catalog is in force here but its bundle has not come: there is something to download
  // while the old bundle still answers, before and after a restart.
  EXPECT_GT(RemoteContent::DownloadSize({"Moon"}), 0);
  for (int start = 0; start < 2; ++start) {
    EXPECT_EQ(Words("Far/Moon"), "384 thousand km") << "until the new one has come";
    Restart();
    EXPECT_EQ(ErrorOf(RemoteContent::Initialize()), "");
  }
  EXPECT_GT(RemoteContent::DownloadSize({"Moon"}), 0);
  Download("Moon");
  EXPECT_EQ(Words("Far/Moon"), "a bit farther");

  Restart();
  EXPECT_EQ(Words("Far/Moon"), "a bit farther");
  EXPECT_EQ(ErrorOf(RemoteContent::Initialize()), "");
  EXPECT_EQ(std::distance(fs::directory_iterator(BundleCache::Folder()), {}), 3)
      << "a catalog, what it replaced, and a bundle";

  // The text breaks off after its first brace, so the update fails, and the content that was there
  // must go on working.
  server.Answer("/catalog.json", {.body = "{"});
  EXPECT_EQ(ErrorOf(RemoteContent::UpdateCatalogs({"far"})), "the catalog came damaged");
  EXPECT_EQ(Words("Far/Moon"), "a bit farther");
}

TEST_F(RemoteContentTest, ABundleStaysWhileAHandleOfItIsHeld) {
  Download("Moon");
  auto first = Assets::Load<SceneObject>("Far/Moon"), second = Assets::Load<SceneObject>("Far/Moon");
  Frames(1);
  // ClearCache also ends when it could not remove the bundle, so the answer is taken from whether
  // the content still exists. Two handles are held, and releasing one of them is not enough.
  auto clear = [&] {
    auto clearing = RemoteContent::ClearCache("Moon");
    WaitUntil([&] { return clearing.Done(); }, "the cache is clear");
    return !Assets::Exists("Far/Moon");
  };
  EXPECT_FALSE(clear());
  first.Release();
  EXPECT_FALSE(clear());
  second.Release();
  EXPECT_TRUE(clear());
  EXPECT_GT(RemoteContent::DownloadSize({"Moon"}), 0);
  EXPECT_TRUE(fs::is_empty(BundleCache::Folder()));
  Download("Moon");
  EXPECT_EQ(Words("Far/Moon"), "384 thousand km");
}

TEST_F(RemoteContentTest, WhoWaitsForTheSameBundleSharesItsDownload) {
  // The delay keeps the download under way while two callers wait for it. Cancelling one ends that
  // caller's wait, and the other still gets the bundle from the same single request.
  server.Answer("/Moon.zip", {.body = BundleStorage::Moon().archive, .delay = 0.1});
  CancelSource source;
  auto one = RemoteContent::Download("Moon", {}, source.Token()), other = RemoteContent::Download("Far/Moon");
  Frames(2);
  source.Cancel();
  EXPECT_EQ(ErrorOf(one), "cancelled");
  EXPECT_EQ(ErrorOf(other), "");
  EXPECT_EQ(BundlesAskedFor(), 1);

  // The replies are given in turn: the first request for Mars hangs, the second is answered. After
  // the cancelled one, a new Download must therefore make a request of its own.
  server.Answer("/Mars.zip", std::vector<TestServer::Reply>{{.trouble = TestServer::Trouble::Silence},
                                                            {.body = Mars().archive}});
  // A cancelled source stays cancelled, so the second half needs a fresh one.
  source = CancelSource();
  one = RemoteContent::Download("Mars", {}, source.Token());
  server.Requests(2);
  source.Cancel();
  EXPECT_EQ(ErrorOf(one), "cancelled");
  one = {};
  Download("Mars");  // not the one that hangs
}

TEST(CatalogTest, TrustsNoName) {
  const std::string good = BundleStorage::Text(BundleStorage::Moon());
  // The unchanged text has to be read correctly first, otherwise the errors below could come from
  // something other than the change.
  EXPECT_EQ(Catalog::Parse(good).bundles.at(0), BundleStorage::Moon().bundle);
  const std::pair<std::string, std::string> changes[] = {
      {R"("Moon")", R"("..")"},
      {R"("Moon")", R"("../Moon")"},
      {R"("Moon")", R"("Mars")"},
      {R"("Moon.zip")", R"("/etc/passwd")"},
      {"Far/Moon.json", "../../data/profile.json"},
      {"Far/Moon.json", "/tmp/Moon.json"},
      {"Far/Moon.json", "Far/../Moon.json"},
      {"Far/Moon.json", "Shaders/Moon.glsl"},
      {"Far/Moon.json", "Moon.so"},
      {BundleStorage::Moon().bundle.sha256,
       "../../../../../../../../../../../../../../../../../../../../aaaa"},
      {R"("https://far.test/")", R"("")"}};
  // Each change starts from the good text and replaces the first place where the words stand.
  // Words that aren't found make replace throw outside the expectation, so an outdated entry fails
  // the test.
  for (const auto& [what, with] : changes) {
    std::string bad = good;
    bad.replace(bad.find(what), what.size(), with);
    EXPECT_THROW(Catalog::Parse(bad), json::Error) << with;
  }
}

// ---- A program that is killed ----

static void StartIn(const fs::path& folder, const BundleStorage& storage) {
  // The data folder is the caller's and not the storage's, so that what one program cached is
  // there for the next.
  Application::Start({.window = false,
                      .picture = false,
                      .dataFolder = folder,
                      .contentFolder = storage.content.path,
                      .madeFolder = storage.made.path});
  RemoteContent::AddRewrite(&BundleStorage::Redirect);
}

TEST(KilledProgram, DownloadsAgainAndAgain) {
  // Without a folder from the program that started it there is nothing to do, and the test must
  // return, since the loop below ends only by a kill.
  std::optional<fs::path> folder = KilledProgram::Folder();
  if (!folder) return;
  BundleStorage storage;
  StartIn(*folder, storage);
  int64_t frames = 0;
  // Runs frames until the task is done and tells the count after each, so whoever kills the
  // program can follow how far it is.
  auto finish = [&](auto task) {
    while (!task.Done()) {
      FrameLoop::RunFrame();
      KilledProgram::Tell(++frames);
    }
  };
  for (;;) {
    finish(RemoteContent::Download("Far"));
    finish(RemoteContent::ClearCache("Far"));
  }
}

// Kills the program at varying moments and checks after each that a bundle is either there whole
// or not at all. The folder outlives the rounds, so each program starts on what the one before it
// left. The random numbers are seeded with the count and repeat from run to run.
static void KillAndDownload(int times) {
  TemporaryFolder folder;
  std::minstd_rand random(times);
  int whole = 0;
  // How far it gets depends on the machine: until some were whole and some weren't.
  for (int i = 0; i < times || whole == 0 || whole == i; ++i) {
    // With 10 times, ten whole results in a row don't end the loop, as whole equals i; if the
    // eleventh is not whole, it ends with 10 of 11. The limit of 300 rounds keeps it from going on
    // forever.
    ASSERT_LT(i, 30 * times) << whole << " were whole";
    ASSERT_GT(KilledProgram::Run("KilledProgram.DownloadsAgainAndAgain", folder.path, random), 0);
    BundleStorage storage;
    StartIn(folder.path, storage);
    const bool isHere = Assets::Exists("Far/Moon");
    whole += isHere;
    // Both answers must agree: content that is found has nothing left to download, and content
    // that is missing has.
    ASSERT_EQ(isHere, RemoteContent::DownloadSize({"Moon"}) == 0);
    auto download = RemoteContent::Download("Far");
    ASSERT_TRUE(RunFramesUntil([&] { return download.Done(); }));
    ASSERT_EQ(Assets::Get<SceneObject>("Far/Moon")->Name(), "384 thousand km");
    ASSERT_EQ(Assets::Get<SceneObject>("Far/Mars")->Name(), "225 million km");
    Application::End();
  }
}
TEST(KilledProgram, FindsTheRightFilesAfterADownload) { KillAndDownload(10); }
TEST(KilledProgram, LongFindsTheRightFilesAfterADownload) { KillAndDownload(100); }

}  // namespace engine
