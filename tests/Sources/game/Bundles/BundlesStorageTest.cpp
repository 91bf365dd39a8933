// Where bundles come from, whether that can be reached, and when their catalogues are fetched anew.
#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/Common/Update/UpdatesSystem.h"
#include "Sources/game/Bundles/BundlesStorageReachabilityMonitor.h"
#include "Sources/game/Bundles/BundlesStorageURLProvider.h"
#include "Sources/game/Bundles/CatalogUpdateTriggerService.h"
#include "engine/assets/Assets.h"
#include "engine/host/Device.h"
#include "engine/tasks/Wait.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"
#include "tests/engine/Running.h"
#include "tests/support/ScriptedBundles.h"
#include "tests/support/TestServer.h"

using namespace engine;
using namespace Ortavia;
using namespace Ortavia::Velodash;
using namespace RiruzuraVozav::Bundles;

// Checks where bundles are fetched from, how the monitor notices that the storage is gone or back,
// and when the catalogues are fetched again. The fixture creates the update layers before a test
// makes anything that may need them. A local server and scripted catalogues play the outside
// world, and the tests move the clock on themselves with Frames and Seconds.
struct BundlesStorageTest : Running {
  BundlesStorageTest() { UpdateLayersManager::Create(UpdatesSystem::Instance()); }
};

TEST_F(BundlesStorageTest, AnotherAddressTakesThePlaceOfTheOneInTheCatalog) {
  using Provider = BundlesStorageURLProvider;
  const std::string usual = Provider::DefaultBundlesStorageURL;
  auto listener = New<Object>();
  std::string told;
  Provider::BundlesStorageURLChanged() +=
      {listener, [&](const std::string& address) { told += address + " "; }};
  // The order matters, as each case starts from the address that the last one left. Spaces are cut
  // off and a missing slash is added, so the third address equals the second and tells nothing. A
  // blank one returns to the usual address, and the empty one after it changes nothing more.
  const struct {
    std::string address, now, told;
  } cases[] = {{usual, usual, ""},
               {" http://127.0.0.1:1/levels ", "http://127.0.0.1:1/levels/", "http://127.0.0.1:1/levels/ "},
               {"http://127.0.0.1:1/levels/", "http://127.0.0.1:1/levels/", ""},
               {"http://127.0.0.1:2/", "http://127.0.0.1:2/", "http://127.0.0.1:2/ "},
               {" ", usual, usual + " "},
               {"", usual, ""}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.address);
    Provider::SetBundlesStorageURLOverride(c.address);
    EXPECT_EQ(Provider::BundlesStorageURL(), c.now);
    EXPECT_EQ(std::exchange(told, ""), c.told);
    // Only the usual address at the front is replaced. Moon.zip moves to the new storage, while a
    // name without that address stays as it is.
    EXPECT_EQ(Provider::CustomResourceLocationTransform({.source = usual + "Moon.zip"}), c.now + "Moon.zip");
    EXPECT_EQ(Provider::CustomResourceLocationTransform({.source = "Near.json"}), "Near.json");
  }
}

TEST_F(BundlesStorageTest, TheStorageIsAskedNowAndThen) {
  TestServer server;
  server.Answer("/reachability.test", {.body = "ok"});
  auto monitor = New<BundlesStorageReachabilityMonitor>(server.Address("/"));
  std::string told;
  monitor->BundleStorageReachabilityHasChanged += {monitor, [&](bool now) { told += now ? '+' : '-'; }};
  auto isAsked = [&](size_t times) {
    // Two frames, so that a request which is just being sent is counted too.
    Frames(2);
    return server.Requests().size() == times;
  };
  monitor->Enable();
  WaitUntil([&] { return told == "+"; }, "the answer");
  // The moment of the first answer, from which the time to the next question is measured.
  const double asked = Time::Real();
  Seconds(80, 1);
  EXPECT_TRUE(isAsked(1));
  server.Answer("/reachability.test", {.status = 503});
  // Goes on to 91 seconds after the first answer. The next question wasn't due at 80, and must
  // have come by about now.
  Seconds(91 - (Time::Real() - asked), 1);
  WaitUntil([&] { return told == "+-"; }, "the next answer");
  EXPECT_TRUE(isAsked(2));
  server.Answer("/reachability.test", {.body = "ok"});
  // After a failure it asks again much sooner: not within 10 seconds, but by about 16.
  Seconds(10, 1);
  EXPECT_TRUE(isAsked(2));
  Seconds(6, 1);
  WaitUntil([&] { return told == "+-+"; }, "it is back");

  DeviceProfile offline = Device::Profile();
  offline.network = Reachability::None;
  Device::SetProfile(offline);
  Frames(1);
  // A device without a network needs no question: the change is told within a frame.
  EXPECT_EQ(told, "+-+-");
  Seconds(100, 1);
  // Still 3 after 100 seconds, so nothing is asked while there is no network.
  EXPECT_TRUE(isAsked(3));
  monitor->Disable();
  TakeLog();
}

