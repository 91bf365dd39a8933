/*
 * Runs whole seasons against the real event service without any window, with the seasons written
 * as JSON in the tests and a clock that stands still until a test sets it. Play keeps the seasons
 * and the time, and Begin then puts a fresh bank, content service and event service into The and
 * waits for their start. StartAgain does the same after a restart, so whatever a test still finds
 * afterwards has come from what was saved. SetTime tells nobody, so a change of time takes effect
 * when something next asks or updates the service: a query, ShowStartScreen or ForceUpdate.
 */
#include "tests/Sources/game/MonthlyEvent/SeasonTest.h"

#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Services/Events/LiveEvents.h"
#include "Sources/game/Services/The.h"
#include "engine/core/Random.h"

SeasonTest::SeasonTest(std::string contentFolder) : ProfileTest(std::move(contentFolder)) {}
// Runs before the destructor of ProfileTest, so the log is already taken when the base class goes.
SeasonTest::~SeasonTest() { TakeLog(); }

// The clock is set before Begin because the service looks for the current season while it starts.
// The list is kept as well, since StartAgain needs the same seasons again.
void SeasonTest::Play(const std::vector<std::string>& seasons, const std::string& now) {
  seasons_ = seasons;
  SetTime(now);
  Begin();
}

// The order matters: the event service is built from the bank and from the content service that
// The holds, so both have to be there first.
void SeasonTest::Begin() {
  The::SetMiscLogger(logger());
  auto bank = New<MonthlyEventsBank>();
  bank->data.enabled = true;
  for (const std::string& season : seasons_) {
    // The opening brace and the type are put in front, so a season's text has to start with a
    // member and must not have outer braces of its own: "eventId": "June" becomes {"eventType":
    // "default", "eventId": "June"}.
    bank->configs.push_back(
        json::Read<Ref<MonthlyEventConfigData>>(R"({"eventType": "default", )" + season + "}"));
  }
  The::SetMonthlyEventContentService(New<MonthlyEventContentService>(bundles, bank));
  auto service = New<MonthlyEventService>(time, bank, The::MonthlyEventContentService());
  // The service is in The before it starts, so code that runs during the start and asks The finds
  // this one.
  The::SetMonthlyEventService(service);
  Task<> begin = service->InitializeAsync();
  // The lambda refers to the local task, which is fine because the wait ends before the method
  // does.
  WaitUntil([&] { return begin.Done(); }, "the seasons are there");
}
// Carries over only the time and the seasons. The new clock has its time received again and nobody
// listening to it. A season or step taken before this call belongs to the earlier run, so tests
// have to ask season() again.
void SeasonTest::StartAgain() {
  FrameEnds();
  const DateTime now = time->now;
  // The fixture lets go of its clock and bundles before the restart and makes new ones after it.
  // The time is copied first, because there is no clock left to read in between.
  time = nullptr, bundles = nullptr;
  Restart();
  time = New<ServerTime>(), bundles = New<RiruzuraVozav::Bundles::ScriptedBundles>();
  time->now = now;
  Begin();
}
// Only raises the event; tests use it as the moment at which the service compares the seasons with
// the clock.
void SeasonTest::ShowStartScreen() { The::ApplicationEvents()->StartScreenShowing.Invoke(); }

// Hands over the plain amount; any doubling happens in the season. The token lives on the stack,
// for the length of the call.
void SeasonTest::PickUp(int tokens) {
  struct Tokens : IMonthlyEventToken {
    int amount;
    int Amount() const override { return amount; }
  } picked;
  // A type with virtual functions can't be filled in braces, so the amount is set here, before
  // anyone reads it.
  picked.amount = tokens;
  The::MonthlyEventService()->MonthlyEventTokenAcquired(picked);
}

// ---- Steps ----

constexpr const char* threeSteps =
    R"("eventId": "June", "startDate": "2027-06-01 00:00", "endDate": "2027-06-30 23:59",
       "stepsConfigs": {"0": {"requiredTokens": 3}, "1": {"requiredTokens": 3}, "2": {"requiredTokens": 3}})";

