/*
 * Checks which view appears at a trigger, how often, and how a race waits for it. The tests give
 * PopupPriorityParameters their priorities and limits, and the service runs features that note
 * their names in one string and stay open until the test closes them. Closing one lets the next in
 * line appear, so the string shows the order and the callback the result of the whole chain. What
 * was shown is stored in the player's profile and outlives the service, which is why building a
 * new service stands for a restart.
 */
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BossGameData.h"
#include "Sources/game/PlayerProfile/Records/ViewProcessorStateStorageData.h"
#include "Sources/game/UI/PrioritiesManager/ViewTriggerService.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"
#include "tests/engine/Running.h"

using namespace engine;
using namespace Ortavia;
using namespace Ortavia::Velodash;

namespace {

// Empty types: the views are told apart by their type information alone. News has a priority, but
// no feature ever shows it.
struct Offer {};
struct Gift {};
struct News {};

struct ServerClock : Object, ITimeProvider {
  // The starting time is fixed, because one test compares the stored text of this very moment.
  // Time moves on only when a test adds to it.
  int64_t now = 1'700'000'000;
  Event<> received;
  int64_t UnixTime() const override { return now; }
  engine::DateTime DateTime() const override { return engine::DateTime::FromUnixSeconds(now); }
  bool IsTimeReceived() const override { return true; }
  Event<>& OnTimeReceived() override { return received; }
};

/// Notes its name, and is closed by the test.
struct Feature : Object, IViewExecutor {
  // Refers to the string of the fixture, so both features write into one record and a test may
  // clear it at any time.
  Feature(const TypeInfo& type, std::string& seen) : type(type), seen(seen) {}
  const TypeInfo& type;
  std::string& seen;
  Completion<bool> gone;
  bool explains = false;
  // Ends the running view. The value is the view's answer whether it was shown, and only a view
  // that was shown counts towards limits.
  void Close(bool wasShown) { gone.Set(wasShown); }
  bool HasToExplain() const override { return explains; }
  const TypeInfo& GetViewType() const override { return type; }
  Task<bool> ExecuteView() override {
    seen += std::string(type.name) + " ";
    // Each run gets a fresh completion, so the same feature can appear again after it has been
    // closed.
    return gone = {};
  }
};

class ViewTriggersTest : public Running {
 protected:
  ViewTriggersTest() {
    PlayerProfile::Load(RiruzuraVozav::Base::MakeAreaLogger("[Test]", "", ""), nullptr);
    // Drops what loading the profile has logged, so that tests find their own messages only.
    TakeLog();
    configs->_data = {View("Offer", 10), View("Gift", 20), View("News", 5)};
    MakeService();
  }
  // Acts as a restart: service, processors and features are new, while the configuration, the
  // clock and the profile stay. The level is passed as a function, so it is read when a condition
  // needs it.
  void MakeService() {
    auto values = New<ViewPriorityConditionValuesProvider>(clock, [this] { return completedLevels; });
    service = New<ViewTriggerService>(configs, New<ViewProcessorFactory>(configs, values));
    offer = New<Feature>(TypeOf<Offer>(), seen);
    gift = New<Feature>(TypeOf<Gift>(), seen);
    service->RegisterView(TypeOf<Offer>(), offer);
    service->RegisterView(TypeOf<Gift>(), gift);
  }
  static ViewPriorityConfig View(std::string name, int priority) {
    // With this option a view answers each of the triggers used here, StartGame, RaceStart and
    // RaceFinish, without any further condition.
    ViewPriorityOption always{.TriggerInt = 15};
    return {
        .PopupTypeName = std::move(name), .Priority = priority, .LifetimeSeconds = 0, .Options = {always}};
  }
  Ref<PopupPriorityParameters> configs = New<PopupPriorityParameters>();
  Ref<ServerClock> clock = New<ServerClock>();
  Ref<Object> listener = New<Object>();
  Ref<ViewTriggerService> service;
  Ref<Feature> offer, gift;
  std::string seen;
  // Four levels are done, so the conditions are judged at level 5.
  int completedLevels = 4;
};

}  // namespace
REFLECT_PUBLIC(Offer) {}
REFLECT_PUBLIC(Gift) {}
REFLECT_PUBLIC(News) {}

