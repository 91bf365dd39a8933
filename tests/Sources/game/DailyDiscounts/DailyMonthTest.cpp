// Thirty days of somebody who comes each day, races, and takes what is there.
#include <gtest/gtest.h>

#include "Sources/game/DailyDiscounts/DailyDiscountsManager.h"
#include "Sources/game/DailyDiscounts/DailyDiscountsParameters.h"
#include "Sources/game/DailyQuests/DailyQuestsParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/DailyDiscountsPlayerData.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/Services/Events/DailyEvents.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "tests/Sources/game/DailyGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

// Each round of the loop is one day: races fill the quests, their rewards are claimed, chest and
// deck are opened, and an offer is completed. Handlers count what the events report, and the sums
// are compared at the end.
TEST(DailyMonthTest, EachPrizeComesOnceAndTheCalendarEndsWithItsCar) {
  DailyGame game(20);
  // The race started here provides the level whose finishing place is set in the loop.
  game.StartRace();
  // Quests that races alone fill.
  for (const auto& quest : The::DailyQuestsParameters()->dailyQuestConfigs)
    quest->isEnabled = quest->ID() <= 3;

  const Ref<Object> listener = New<Object>();
  int completed = 0, claimed = 0, chests = 0, decks = 0, points = 0;
  // Keyed by type and id together, since a number alone may belong to items of different types.
  std::map<std::pair<EUnlockableItemType, int>, int> items;
  DailyEvents& events = *The::DailyEvents();
  events.DailyQuestCompleted += {listener, [&](const auto&) { ++completed; }};
  events.DailyQuestRewardClaimed += {listener, [&](int, const auto&) { ++claimed; }};
  events.DailyQuestsChestRewardReceived += {listener, [&](const auto&) { ++chests; }};
  events.DailyQuestsDeckRewardReceived += {listener, [&](const auto&) { ++decks; }};
  The::ItemEvents()->ItemReceived +=
      {listener, [&](int id, EUnlockableItemType type, auto, auto) { ++items[{type, id}]; }};

  DailyQuestsManager& quests = *The::DailyQuestsManager();
  DailyDiscountsManager& discounts = *The::DailyDiscountsManager();
  for (int day = 1; day <= 30; ++day) {
    SCOPED_TRACE("day " + std::to_string(day));
    game.clock.Advance(86'400);
    game.Seconds(0.5);
    ASSERT_EQ(quests.CurrentQuests().size(), 3u);
    for (int race = 0; race < 7; ++race) {  // the most that an epic one asks for
      // The races are played by raising their events, with the player put in first place before
      // the end is announced.
      The::RaceEvents()->RaceStarted.Invoke();
      Level::Current()->SetPlayerCarPlaceInRace(1);
      The::LevelEvents()->LevelCompleted.Invoke(true);
    }
    for (const auto& quest : DailyQuestsManager::Quests(quests.CurrentQuests())) {
      // A quest is worth its rarity plus one: rarities 0, 1 and 2 make 1 + 2 + 3 = 6 points. The
      // second claim must change nothing, which the points and the 90 claims confirm.
      points += int(quest->questRarity) + 1;
      for (int twice = 0; twice < 2; ++twice) quests.ClaimCompletedQuestReward(quest->questID);
    }
    ASSERT_TRUE(The::PlayerProfile()->DailyQuestsPlayerData().AreAllQuestsCollected());
    quests.OpenDailyChest();
    // Opening the deck sets the points back to zero, and what was above the goal isn't carried
    // over. Until then they stop at the goal, hence the min below.
    if (quests.IsDailyDeckReadyToCollect()) {
      quests.OpenDailyDeck();
      points = 0;
    }
    points = std::min(points, The::DailyQuestsParameters()->data.questPointsToGetMainPrize);
    EXPECT_EQ(The::PlayerProfile()->DailyQuestsPlayerData().questPoints, points);
    // The first offer brings a day until the calendar is full, and none after that. The second
    // falls in the same period and never does.
    EXPECT_EQ(discounts.CompleteOffer(1), day <= DailyDiscountsManager::NumberOfDailyPurchaseRewardDays());
    EXPECT_FALSE(discounts.CompleteOffer(2));
  }
  // Three quests on each of 30 days. The decks have just a lower bound, since the points depend on
  // the rarities that come up.
  EXPECT_EQ(completed, 90);
  EXPECT_EQ(claimed, 90);
  EXPECT_EQ(chests, 30);
  EXPECT_GE(decks, 4);
  EXPECT_TRUE(UnlockCommonHelper::IsReceived(EUnlockableItemType::Car, 9));
  for (const auto& [item, times] : items) EXPECT_EQ(times, 1) << NameOf(item.first) << " " << item.second;
  game.TakeLog();  // a day is over before the server has answered
}