// 2 tokens and then 5 make 7. The first step takes 3 and leaves 4, the second takes 3 and leaves
// 1, which counts towards the third. The 2 from before the restart are saved as tokens but no
// longer wait to be shown, hence 5 pending and not 7.
TEST_F(SeasonTest, TokensReachStepAfterStep) {
  Play({threeSteps}, "2027-06-01T00:00:00");
  PickUp(2);
  StartAgain();
  std::vector<int> seen;  // who hears of a step sees its tokens still there
  // Subscribed after the restart, because the owner has to be the season of this run. Tokens are
  // taken off after the event: 7 are there at the first step and 4 at the second.
  auto watch = The::LiveEvents()->MonthlyEventStepUnlocked.Subscribe(
      {season(), [&](const auto&, int) { seen.push_back(season()->AcquiredTokens()); }});
  PickUp(5);
  EXPECT_EQ(season()->AcquiredTokens(), 1);
  EXPECT_EQ(season()->CurrentStep(), season()->Steps()[2]);
  EXPECT_EQ(season()->PendingVisualTokens(), 5);
  EXPECT_EQ(seen, (std::vector{7, 4}));
}

TEST_F(SeasonTest, AStepThatAsksForLessThanNothingBringsNoTokens) {
  Play({R"("eventId": "June", "startDate": "2027-06-01 00:00", "endDate": "2027-06-30 23:59",
           "stepsConfigs": {"0": {"requiredTokens": 3}, "1": {"requiredTokens": -5}, "2": {"requiredTokens": 9}})"},
       "2027-06-01T00:00:00");
  // The first step takes 3 of the 4. The second is passed at no cost, and its -5 isn't added to
  // the rest: 1 token is left, not 6.
  PickUp(4);
  EXPECT_EQ(season()->CurrentStep(), season()->Steps()[2]);
  EXPECT_EQ(season()->AcquiredTokens(), 1);
}

TEST_F(SeasonTest, AStepMayBeSkippedForMoney) {
  Play({threeSteps}, "2027-06-01T00:00:00");
  PickUp(1);
  // Empties the purse, so that 399 is exactly one short of the price and the refusal can have no
  // other cause.
  profile().TrySpendCurrency(Money(), ECurrencyOutcomeSource::DebugMenu);
  GiveMoney(399);
  EXPECT_EQ(season()->CurrencyUnlockPrice(), 400);
  EXPECT_FALSE(season()->TryUnlockCurrentStepForCurrency());
  GiveMoney(1);
  EXPECT_TRUE(season()->TryUnlockCurrentStepForCurrency());
  EXPECT_EQ(Money(), 0);
  // The token that was already there goes with the skipped step and isn't carried into the next
  // one.
  EXPECT_EQ(season()->AcquiredTokens(), 0);
  EXPECT_EQ(season()->CurrentStep(), season()->Steps()[1]);
}

constexpr const char* endless =
    R"("eventId": "June", "startDate": "2027-06-01 00:00", "endDate": "2027-06-30 23:59", "stepsConfigs": {
       "0": {"stepType": "First", "requiredTokens": 0}, "1": {"requiredTokens": 3},
       "2": {"stepType": "Repeatable", "requiredTokens": 10, "rewardConfig": {"amount": 50}}})";

TEST_F(SeasonTest, TheLastStepIsReachedAgainAndAgain) {
  Play({endless}, "2027-06-01T00:00:00");
  // The first step asks for no tokens, so its reward waits from the beginning.
  EXPECT_EQ(season()->TotalClaimableRewardsCount(), 1);
  // Of the 27, step 1 takes 3 and the last step takes 10, which leaves 14. Four rewards wait:
  // those of the three steps, and one more of the last step, for which 10 of the 14 are enough.
  PickUp(3 + 24);
  // Asks for the step each time, because the restart below makes new steps.
  const auto last = [&] { return season()->Steps()[2]; };
  EXPECT_TRUE(last()->CanCollect());
  EXPECT_EQ(season()->AcquiredTokens(), 14);
  EXPECT_EQ(season()->TotalClaimableRewardsCount(), 4);
  EXPECT_EQ(season()->UnclaimedRewards().size(), 4u);
  StartAgain();  // it stays the current one while its reward waits
  PickUp(1);
  EXPECT_EQ(season()->CurrentStep(), last());
  // With 15 tokens, collecting takes the next 10 at once, so the step can be collected again and 5
  // are left. The second collection finds too few, and 5 more tokens make it ready with nothing
  // over.
  EXPECT_TRUE(last()->TryCollect());
  EXPECT_TRUE(last()->CanCollect());
  EXPECT_EQ(season()->AcquiredTokens(), 5);
  EXPECT_TRUE(last()->TryCollect());
  EXPECT_FALSE(last()->CanCollect());
  PickUp(5);
  EXPECT_TRUE(last()->CanCollect());
  EXPECT_EQ(season()->AcquiredTokens(), 0);
  // The first call fills the counter to the limit of int and the second would go past it, so the
  // sum must not wrap to a negative number.
  for (int i = 0; i < 2; ++i) PickUp(INT_MAX);
  EXPECT_GT(season()->AcquiredTokens(), 0);
}