TEST_F(ViewTriggersTest, TheMostImportantViewComesFirst) {
  std::optional<bool> answer;
  Action<bool> onCompleted{listener, [&](bool any) { answer = any; }};
  EXPECT_TRUE(service->Trigger(EViewTrigger::StartGame, onCompleted));
  EXPECT_EQ(seen, "Gift ");
  TakeLog();
  // Gift is still open, so a second trigger is turned down and the log names the view that holds
  // things up.
  EXPECT_FALSE(service->Trigger(EViewTrigger::RaceStart));
  EXPECT_NE(TakeLog().find("Gift"), std::string::npos) << "whoever doesn't answer is named";
  gift->Close(true);
  EXPECT_EQ(seen, "Gift Offer ");
  // No answer yet, as opposed to the answer false: the callback waits until the whole chain is
  // through.
  EXPECT_FALSE(answer);
  offer->Close(false);
  // Offer was not shown, but Gift was, and one is enough for true.
  EXPECT_EQ(answer, true);

  seen.clear();
  service->Trigger(EViewTrigger::RaceStart, onCompleted);  // where only one may appear
  gift->Close(true);
  EXPECT_EQ(seen, "Gift ");
  TakeLog();
}

TEST_F(ViewTriggersTest, ValuesThatTheServerChangesAfterTheRegistrationCount) {
  // Replaced after MakeService has registered both features. Offer now outranks Gift, so the order
  // must be taken from the configuration at the trigger.
  configs->_data = {View("Offer", 30), View("Gift", 20)};
  service->Trigger(EViewTrigger::StartGame);
  EXPECT_EQ(seen, "Offer ");
}

TEST_F(ViewTriggersTest, BetweenTwoRacesOnlySoManyAppearWhateverTriggersThem) {
  configs->_limitOfViewsBetweenRaces = 1;
  The::PlayerProfile()->BossData().IsBossLevel = true;
  EXPECT_FALSE(service->MayOneMoreAppear()) << "a rival waits";
  The::PlayerProfile()->BossData().IsBossLevel = false;
  service->Trigger(EViewTrigger::StartGame);
  // A view that is still open takes up the single place, though nobody knows yet whether it will
  // be shown.
  EXPECT_FALSE(service->MayOneMoreAppear()) << "one is on its way";
  // Not shown, so it leaves the place free and Offer may follow. Offer is shown and uses it up.
  gift->Close(false);
  offer->Close(true);
  EXPECT_EQ(seen, "Gift Offer ");
  std::optional<bool> answer;
  service->Trigger(EViewTrigger::RaceStart, {listener, [&](bool any) { answer = any; }});
  // Nothing may appear any more, and the callback has to hear so at once, or its caller would wait
  // for ever.
  EXPECT_EQ(answer, false);
  EXPECT_EQ(seen, "Gift Offer ");
  // Another completed level opens a new count. CountAppeared fills it without a view of the
  // service, so Gift has to wait until the level after that.
  The::PlayerProfile()->SetCompletedLevelsCount(1);
  service->CountAppeared();  // by a feature of its own
  service->Trigger(EViewTrigger::RaceFinish);
  EXPECT_EQ(seen, "Gift Offer ");
  The::PlayerProfile()->SetCompletedLevelsCount(2);
  service->Trigger(EViewTrigger::RaceFinish);
  EXPECT_EQ(seen, "Gift Offer Gift ");
}

TEST_F(ViewTriggersTest, PrizesWaitForAnExplanationButNotTwiceForOneThatDoesntCome) {
  configs->_limitOfViewsBetweenRaces = 1;
  const auto end = [](int race) { The::PlayerProfile()->SetCompletedLevelsCount(race); };
  end(1);
  offer->explains = true;
  EXPECT_TRUE(service->IsExplanationDue());
  // The place is kept for the explanation, although nothing has appeared yet.
  EXPECT_FALSE(service->MayOneMoreAppear());
  service->Trigger(EViewTrigger::RaceFinish);
  gift->Close(false);
  offer->Close(false);  // the player has started the next race
  end(2);
  // The explanation had its chance after race 1 and didn't come. For one race it no longer holds
  // back the prizes; after race 3 it is due again.
  EXPECT_FALSE(service->IsExplanationDue());
  EXPECT_TRUE(service->MayOneMoreAppear());
  end(3);
  EXPECT_TRUE(service->IsExplanationDue());
  The::PlayerProfile()->BossData().IsBossLevel = true;
  EXPECT_FALSE(service->IsExplanationDue()) << "it comes after the rival";
}

TEST_F(ViewTriggersTest, AViewKeepsAnotherOneAway) {
  // Entry 0 is Offer. It is kept away as long as Gift is registered, even after Gift has been
  // closed, and appears once Gift has left.
  configs->_data[0].BlockerPopupTypeNames = {"Gift"};
  MakeService();
  service->Trigger(EViewTrigger::StartGame);
  gift->Close(true);
  EXPECT_EQ(seen, "Gift ");
  service->UnregisterView(TypeOf<Gift>());
  service->Trigger(EViewTrigger::StartGame);
  EXPECT_EQ(seen, "Gift Offer ");
}

