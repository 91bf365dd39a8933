#include "engine/sdk/StandIns.h"

#include "engine/tasks/Wait.h"
#include "tests/engine/Running.h"

namespace engine::sdk {

template <class T>
static T ResultOf(const Task<T>& task) {
  // Reads the value without waiting. A task that isn't done throws, so a test that let too few
  // frames pass fails with a clear reason.
  return task.Done() ? *task.Started()->value : throw StateError("it still waits");
}

class StandInsTest : public Running {
 protected:
  std::string heard;
  Ref<Object> ear = New<Object>();
  template <class... Args>
  Action<Args...> Hear(std::string what) {
    // The arguments of the event are ignored, so one helper fits events of different signatures.
    // The template arguments at the call choose the signature.
    return {ear, [this, what](Args...) { heard += what + " "; }};
  }
};

TEST_F(StandInsTest, ARewardedAdIsAnsweredOnceWhateverHappens) {
  StandInAds& ads = StandIns::Ads();
  ads.Rewarded += Hear<const AdInfo&>("reward");
  ads.Hidden += Hear<const AdInfo&>("hidden");
  ads.ShowFailed += Hear<const AdInfo&, const AdFailure&>("failed");
  ads.LoadFailed += Hear<const AdInfo&, const AdFailure&>("empty");
  struct {
    const char* what;
    bool fills;
    StandInAds::Outcome outcome;
    // The words in the order in which they must come: the reward is given before the ad is hidden.
    // Without a fill, first the load fails and then the show.
    const char* heard;
  } cases[] = {{"watched", true, StandInAds::Outcome::Watched, "reward hidden "},
               {"left", true, StandInAds::Outcome::ClosedEarly, "hidden "},
               {"broken", true, StandInAds::Outcome::Failed, "failed "},
               {"no fill", false, StandInAds::Outcome::Watched, "empty failed "}};
  for (auto& c : cases) {
    heard.clear();
    ads.fills = c.fills;
    ads.outcome = c.outcome;
    ads.Load(AdFormat::Rewarded, "unit");
    Seconds(1);
    // In the last case this must be false, so no ad of an earlier case may still be ready.
    EXPECT_EQ(ads.IsReady(AdFormat::Rewarded, "unit"), c.fills);
    // Shown even if nothing is ready, because the caller must get an answer then too.
    ads.Show(AdFormat::Rewarded, "unit", "x2");
    Seconds(10);
    EXPECT_EQ(heard, c.heard) << c.what;
  }
}

TEST_F(StandInsTest, TheStoreIsClosedUntilADeveloperOpensIt) {
  StandInPurchases& store = StandIns::Purchases();
  store.Connect({{.id = "coins", .usual = {.price = Decimal::Parse("4.99"), .currency = "EUR"}}});
  Frames(3);
  // The store connected while available was still unset, so even a product it was told of can't be
  // bought.
  Task<PurchaseResult> closed = store.Buy("coins");
  Frames(3);
  EXPECT_EQ(ResultOf(closed), PurchaseResult::NotAvailable);
  store.available = true;
  store.Connect({{.id = "coins"}, {.id = "noads", .consumable = false}});
  Frames(3);
  // Both are asked before a frame passes, so two purchases are under way at once.
  Task<PurchaseResult> bought = store.Buy("noads"), unknown = store.Buy("?");
  Frames(3);
  EXPECT_EQ(ResultOf(bought), PurchaseResult::Bought);
  EXPECT_EQ(ResultOf(unknown), PurchaseResult::NotAvailable);
  // The products keep the order of Connect, so index 1 is "noads". It isn't consumable and stays
  // owned once bought.
  EXPECT_TRUE(store.Products()[1].owned);
}

TEST_F(StandInsTest, AnAlertWaitsForItsButton) {
  StandIns::Alerts().answer = -1;
  Task<int> pressed =
      AlertDialogs::Current().Show({.title = "No connection", .buttons = {"Retry", "", "Quit"}});
  Frames(100);
  EXPECT_FALSE(pressed.Done());
  EXPECT_EQ(StandIns::Alerts().Open().size(), 1u);
  // Buttons count from zero over the whole list, so 2 is "Quit".
  StandIns::Alerts().Press(2);
  EXPECT_EQ(ResultOf(pressed), 2);
  EXPECT_TRUE(StandIns::Alerts().Open().empty());
}

TEST_F(StandInsTest, PermissionsArePendingBeforeTheyAreGranted) {
  Notifications& notifications = Notifications::Current();
  notifications.RequestPermission();
  // Asked in the same frame as the request: a game has to cope with this state in between.
  EXPECT_EQ(notifications.PermissionStatus(), Notifications::Permission::Pending);
  Frames(2);
  EXPECT_EQ(notifications.PermissionStatus(), Notifications::Permission::Allowed);
}

}  // namespace engine::sdk