// ---- What doubles ----

TEST_F(SeasonTest, DoubleTokensAddUp) {
  Play({threeSteps}, "2027-06-01T12:00:00");
  std::string told;
  // Makes a handler that writes a sign and the minutes, such as "+10 ". The text pointer is
  // captured by value because the handler outlives this call; only the result is shared by
  // reference.
  const auto tell = [&](const char* what) {
    return Action<int, const std::string&, const std::string&>(
        season(), [&told, what](int minutes, const std::string&, const std::string&) {
          told += what + std::to_string(minutes) + " ";
        });
  };
  auto began = The::LiveEvents()->MonthlyEventBoosterActivated.Subscribe(tell("+"));
  auto ended = The::LiveEvents()->MonthlyEventBoosterDeactivated.Subscribe(tell("-"));
  // 10 minutes from 12:00 and 15 more at 12:04 are added together, so doubling ends at 12:25 and
  // not at 12:19.
  season()->ActivateDoubleTokens10("");
  SetTime("2027-06-01T12:04:00");
  season()->ActivateDoubleTokens15("");
  PickUp(1);
  EXPECT_EQ(season()->AcquiredTokens(), 2);
  EXPECT_EQ(season()->PendingVisualBonusTokens(), 1);
  time->isReceived = false;  // nobody knows whether they still run
  SetTime("2027-06-01T12:25:00");
  // With the time unknown this token counts once, and the boosters aren't ended either: when the
  // clock is known again at 12:24:59, one second is left.
  PickUp(1);
  time->isReceived = true;
  SetTime("2027-06-01T12:24:59");
  EXPECT_EQ(season()->DoubleTokensTimeLeft(), TimeSpan(0, 0, 1));
  EXPECT_EQ(told, "+10 +15 ");
  SetTime("2027-06-01T12:25:00");
  // This question is what notices the end, so it has to come before the check of what was told.
  // One event covers both boosters, with their 25 minutes together.
  EXPECT_FALSE(season()->IsDoubleTokensActive());
  EXPECT_EQ(told, "+10 +15 -25 ");
  PickUp(1);
  EXPECT_EQ(season()->AcquiredTokens(), 1);  // 2 + 1 + 1 have reached a step of 3
  // The next one is allowed more than 24 hours after the activation at 12:04; exactly 24 hours
  // aren't enough.
  SetTime("2027-06-02T12:04:00");
  EXPECT_FALSE(season()->CanActivateDoubleTokens15());
  SetTime("2027-06-02T12:04:01");
  EXPECT_TRUE(season()->CanActivateDoubleTokens15());
}

TEST_F(SeasonTest, NothingIsDoubledBeforeTheTimeIsKnown) {
  Play({threeSteps}, "2027-06-01T12:00:00");
  time->isReceived = false;
  season()->ActivateDoubleTokens15("");  // they would be over as soon as it is
  season()->ActivateX2SeasonalCurrency();
  time->isReceived = true;
  // Neither activation was noted, so no waiting time has begun for either of them.
  EXPECT_TRUE(season()->CanActivateDoubleTokens15());
  EXPECT_TRUE(season()->CanActivateX2SeasonalCurrency());
}

TEST_F(SeasonTest, WhoBeginsLateCatchesUp) {
  Play({threeSteps}, "2027-06-20T23:59:00");  // ten days before the end: early enough
  EXPECT_FALSE(season()->IsCatchUpActive());
  // One minute later than above, less than ten days are left. The reset and the activation by hand
  // make the season begin anew at this later time.
  SetTime("2027-06-21T00:00:00");
  The::MonthlyEventService()->ResetEvents();
  season()->Activate();
  int ends = 0;
  auto end = season()->OnCatchUpDeactivated.Subscribe({season(), [&] { ++ends; }});
  EXPECT_TRUE(season()->CatchUpAnimationPending());
  // 4 tokens count as 8: two steps take 3 each and 2 remain. One more counts as 2 and makes 4,
  // enough for the last step, and with that catching up ends, once.
  PickUp(4);
  EXPECT_EQ(season()->AcquiredTokens(), 2);
  EXPECT_TRUE(season()->IsCatchUpActive());
  PickUp(1);
  EXPECT_FALSE(season()->IsX2TokensActive());
  EXPECT_EQ(ends, 1);
}