TEST_F(ViewTriggersTest, AFeatureMayLeaveWhileItsViewWaits) {
  std::optional<bool> answer;
  service->Trigger(EViewTrigger::StartGame, {listener, [&](bool any) { answer = any; }});
  // Offer is in the queue behind Gift at this moment. It must be passed over, and the chain still
  // has to end with the answer of Gift.
  service->UnregisterView(TypeOf<Offer>());
  gift->Close(true);
  EXPECT_EQ(seen, "Gift ");
  EXPECT_EQ(answer, true);
}

TEST_F(ViewTriggersTest, ConditionsDecideAndAFaultyOneBlocksNothing) {
  struct Case {
    EViewConditionType type;
    std::vector<int> value;
    bool holds;  // at level 5, never shown yet
  };
  using enum EViewConditionType;
  // Having never been shown satisfies the conditions with an interval: three levels hold at level
  // 5, which is no multiple of 3, and two hours hold at once. A missing value and an unknown type
  // count as not fulfilled.
  for (const Case& c : {Case{OnLevel, {5}, true},
                        {OnLevel, {4}, false},
                        {EveryXLevels, {3}, true},
                        {StartingFromLevel, {6}, false},
                        {EveryXHours, {2}, true},
                        {AfterLevelAndOneTimePerSession, {5}, true},
                        {OnLevel, {}, false},
                        {EViewConditionType(9), {1}, false}}) {
    configs->_data = {View("Offer", 1)};
    configs->_data[0].Options[0].ConditionType = c.type;
    configs->_data[0].Options[0].ConditionValueInt = c.value;
    seen.clear();
    MakeService();
    std::optional<bool> answer;
    service->Trigger(EViewTrigger::StartGame, {listener, [&](bool any) { answer = any; }});
    EXPECT_EQ(seen, c.holds ? "Offer " : "") << int(c.type);
    // Closed as not shown, so that the next case again finds a view that was never seen.
    if (c.holds) offer->Close(false);
    // Also where nothing appears the callback is answered, so a faulty condition leaves nobody
    // waiting.
    EXPECT_EQ(answer, false) << int(c.type);
  }
  TakeLog();
}

TEST_F(ViewTriggersTest, WhatWasSeenIsKnownAtTheNextStart) {
  configs->_data = {View("Offer", 1)};
  // Two showings within 3600 seconds are the limit. The cooldown of 0 makes sure that it is the
  // count that keeps the view away.
  configs->_data[0].MaxShowsPerLifetime = 2;
  configs->_data[0].LifetimeSeconds = 3600;
  configs->_data[0].CooldownSeconds = {0};
  MakeService();
  service->MarkAsShownForced(TypeOf<Offer>());
  service->MarkAsShownForced(TypeOf<Offer>());
  EXPECT_EQ(The::PlayerProfile()->ViewProcessorStateStorageDatas().at(0).ShowCount, 2);
  EXPECT_EQ(The::PlayerProfile()->ViewProcessorStateStorageDatas().at(0).LastShowTimeString,
            "11/14/2023 22:13:20");
  // The new service knows the two showings from the profile alone.
  MakeService();
  service->Trigger(EViewTrigger::StartGame);
  EXPECT_EQ(seen, "");
  // Exactly one lifetime later the old showings no longer count.
  clock->now += 3600;
  MakeService();
  service->Trigger(EViewTrigger::StartGame);
  EXPECT_EQ(seen, "Offer ");
}

TEST_F(ViewTriggersTest, WhatAViewExplainsWaitsForIt) {
  EXPECT_TRUE(service->IsYetToCome(TypeOf<Offer>()));
  EXPECT_FALSE(service->IsYetToCome(TypeOf<News>())) << "nobody shows it";
  service->Trigger(EViewTrigger::StartGame);
  gift->Close(false);
  // Gift had its turn but wasn't shown, so whatever it explains has to go on waiting.
  EXPECT_TRUE(service->IsYetToCome(TypeOf<Gift>()));
  offer->Close(true);
  EXPECT_FALSE(service->IsYetToCome(TypeOf<Offer>()));
  MakeService();
  EXPECT_FALSE(service->IsYetToCome(TypeOf<Offer>())) << "also after a restart";
}

TEST_F(ViewTriggersTest, AnotherProfileHasSeenOtherViews) {
  service->MarkAsShownForced(TypeOf<Offer>());
  // The service stays the same while the profile changes. A count carried over from the first
  // profile would give 2 here.
  PlayerProfile::Set(New<PlayerProfile>(), RiruzuraVozav::Base::MakeAreaLogger("[Test]", "", ""), nullptr);
  service->MarkAsShownForced(TypeOf<Offer>());
  EXPECT_EQ(The::PlayerProfile()->ViewProcessorStateStorageDatas().at(0).ShowCount, 1);
  TakeLog();
}