namespace {

/// Catalogs whose updates take so long, and fail so often.
struct Catalogs final : ScriptedBundles {
  double seconds = 0;
  int failures = 0;
  std::string asked;

  Task<int> UpdateCatalogsAsync(bool forced, CancelToken token) override {
    // Noted before the waiting and the failing, so attempts that are cut off count as well.
    asked += forced ? '!' : '.';
    if (seconds > 0) co_await Delay(seconds, token);
    if (failures-- > 0) throw Error("no luck");
    co_return 1;
  }
};

}  // namespace

TEST_F(BundlesStorageTest, CatalogsAreFetchedAnewWhenTheServerSaysSo) {
  DeviceProfile device = Device::Profile();
  // The rows build on each other. 7 is just noted, 9 is higher and forces an update. 3 doesn't
  // lower the mark, so 8 forces nothing. A new version begins anew: 20 is noted, 21 forces. A 0
  // counts as noted too, which is why 1 forces after it.
  const struct {
    const char* version;
    int clearAll;
    bool isForced;
  } starts[] = {{"1.0", 7, false}, {"1.0", 7, false}, {"1.0", 9, true},   {"1.0", 9, false},
                {"1.0", 3, false}, {"1.0", 8, false}, {"1.1", 20, false}, {"1.1", 21, true},
                {"1.2", 0, false}, {"1.2", 1, true}};
  for (const auto& start : starts) {
    device.version = start.version;
    Device::SetProfile(device);
    // A new service for each row, so the last number has to be kept outside the object.
    EXPECT_EQ(New<CatalogUpdateTriggerService>(nullptr)->CheckShouldForceCatalogUpdate(start.clearAll),
              start.isForced)
        << start.version << " " << start.clearAll;
  }
}

TEST_F(BundlesStorageTest, TheStartWaitsForCatalogsOnlySoLong) {
  // A failure costs a pause of 1 second, even after the last attempt: 3 failures take 3 seconds.
  // With 2 retries there are up to 3 attempts. Where an update takes 99 seconds, each attempt is
  // cut off after 5 and the budget of 10 ends it after two.
  const struct {
    double takes;
    int failures, retries;
    double seconds;
    std::string asked, last;
  } cases[] = {
      {0, 0, 2, 0, "!", "Catalog update done (attempt 1, 1 updated)"},
      {0, 1, 2, 1, "!!", "Catalog update done (attempt 2, 1 updated)"},
      {0, 9, 0, 1, "!", "Catalog update exhausted 1 attempts, continuing on cached catalog"},
      {0, 9, 2, 3, "!!!", "Catalog update exhausted 3 attempts, continuing on cached catalog"},
      {99, 0, 2, 10, "!!", "Catalog update gave up after 10s budget, continuing on cached catalog"},
  };
  using Log = RiruzuraVozav::Base::DecoratedLogger;
  auto logger = New<Log>(Log::DefaultFormat(), Log::DefaultTimeFormat());
  for (const auto& c : cases) {
    SCOPED_TRACE(c.last);
    // Throws away what the case before has logged, so its last line can't be found in this one.
    TakeLog();
    auto catalogs = New<Catalogs>();
    catalogs->seconds = c.takes;
    catalogs->failures = c.failures;
    const double start = Time::Real();
    Task<> update =
        New<CatalogUpdateTriggerService>(logger)->TryUpdateCatalogsAsync(catalogs, true, 10, 5, c.retries);
    WaitUntil([&] { return update.Done(); }, "the start goes on", 20);
    // Measures the whole wait, pauses included, since that is what the start of the game is held
    // up by.
    EXPECT_NEAR(Time::Real() - start, c.seconds, 0.2);
    EXPECT_EQ(catalogs->asked, c.asked);
    EXPECT_NE(TakeLog().find("[CatalogTrigger] " + c.last), std::string::npos);
  }
}