TEST_F(SeasonTest, DoubleCoinsHaveToCoolDown) {
  Play({threeSteps}, "2027-06-01T12:00:00");
  // Returns what the profile really gained, so each check stands apart from the coins earned
  // before it.
  const auto earn = [&] {
    const int before = profile().MonthlyEventCurrency();
    season()->AwardSeasonalCurrency(7, EMonthlyEventCurrencyIncomeSource::Supply);
    return profile().MonthlyEventCurrency() - before;
  };
  EXPECT_EQ(earn(), 7);
  season()->ActivateX2SeasonalCurrency();
  // Doubling lasts ten minutes from 12:00, and the end itself is outside: 12:09:59 still gives 14,
  // 12:10:00 gives 7. The hour of waiting also counts from the activation, and exactly one hour is
  // still too early.
  SetTime("2027-06-01T12:09:59");
  EXPECT_EQ(earn(), 14);
  SetTime("2027-06-01T12:10:00");
  EXPECT_EQ(earn(), 7);
  SetTime("2027-06-01T13:00:00");
  EXPECT_FALSE(season()->CanActivateX2SeasonalCurrency());
  SetTime("2027-06-01T13:00:01");
  EXPECT_TRUE(season()->CanActivateX2SeasonalCurrency());
}

// ---- What it sells ----

constexpr const char* shop =
    R"("eventId": "June", "startDate": "2027-06-01 00:00", "endDate": "2027-06-30 23:59",
    "starMultiplierCap": 6, "stepsConfigs": {"0": {"requiredTokens": 90, "rewardConfig":
      {"monthlyEventRewardType": "LootBox", "chestSize": "M"}}},
    "lootboxPresets": {"0": {"chestSize": "M", "rewardChancePairs": [
      {"chance": 99, "rewardItem": {"Amount": 5}},
      {"chance": 1, "rewardItem": {"RewardItemType": "UnlockableItem", "ItemType": "Tire", "ItemID": 17}}]}},
    "contentOffers": {
      "0": {"offerId": "money", "position": 2, "purchaseType": "Soft", "price": 100, "starMultiplierPoints": 5,
            "reward": {"RewardItemType": "PremiumCurrency", "Amount": 3}},
      "1": {"offerId": "paint", "position": 1, "purchaseType": "Seasonal", "price": 80, "starMultiplierPoints": 2,
            "reward": {"RewardItemType": "UnlockableItem", "ItemType": "Skin", "ItemID": 16}}},
    "limitedDealSlots": {
      "0": {"slotIndex": 0, "itemPool": {"0": {"itemType": "Tokens", "tokenAmount": 10, "purchaseType": "Rewarded", "weight": 4},
                                         "1": {"itemType": "RewardItem", "reward": {"Amount": 7}, "purchaseType": "Soft", "price": 30, "weight": 4}}},
      "1": {"slotIndex": 1, "itemPool": {"0": {"itemType": "Tokens", "tokenAmount": 10, "purchaseType": "Rewarded"},
                                         "1": {"itemType": "BoosterX2Tokens", "purchaseType": "Rewarded"}}}})";

