/*
 * Tests which car the weekly bonus falls on and how long that choice holds. The choice is kept in
 * the preference CarBonusSelectedCar: it outlasts a restart, and once the key is deleted
 * GetSelectedCar chooses anew. One test deletes it again and again to see all candidates, the
 * other moves the clock until the event ends and the key goes with it.
 */
#include "Sources/game/LiveOpsEvents/CarBonus/LiveOpsEventCarBonus.h"

#include <set>

#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "tests/Sources/game/LiveOpsEvents/LiveEventsTest.h"

namespace {

class CarBonusTest : public LiveEventsTest {
 protected:
  CarBonusTest() { Play(20); }
  static LiveOpsEventCarBonus& Bonus() { return *As<LiveOpsEventCarBonus>(EventOf("car_bonus")); }
  /// The price of the next week's car.
  static int Another() {
    Preferences::Delete("CarBonusSelectedCar");
    return Bonus().GetSelectedCar()->CostCurrency().Value;
  }
};

}  // namespace

TEST_F(CarBonusTest, IsForOneOfTheDearestCarsThatThePlayerLacks) {
  const auto& cars = The::CarBank()->ItemsT();
  ASSERT_TRUE(profile().CarDatas().IsReceived(cars[0]->ID()));
  for (size_t i = 0; i < cars.size(); ++i) {  // 1 to 7 cost 100 to 700; 8 and 9 cost gems, too
    cars[i]->data.unlockSource = i < 10 ? EUnlockSource::Shop : EUnlockSource::BattlePass;
    cars[i]->data.isPremium = i == 8;
    cars[i]->data.cost = {int(100 * i), i == 9 ? ECurrencyType::Premium : ECurrencyType::Money};
  }
  // Each price belongs to one car, so the set of prices tells which cars can be chosen.
  const auto prices = [] {
    std::set<int> found;
    for (int week = 0; week < 100; ++week) found.insert(Another());
    return found;
  };
  // Of the seven lacking cars that money can buy, the three dearest are candidates; of two, just
  // the dearer. When none is lacking, all that the shop sells for money are, even car 0 at price
  // 0.
  EXPECT_EQ(prices(), (std::set{500, 600, 700}));
  for (int i = 3; i <= 7; ++i) profile().CarDatas().UnlockAndReceive(cars[size_t(i)]->ID());
  EXPECT_EQ(prices(), std::set{200});
  for (int i = 1; i <= 2; ++i) profile().CarDatas().UnlockAndReceive(cars[size_t(i)]->ID());
  EXPECT_EQ(prices(), (std::set{0, 100, 200, 300, 400, 500, 600, 700}));
}

TEST_F(CarBonusTest, StaysTheSameUntilItsTimeIsUp) {
  GoTo("2026-03-02 12:00:00");
  const int carId = Bonus().GetSelectedCar()->ID();
  GoTo("2026-03-03 12:00:00");
  StartAgain();
  EXPECT_EQ(Bonus().GetSelectedCar()->ID(), carId);
  EXPECT_EQ(Bonus().GetEventCashMultiplier(), 2);
  EXPECT_EQ(Bonus().GetCurrentCashMultiplier(), 1) << "the player drives another one";
  // Owning the car isn't enough: it has to be the selected one before its multiplier counts.
  profile().CarDatas().UnlockAndReceive(carId);
  profile().CarDatas().TrySelect(carId);
  EXPECT_EQ(Bonus().GetCurrentCashMultiplier(), 2);
  EXPECT_EQ(Bonus().GetCurrentPointsMultiplier(), 2);
  GoTo("2026-03-04 23:45:00");
  EXPECT_FALSE(Preferences::Has("CarBonusSelectedCar"));
}
