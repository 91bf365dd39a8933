/*
 * Checks the profile's balances, counters, level history and owned items against exact
 * expectations. Where events matter, a listener writes each one down as a line of text with the
 * balance read at that moment, so that one string comparison covers order, arguments and state.
 * Taking the text also empties it, which is why the tests take it between steps, even when they
 * don't look at it. Balances carry over from one step to the next within a test, so the steps
 * can't be reordered freely.
 */
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BossGameData.h"
#include "Sources/game/PlayerProfile/Records/PlayerAccount.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/Events/AccountEvents.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "tests/Sources/game/ProfileTest.h"

using PlayerProfileTest = ProfileTest;

namespace {

/// Notes what an event says, and the balance at that moment.
struct Notes : Object {
  std::string text;

  // The argument types come from the event itself, so events with different arguments share this
  // method. Each argument is written as an int, enums included: "in" with 50, 100, 5, 2 at a
  // balance of 50 becomes "in 50 100 5 2 @50".
  template <class... Args>
  void Of(Ortavia::Events::GameEvent<Args...>& event, std::string name, std::function<int()> balance) {
    // The name and the balance function are captured by copy, because the listener runs long after
    // this call has returned.
    event += {this, [this, name, balance](Args... args) {
                text += name;
                ((text += " " + std::to_string(int(args))), ...);
                // The balance is asked for when the event fires, which shows whether it fires
                // before or after the change.
                text += " @" + std::to_string(balance()) + "\n";
              }};
  }
  std::string Take() { return std::exchange(text, ""); }
};

}  // namespace