TEST_F(SeasonTest, AnOfferIsBoughtOnce) {
  Play({shop}, "2027-06-01T09:00:00");
  std::string missing;
  season()->OnInsufficientCurrency += {season(), [&](const InsufficientCurrencyEventArgs& args) {
                                         missing += Format("{0} of {1} ", args.Current, args.Required);
                                       }};
  profile().TrySpendCurrency(Money(), ECurrencyOutcomeSource::DebugMenu);
  EXPECT_FALSE(season()->BuyOffer("money"));
  GiveMoney(250);
  const int gems = profile().PremiumCurrencyAmount();
  EXPECT_TRUE(season()->BuyOffer("money"));
  // Refused because it is sold, not for lack of money: 150 is left, and no shortage is added to
  // the text checked below.
  EXPECT_FALSE(season()->BuyOffer("money"));
  EXPECT_EQ(Money(), 150);
  EXPECT_EQ(profile().PremiumCurrencyAmount(), gems + 3);
  // The 5 points of this offer already bring the multiplier to its cap of 6.
  EXPECT_EQ(season()->GetCurrentStarMultiplier(), 6);
  EXPECT_FALSE(season()->BuyOffer("paint"));
  EXPECT_EQ(missing, "0 of 100 0 of 80 ");

  // The store sells items by itself: the season only notes it.
  UnlockCommonHelper::ReceiveItem(Kind::Skin, 16, EUnlockSource::Supply, EItemUnlockCurrencySource::Free);
  // The restart shows that both purchases were saved, the one made by the season and the one it
  // merely noted.
  StartAgain();
  const std::vector<OfferCardState> cards = season()->GetOfferCards();
  // Cards are ordered by position, not by their place in the configuration, where "paint" comes
  // second.
  EXPECT_EQ(cards[0].offerId, "paint");
  EXPECT_TRUE(cards[0].isPurchased && cards[1].isPurchased);
  EXPECT_EQ(season()->StarMultiplierBonusPoints(), 6);  // of 7, which are too many
}

TEST_F(SeasonTest, WhateverAChestMayHoldIsGivenByTheSeason) {
  Play({shop}, "2027-06-01T09:00:00");
  // The tire is found through the step's chest of size M and that chest's preset, even with a
  // chance of 1. The skin comes from an offer. Number 17 alone isn't enough: the kind has to match
  // as well.
  EXPECT_TRUE(season()->IsUnlockableInRewards(Kind::Tire, 17));
  EXPECT_TRUE(season()->IsUnlockableInRewards(Kind::Skin, 16));
  EXPECT_FALSE(season()->IsUnlockableInRewards(Kind::Skin, 17));
}

TEST_F(SeasonTest, DealsAreNewEachDay) {
  Play({shop}, "2027-06-01T09:00:00");
  // A fixed seed gives the same draws in each run, which the check of all the pairs at the end
  // relies on.
  Random::Rules().Seed(1);
  std::set<std::string> seen;
  for (int day = 1; day < 30; ++day) {
    const std::vector<LimitedDealState> deals = season()->GetLimitedDeals();
    ASSERT_EQ(deals.size(), 2u);
    EXPECT_NE(deals[0].itemType, deals[1].itemType);
    seen.insert(NameOf(deals[0].itemType) + " " + NameOf(deals[1].itemType));
    // Seeing one of the two deals leaves one new. That still holds a second before 24 hours are
    // over; at 09:00 both slots are drawn again and count as new.
    season()->SetLimitedDealViewed(0);
    SetTime(Format("2027-06-{0:D2}T08:59:59", day + 1));
    season()->EnsureLimitedDealsUpdated();
    EXPECT_EQ(The::MonthlyEventService()->NewLimitedDealsCount(), 1);
    SetTime(Format("2027-06-{0:D2}T09:00:00", day + 1));
    season()->EnsureLimitedDealsUpdated();
    EXPECT_EQ(The::MonthlyEventService()->NewLimitedDealsCount(), 2);
  }
  // Two slots with two kinds each would allow four pairs. Tokens in both is ruled out, so three
  // remain, and 29 draws have to show each of them.
  EXPECT_EQ(seen, (std::set<std::string>{"Tokens BoosterX2Tokens", "RewardItem Tokens",
                                         "RewardItem BoosterX2Tokens"}));
}