TEST_F(ViewTriggersTest, ARaceWaitsForTheViewBeforeIt) {
  configs->_cooldownSeconds = {};
  Ref<ViewTriggerHandler> handler = New<ViewTriggerHandler>(service, configs);
  int starts = 0, refusals = 0;
  Action<bool> complete{listener, [&](bool mayStart) { ++(mayStart ? starts : refusals); }};
  handler->TryStartRace(complete);
  handler->TryStartRace(complete);  // the view still comes
  EXPECT_EQ(starts + refusals, 0);
  // The view was shown, so the press that brought it up is answered with false and the race
  // doesn't start. The second press, made while the view was open, gets no answer of its own.
  gift->Close(true);
  EXPECT_EQ(refusals, 1);
  handler->TryStartRace(complete);
  // The view has been seen, so the next press starts the race at once.
  EXPECT_EQ(starts, 1);
  handler->Dispose();
}

TEST_F(ViewTriggersTest, AViewThatNeverComesHoldsUpNoRace) {
  configs->_cooldownSeconds = {};
  Ref<ViewTriggerHandler> handler = New<ViewTriggerHandler>(service, configs);
  std::string answers;
  Action<bool> complete{listener, [&](bool mayStart) { answers += mayStart ? "start " : "wait "; }};
  handler->TryStartRace(complete);
  // Gift stays open all this time. The delay alone starts nothing, but after it a new press no
  // longer waits for the view.
  Seconds(6);
  EXPECT_EQ(answers, "");
  handler->TryStartRace(complete);
  EXPECT_EQ(answers, "start ");
  // Gift wasn't shown, so Offer could follow and is closed as well. These late answers must not
  // reach the callback a second time.
  gift->Close(false);
  offer->Close(false);
  EXPECT_EQ(answers, "start ") << "one start for each press";
  handler->Dispose();
}

TEST_F(ViewTriggersTest, PrioritiesAreReplacedWholeOrNotAtAll) {
  using RiruzuraVozav::Base::EJsonType;
  std::string text = configs->ExportToJson(false, {}, EJsonType::General);
  // Triggers are written by name, the type of a condition by number.
  EXPECT_NE(text.find(R"("limitOfViewsOnTrigger":{"StartGame":2)"), std::string::npos) << text;
  EXPECT_NE(text.find(R"("ConditionType":0,)"), std::string::npos) << text;
  // Two of the three parts are missing. The import has to fail before it changes anything, so the
  // three views are still there afterwards.
  EXPECT_THROW(configs->ImportFromJson(R"({"data": []})", {}, EJsonType::General), Error);
  EXPECT_EQ(configs->_data.size(), 3u);
  // Triggers are also read by number: 2 is RaceStart. Without an entry the cooldown is 0.
  configs->ImportFromJson(R"({"data": [], "limitOfViewsOnTrigger": {"2": 7}, "cooldownSeconds": {}})", {},
                          EJsonType::General);
  EXPECT_EQ(configs->GetLimitOfViewsOnTrigger(EViewTrigger::RaceStart), 7);
  EXPECT_EQ(configs->GetCooldownSeconds(EViewTrigger::RaceStart), 0);
}

TEST_F(ViewTriggersTest, AStoredNameMayHaveItsOldSpelling) {
  // U+0421 is a Cyrillic letter that looks just like the Latin C. It is written as an escape so
  // that the difference can be seen.
  const std::string old = "Default\u0421ustomizationRewardPopup", present = "DefaultCustomizationRewardPopup";
  configs->ImportFromJson(R"({"data": [{"PopupTypeName": ")" + old + R"(", "Priority": 70,
                                        "BlockerPopupTypeNames": [")" +
                              old + R"("]}],
                              "limitOfViewsOnTrigger": {}, "cooldownSeconds": {}})",
                          {}, EJsonType::General);
  // Both the name of the view and those of its blockers have to be converted, or the block would
  // no longer match. An assertion, because the next line dereferences the result.
  ASSERT_TRUE(configs->GetViewPriorityConfig(present));
  EXPECT_EQ(configs->GetViewPriorityConfig(present)->BlockerPopupTypeNames, std::vector{present});
  // The records in the profile are converted in the same way, so a view stored under that name
  // still counts as shown.
  auto shown = json::Read<ViewProcessorStateStorageData>(R"({"ViewTypeName": ")" + old + R"("})");
  EXPECT_EQ(shown.ViewTypeName, present);
}