TEST_F(PlayerProfileTest, EveryWalletTellsBeforeAndAfterTheChange) {
  Ref<EventManager> events = The::EventManager();
  Ref<Notes> notes = New<Notes>();
  // The currencies differ in their methods and enums but follow the same rules. Wrapping them in
  // functions of one shape lets a single loop check them all.
  struct Wallet {
    const char* name;
    std::function<int()> balance;
    std::function<bool(int)> add, spend, set;
    // The first number is the source's enum value. A second one, as in " 5 2" and " 32 3", is the
    // extra argument that add passes on.
    std::string income, outcome;  // what the events say behind the amount
  };
  PlayerProfile& p = profile();
  std::vector<Wallet> wallets{
      {"money", [&] { return p.CurrencyAmount(); },
       [&](int n) { return p.AddCurrency(n, ECurrencyIncomeSource::Chest, 2); },
       [&](int n) { return p.TrySpendCurrency(n, ECurrencyOutcomeSource::CarUnlock); },
       [&](int n) {
         // Setting needs a source for both directions, since the new amount may be above or below
         // the old one.
         return p.TrySetCurrency(n, ECurrencyIncomeSource::Chest, ECurrencyOutcomeSource::CarUnlock);
       },
       " 5 2", " 2"},
      {"gems", [&] { return p.PremiumCurrencyAmount(); },
       [&](int n) { return p.AddPremiumCurrency(n, EPremiumCurrencyIncomeSource::BattlePass); },
       [&](int n) { return p.TrySpendPremiumCurrency(n, EPremiumCurrencyOutcomeSource::CarPurchase); },
       [&](int n) {
         return p.TrySetPremiumCurrency(n, EPremiumCurrencyIncomeSource::BattlePass,
                                        EPremiumCurrencyOutcomeSource::CarPurchase);
       },
       " 4", " 3"},
      {"tickets", [&] { return p.AdsSkipTicketAmount(); },
       [&](int n) { return p.AddAdsSkipTicket(n, EAdsSkipTicketIncomeSource::IAP); },
       [&](int n) { return p.TrySpendAdsSkipTicket(n, EAdsSkipTicketOutcomeSource::Chests); },
       [&](int n) {
         return p.TrySetAdsSkipTicket(n, EAdsSkipTicketIncomeSource::IAP,
                                      EAdsSkipTicketOutcomeSource::Chests);
       },
       " 7", " 3"},
      {"season", [&] { return p.MonthlyEventCurrency(); },
       [&](int n) { return p.AddMonthlyEventCurrency(n, EMonthlyEventCurrencyIncomeSource::Supply, 3); },
       [&](int n) { return p.TrySpendMonthlyEventCurrency(n, EMonthlyEventCurrencyOutcomeSource::Supply); },
       [&](int n) {
         return p.TrySetMonthlyEventCurrency(n, EMonthlyEventCurrencyIncomeSource::Supply,
                                             EMonthlyEventCurrencyOutcomeSource::Supply);
       },
       " 32 3", " 1"},
  };
  // The number is the position in the list above, so a wallet that is moved or inserted there
  // needs its events renumbered here.
  auto of = [&](auto& event, const char* name, int wallet) {
    notes->Of(event, name, wallets[wallet].balance);
  };
  of(events->PlayerCurrencyIncoming, "in", 0);
  of(events->PlayerCurrencyOutcoming, "out", 0);
  of(events->PlayerCurrencyAmountChanged, "now", 0);
  of(events->PremiumCurrencyIncoming, "in", 1);
  of(events->PremiumCurrencyOutcoming, "out", 1);
  of(events->PlayerPremiumCurrencyAmountChanged, "now", 1);
  of(events->PlayerAdsSkipTicketIncoming, "in", 2);
  of(events->PlayerAdsSkipTicketOutcoming, "out", 2);
  of(events->PlayerAdsSkipTicketAmountChanged, "now", 2);
  of(events->MonthlyEventCurrencyIncoming, "in", 3);
  of(events->MonthlyEventCurrencyOutcoming, "out", 3);
  of(events->MonthlyEventCurrencyAmountChanged, "now", 3);

  for (const Wallet& wallet : wallets) {
    SCOPED_TRACE(wallet.name);
    EXPECT_TRUE(wallet.add(50));
    // Drops the events of the first 50. Starting the checked step from a balance other than zero
    // keeps the old balance, the amount and the new balance apart: 50, 100 and 150.
    notes->Take();
    EXPECT_TRUE(wallet.add(100));
    // The first event carries the old balance and the amount and still sees 50; the second carries
    // the new balance and already sees it.
    EXPECT_EQ(notes->Take(), "in 50 100" + wallet.income + " @50\nnow 150 @150\n");
    for (int amount : {0, -5}) {
      EXPECT_FALSE(wallet.add(amount));
      EXPECT_FALSE(wallet.spend(amount));
    }
    // One more than there is.
    EXPECT_FALSE(wallet.spend(151));
    // Setting the balance it already has counts as no change and returns false.
    EXPECT_FALSE(wallet.set(150));
    // None of the refused calls above may have told anything.
    EXPECT_EQ(notes->Take(), "");
    EXPECT_TRUE(wallet.set(60));
    // Setting a lower amount is told as spending the difference: 150 - 60 = 90.
    EXPECT_EQ(notes->Take(), "out 150 90" + wallet.outcome + " @150\nnow 60 @60\n");
    // The whole balance may be spent, down to exactly zero.
    EXPECT_TRUE(wallet.spend(60));
    EXPECT_EQ(wallet.balance(), 0);
    EXPECT_TRUE(wallet.set(2'000'000'000));
    // The sum of 4,000,000,000 doesn't fit into an int. The balance stops at 2,147,483,647 and the
    // call still counts as a success.
    EXPECT_TRUE(wallet.add(2'000'000'000));
    EXPECT_EQ(wallet.balance(), std::numeric_limits<int>::max());
    // A negative target is refused and the balance stays at its maximum, on which the check after
    // the loop relies.
    EXPECT_FALSE(wallet.set(std::numeric_limits<int>::min()));
    notes->Take();
  }
  // The season's balance is still at the maximum from the loop. Dropping it takes everything in
  // one step; the second time there is nothing left, so it returns false and stays silent.
  EXPECT_TRUE(p.DropMonthlyEventCurrency(EMonthlyEventCurrencyOutcomeSource::MonthlyEventOverConversion));
  EXPECT_EQ(notes->Take(), "out 2147483647 2147483647 0 @2147483647\nnow 0 @0\n");
  EXPECT_FALSE(p.DropMonthlyEventCurrency(EMonthlyEventCurrencyOutcomeSource::MonthlyEventOverConversion));
  EXPECT_EQ(notes->Take(), "");
}

TEST_F(PlayerProfileTest, TheDaysChallengeAndTheLadderCountUp) {
  Ref<Notes> notes = New<Notes>();
  PlayerProfile& p = profile();
  notes->Of(The::CurrencyEvents()->DailyChallengeStarsIncoming, "in",
            [&] { return p.DailyChallengeStarAmount(); });
  notes->Of(The::CurrencyEvents()->DailyChallengeStarsAmountChanged, "now",
            [&] { return p.DailyChallengeStarAmount(); });
  notes->Of(The::AccountEvents()->LeaderboardsScoreAmountIncreased, "score",
            [&] { return int(p.PlayerAccount().Score()); });
  EXPECT_TRUE(p.AddDailyChallengeStars(7, ECurrencyIncomeSource::DailyChallenge, 1));
  p.ResetDailyChallengeStars(ECurrencyIncomeSource::DailyChallenge);
  // Resetting again from zero still tells both events, unlike the wallets, which keep silent when
  // nothing changes.
  p.ResetDailyChallengeStars(ECurrencyIncomeSource::DailyChallenge);
  // A reset goes through the same incoming event as a gain, with 0 as the second number and -1
  // where the gain had its own last argument.
  EXPECT_EQ(notes->Take(),
            "in 0 7 18 1 @0\nnow 7 @7\n"
            "in 7 0 18 -1 @7\nnow 0 @0\n"
            "in 0 0 18 -1 @0\nnow 0 @0\n");
  EXPECT_FALSE(p.AddLeaderboardsScore(0, ECurrencyIncomeSource::LevelCompletion, 1));
  EXPECT_TRUE(p.AddLeaderboardsScore(30, ECurrencyIncomeSource::LevelCompletion, 2));
  // This event comes after the change: it carries the old score of 0 but already sees 30.
  EXPECT_EQ(notes->Take(), "score 0 30 1 2 @30\n");
  EXPECT_EQ(p.PlayerAccount().UnsentScore(), 30);
}

TEST_F(PlayerProfileTest, CountsLevelsByTheirKind) {
  PlayerProfile& p = profile();
  EXPECT_EQ(p.CurrentLevel(), 1);
  EXPECT_TRUE(p.IsEmpty());
  // Set beforehand, so that the check below shows that completing levels clears it.
  p.BossData().CupRewardAlreadyReceivedOnCurrentLevel = true;
  Ref<Notes> notes = New<Notes>();
  notes->Of(The::LevelEvents()->NumberOfCompletedRegularLevelsHasChanged, "levels",
            [&] { return p.CurrentLevel(); });
  p.OnLevelCompleted({ELevelType::Regular, 8, 2, true});
  p.OnLevelCompleted({ELevelType::Regular, 8, 0, false});  // gave up
  p.OnLevelCompleted({ELevelType::Boss, 2, 1, true});
  p.OnLevelCompleted({ELevelType::Special, 1, 1, true});
  // The race given up moves the level on as well, from 2 to 3, but is told with 0 as its last
  // number. The boss and the special level add no line here.
  EXPECT_EQ(notes->Take(), "levels 1 1 @2\nlevels 1 0 @3\n");
  EXPECT_EQ(p.CompletedLevelsCount(), 4);
  EXPECT_EQ(p.PlayerSpecialLevelsCount(), 1);
  // Starts at 1 and leaves out special levels: 1 + 4 completed - 1 special = 4.
  EXPECT_EQ(p.CurrentLevel(), 4);
  // Neither the race given up, with place 0, nor the boss and special levels, with place 1,
  // replace the regular one finished before.
  EXPECT_EQ(p.LastRegularPlayedLevelInfo().playerPlaceInRace, 2);
  EXPECT_FALSE(p.BossData().CupRewardAlreadyReceivedOnCurrentLevel);
  EXPECT_FALSE(p.IsEmpty());
  // Setting the total also clears the special levels, which are part of it.
  p.SetCompletedLevelsCount(0);
  EXPECT_EQ(p.PlayerSpecialLevelsCount(), 0);
}

TEST_F(PlayerProfileTest, KnowsWhatIsOwnedAndWhatIsNew) {
  // The item given here is the one to fall back on: it is selected when the selected one is
  // removed, and can't be removed itself.
  UnlockedItemData tires(1);
  // The IDs are strung together, so an event fired twice would show as "77".
  std::string selected;
  Ref<Object> owner = New<Object>();
  tires.OnSelectionChanged += {owner, [&](int id) { selected += std::to_string(id); }};
  EXPECT_FALSE(tires.HasAnyNew());
  EXPECT_TRUE(tires.Unlock(7));
  EXPECT_TRUE(tires.HasAnyNew());
  EXPECT_FALSE(tires.TrySelect(7)) << "it isn't the player's yet";
  EXPECT_TRUE(tires.UnlockAndReceive(7));
  // False, as the item was received already.
  EXPECT_FALSE(tires.UnlockAndReceive(7));
  EXPECT_TRUE(tires.TrySelect(7));
  // Selecting what is selected succeeds without another event.
  EXPECT_TRUE(tires.TrySelect(7));
  EXPECT_EQ(selected, "7");
  // 8 was never unlocked, so marking it as new makes it neither interesting nor counted.
  for (int id : {7, 8}) tires.SetNew(id);
  EXPECT_TRUE(tires.IsInteresting(7));
  EXPECT_FALSE(tires.IsInteresting(8));
  EXPECT_EQ(tires.NewAndReceivedButNotViewedCount(), 1);
  for (int id : {7, 8}) tires.View(id);
  EXPECT_FALSE(tires.HasAnyNew());
  EXPECT_FALSE(tires.IsViewed(8)) << "there was nothing to look at";

  tires.RemoveItem(7);
  // The removed item was the selected one, so the selection goes back to 1.
  EXPECT_EQ(tires.SelectedId(), 1);
  EXPECT_FALSE(tires.IsReceived(7));
  tires.RemoveItem(1);
  EXPECT_TRUE(tires.IsReceived(1));
  EXPECT_NE(TakeLog().find("Can't remove item data with ID: 1"), std::string::npos);
  EXPECT_THROW(profile().GetUnlockedItemData(Kind(4)), RangeError);
}

TEST_F(PlayerProfileTest, IsPutInOneTestGroupForever) {
  profile().SetAbPersistentGroup(12);
  // The second group is refused with a line in the log, and the first one stays.
  profile().SetAbPersistentGroup(13);
  EXPECT_NE(TakeLog().find("can't set new ab persistent group. Already set."), std::string::npos);
  EXPECT_EQ(profile().AbPersistentGroup(), 12);
}