TEST_F(SeasonTest, ADealIsAppliedOnce) {
  Play({shop}, "2027-06-01T09:00:00");
  // Draws again until the first slot holds the wanted kind. A new draw also brings deals that
  // haven't been bought yet.
  const auto draw = [&](DealItemType first) {
    while (season()->GetLimitedDeals()[0].itemType != first) season()->UpdateLimitedDeals();
  };
  draw(DealItemType::Tokens);
  EXPECT_FALSE(season()->TryBuyLimitedDealWithSoftCurrency(0));  // it is for an ad
  EXPECT_TRUE(season()->ProcessRewardedAdLimitedDealPurchase(0));
  EXPECT_FALSE(season()->ProcessRewardedAdLimitedDealPurchase(0));
  EXPECT_EQ(season()->AcquiredTokens(), 10);
  // The first slot holds tokens, and two deals aren't of one kind, so this one has to be the
  // booster. The clock stands still, so its ten minutes are whole.
  EXPECT_TRUE(season()->ProcessRewardedAdLimitedDealPurchase(1));
  EXPECT_EQ(season()->DoubleTokensTimeLeft(), TimeSpan(0, 10, 0));

  draw(DealItemType::RewardItem);
  profile().TrySpendCurrency(Money(), ECurrencyOutcomeSource::DebugMenu);
  EXPECT_FALSE(season()->TryBuyLimitedDealWithSoftCurrency(0));
  GiveMoney(30);
  EXPECT_TRUE(season()->TryBuyLimitedDealWithSoftCurrency(0));
  EXPECT_FALSE(season()->TryBuyLimitedDealWithSoftCurrency(0));
  // The 30 are spent on the price, and the reward brings 7.
  EXPECT_EQ(Money(), 7);
  while (season()->GetLimitedDeals()[1].itemType != DealItemType::BoosterX2Tokens)
    season()->UpdateLimitedDeals();
  time->isReceived = false;  // nothing could begin now
  EXPECT_FALSE(season()->CanBuyLimitedDeal(1));
  EXPECT_FALSE(season()->ProcessRewardedAdLimitedDealPurchase(1));
}

// ---- From season to season ----

/// Of a step, with a reward, and some more.
std::string Month(int month, const std::string& more = "") {
  // The month serves as the id without padding and in the dates with two digits: 6 gives "6" and
  // "2027-06-01". Doubled braces stand for single ones. What is added follows a closed object, so
  // it has to start with a comma. Day 28 exists in each month.
  return Format(R"("eventId": "{0}", "startDate": "2027-{0:D2}-01 00:00", "endDate": "2027-{0:D2}-28 23:59",
      "stepsConfigs": {{"0": {{"stepType": "First", "rewardConfig": {{"amount": 11}}}}, "1": {{"requiredTokens": 3}}}} {1})",
                month, more);
}

TEST_F(SeasonTest, TheNextOneWaitsForTheLastRewards) {
  Play({Month(6), Month(7)}, "2027-06-05T00:00:00");
  PickUp(3);
  // Held here because season() is empty once the event waits to be claimed.
  const Ref<DefaultMonthlyEvent> june = season();
  SetTime("2027-06-28T23:59:00");
  ShowStartScreen();
  EXPECT_TRUE(june->IsActive());
  // The end belongs to the season: at 23:59:00 it is active, a second later it is over. The
  // reached second step has an unclaimed reward, so it waits instead of going inactive.
  SetTime("2027-06-28T23:59:01");
  ShowStartScreen();
  EXPECT_EQ(june->State(), MonthlyEventState::PendingToClaim);
  SetTime("2027-07-02T00:00:00");
  ShowStartScreen();
  EXPECT_FALSE(season());
  // Claiming frees the place, and July begins within this call, with no further start screen.
  The::MonthlyEventService()->RewardClaimed(june);
  EXPECT_EQ(june->State(), MonthlyEventState::Inactive);
  const Ref<DefaultMonthlyEvent> july = season();
  ASSERT_TRUE(july);
  EXPECT_EQ(july->Id(), "7");

  // This one has given nothing to speak of: it ends without a word, and with its first reward.
  const int money = Money();
  SetTime("2027-08-02T00:00:00");
  ShowStartScreen();
  EXPECT_FALSE(season());
  EXPECT_TRUE(The::MonthlyEventService()->PendingForClaimEvents().empty());
  EXPECT_EQ(Money(), money + 11);
  // Enough money for any step here, so only the season's end can be the reason for the refusal.
  GiveMoney(1000);
  EXPECT_FALSE(july->TryUnlockCurrentStepForCurrency()) << "its window may still be there";
}

TEST_F(SeasonTest, WhatIsCollectedJustAfterTheEndIsntGivenAgain) {
  Play({Month(6)}, "2027-06-05T00:00:00");
  PickUp(3);
  SetTime("2027-07-02T00:00:00");
  The::MonthlyEventService()->ForceUpdate();
  const auto& june = *The::MonthlyEventService()->PendingForClaimEvents().at(0);
  // Collected straight from the step, without RewardClaimed. After the restart the service has to
  // see from the saved step that nothing is owed.
  EXPECT_TRUE(dynamic_cast<const DefaultMonthlyEvent&>(june).Steps()[1]->TryCollect());
  StartAgain();
  EXPECT_TRUE(The::MonthlyEventService()->PendingForClaimEvents().empty());
}

TEST_F(SeasonTest, NothingBeginsOrEndsBeforeTheTimeIsKnown) {
  // Set before Play, so the service starts without a time and has to finish its start all the
  // same.
  time->isReceived = false;
  Play({Month(6)}, "2027-06-05T00:00:00");
  EXPECT_FALSE(season());
  time->isReceived = true;
  // Setting the flag tells nobody; the event has to be raised by hand for the season to begin.
  time->onReceived();
  ASSERT_TRUE(season());
  EXPECT_TRUE(season()->IsActive());
  time->isReceived = false;
  SetTime("2027-08-02T00:00:00");
  ShowStartScreen();
  EXPECT_TRUE(season());
}

TEST_F(SeasonTest, CoinsThatAreLeftBecomeMoney) {
  Play({Month(6, R"(, "eventCurrencyConversionRate": 1.25)")}, "2027-06-05T00:00:00");
  const int money = Money();
  profile().AddMonthlyEventCurrency(4, EMonthlyEventCurrencyIncomeSource::Supply, -1);
  // The 3 handed over are added to the 4 in the profile: 7 times 1.25 is 8.75, which becomes 9.
  season()->ConvertEventCurrency(3);
  EXPECT_EQ(Money(), money + 9);
  EXPECT_EQ(profile().MonthlyEventCurrency(), 0);
  season()->ConvertEventCurrency(0);
  EXPECT_EQ(Money(), money + 9);
}

TEST_F(SeasonTest, ABrokenSeasonOrRecordStopsNothing) {
  // Both records are read while the service starts, so they are spoilt before Play. The second key
  // carries the id of the good season.
  Preferences::SetText("MonthlyEventServiceData", "{");
  Preferences::SetText("DefaultMonthlyEvent_6_Data", "[");
  Play({R"("eventId": "none", "stepsConfigs": {"0": {}})", Month(6)}, "2027-06-05T00:00:00");
  ASSERT_TRUE(season());
  EXPECT_EQ(season()->Id(), "6");
  PickUp(3);
  // After the restart the step is still reached, so readable records have replaced the broken
  // ones.
  StartAgain();
  EXPECT_TRUE(season()->Steps()[1]->CanCollect());
}

/// Who plays now and then, and leaves at any moment.
TEST_F(SeasonTest, TwoYearsPassOverRestarts) {
  std::vector<std::string> months;
  for (int i = 0; i < 24; ++i) {
    // Index 13, for example, gives February 2028. The ids run from 0 to 23 through both years.
    const int year = 2027 + i / 12, month = i % 12 + 1;
    months.push_back(
        Format(R"("eventId": "{0}", "startDate": "{1}-{2:D2}-01 00:00", "endDate": "{1}-{2:D2}-28 23:59",
        "stepsConfigs": {{"0": {{"requiredTokens": 3, "rewardConfig": {{"amount": 10}}}}}})",
               i, year, month));
  }
  Play(months, "2027-01-01T00:00:00");
  // A fixed seed makes each run alike. Adding, removing or moving a call of chance changes all
  // that follows it.
  Random chance(7);
  std::vector<std::string> begun, claimed;
  for (int day = 0; day < 730; ++day) {
    // The last of the 730 days is 31 December 2028, so the last season has three days after its
    // end to be noticed and claimed.
    time->now += TimeSpan::FromHours(24);
    if (chance.Chance(0.02f)) StartAgain();
    if (chance.Chance(0.8f)) ShowStartScreen();
    if (season() && (begun.empty() || begun.back() != season()->Id())) {
      begun.push_back(season()->Id());
      // Checked before any token of the day: a new season must not take over progress from the one
      // before.
      EXPECT_TRUE(season()->Steps()[0]->IsLocked());
    }
    if (season() && chance.Chance(0.5f)) PickUp(1);
    if (chance.Chance(0.02f)) StartAgain();
    for (const auto& event : The::MonthlyEventService()->PendingForClaimEvents()) {
      // While a reward waits there is no current season, so the next one can't have begun.
      EXPECT_FALSE(season());
      if (chance.Chance(0.5f)) continue;  // later
      claimed.push_back(event->Id());
      The::MonthlyEventService()->RewardClaimed(event);
    }
  }
  EXPECT_EQ(begun.size(), 24u);
  // Equal lists mean that each season was claimed once and in order, with none lost or repeated
  // over the restarts.
  EXPECT_EQ(claimed, begun);
}
