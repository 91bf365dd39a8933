// Picking things up in a real race.
#include <gtest/gtest.h>

#include "Sources/game/Actors/Car/AICarActor.h"
#include "Sources/game/Collectables/Core/CarTriggerForCollectables.h"
#include "Sources/game/Collectables/Core/CollectableBank.h"
#include "Sources/game/Collectables/Core/CollectableCurrency.h"
#include "Sources/game/Collectables/Core/CollectorDefault.h"
#include "Sources/game/Collectables/Core/Placement.h"
#include "Sources/game/Collectables/SuperMysterizer/CollectableBoosterVirtual.h"
#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Sound/SoundParameters.h"
#include "engine/assets/Assets.h"
#include "engine/audio/Audio.h"
#include "engine/scene/Scene.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

// Each test gets a race that is already under way, with no bots or obstacles unless the options
// say so. Money is checked through `amounts`, which gets one entry for each CurrencyCollected
// event, so both the sums and the number of payments can be compared.
class PickUpsTest : public testing::Test {
 protected:
  explicit PickUpsTest(RaceGame::Options options = {.bots = false, .obstacles = false}) : game(options) {
    // Subscribed before the race starts, so a coin taken in its first frame is counted too.
    The::RaceEvents()->CurrencyCollected += {listener, [this](double amount) { amounts.push_back(amount); }};
    game.StartRace();
  }
  /// Puts a coin where the car is.
  static Ref<CollectableCurrency> DropCoinOn(const CarActor& car) {
    Ref<SceneObject> coin = Instantiate(Assets::Get<SceneObject>("Collectables/Coin"));
    // The coin is placed once and doesn't follow the car. A test that wants it elsewhere must move
    // it before the next frame, or the car may take it here.
    coin->transform().SetPosition(car.transform().Position());
    return coin->Get<CollectableCurrency>();
  }
  static bool IsSeen(const CollectableCurrency& coin) {
    // Asks about the child "Looks" and not the coin itself, because a collected coin can outlive
    // its pickup as an object that merely shows nothing.
    return coin.transform().FindBelow("Looks")->sceneObject().ActiveInTree();
  }

  RaceGame game;
  std::vector<double> amounts;

 private:
  Ref<Object> listener = New<Object>();
};

struct PickUpsWithBotsTest : PickUpsTest {
  // Bots stay at their default, which is on. With level 0 as well, RaceGame keeps the level it has
  // first loaded instead of changing to another.
  PickUpsWithBotsTest() : PickUpsTest({.obstacles = false}) {}
  static Ref<AICarActor> Bot() { return Scene::FindFirst<AICarActor>(); }
};

struct PickUpsOfLapsTest : PickUpsTest {
  PickUpsOfLapsTest() : PickUpsTest({.level = 1, .bots = false, .obstacles = false}) {}
  static std::vector<Ref<CollectableCurrency>> CoinsOnTrack() {
    std::vector<Ref<CollectableCurrency>> coins = Scene::FindAll<CollectableCurrency>();
    // Coins that are switched off are still found in the scene, so they are dropped here to leave
    // those that a car could meet.
    std::erase_if(coins, [](const auto& coin) { return !coin->sceneObject().ActiveInTree(); });
    return coins;
  }
};

}  // namespace

TEST_F(PickUpsOfLapsTest, EachLapHasItsCoins) {
  ASSERT_EQ(The::LevelPrefabConfig()->sceneObject().Name(), "City");
  std::vector<Ref<CollectableCurrency>> coins = CoinsOnTrack();
  // A lower bound, since two empty lists would also pass the comparison at the end.
  EXPECT_GT(coins.size(), 50u);
  // Destroyed at once and not at the end of a frame, so that no old coin is counted below. The
  // list keeps its length, which is the number expected back.
  for (const auto& coin : coins) DestroyNow(Ref<SceneObject>(&coin->sceneObject()));
  // No lap is driven: the event alone must bring the coins back, and before Invoke returns, as no
  // frame runs before they are counted.
  The::RaceEvents()->LapCompletedByPlayer.Invoke(1);
  EXPECT_EQ(CoinsOnTrack().size(), coins.size());
}

TEST_F(PickUpsTest, TheOtherBankOfDevelopersHasRicherCoins) {
  const auto bank = Assets::Get<CollectableBank>("DataBanks/CollectableBankAlt");
  const auto& coin = bank->GetCollectableParameters(ECollectableKind::Currency)->_prefabAssetReference;
  Instantiate(Assets::Get<SceneObject>(coin.Address()))
      ->transform()
      .SetPosition(game.Car().transform().Position());
  game.Seconds(0.5);
  // Counts the payments of 10 and ignores others, because the car drives on for half a second and
  // may take ordinary coins from the road.
  EXPECT_EQ(std::ranges::count(amounts, 10), 1);
}

TEST_F(PickUpsTest, CoinsLieOnEveryPlaceForThem) {
  int places = 0, coins = 0;
  for (const auto& place : Scene::FindAll<Placement>()) {
    if (!place->CouldSpawnCollectable(ECollectableKind::Currency)) continue;
    ++places;
    // A place adds one at most, however many coins are below it, so equal totals mean that no
    // place is empty.
    coins += place->GetInChildren<CollectableCurrency>() ? 1 : 0;
  }
  EXPECT_GT(places, 60);
  EXPECT_EQ(coins, places);
}

TEST_F(PickUpsTest, ACoinIsCollectedOnceAndVanishes) {
  auto coin = DropCoinOn(game.Car());
  game.Seconds(0.2);
  // Comparing the whole list also catches a second payment for the same coin during these 0.2
  // seconds.
  EXPECT_EQ(amounts, std::vector{1.25});
  EXPECT_FALSE(IsSeen(*coin));
}

TEST_F(PickUpsTest, ACoinOnItsWayToACarTakesNothingAway) {
  Ref<SceneObject> box = Instantiate(Assets::Get<SceneObject>("Collectables/SuperMysterizer"));
  auto coin = DropCoinOn(game.Car());
  // The parent comes first, as the next position is local to the car. The box is then put where
  // the coin is, 8 above the car, so that the coin meets it and the car doesn't.
  coin->transform().SetParent(&game.Car().transform());
  coin->transform().SetLocalPosition({0, 8, 0});
  box->transform().SetPosition(coin->transform().Position());
  game.Seconds(0.2);
  EXPECT_TRUE(box->transform().FindBelow("Looks")->sceneObject().ActiveInTree());
}

TEST_F(PickUpsTest, WhatGoesWhileItIsCollectedGivesNothing) {
  std::vector<std::string> warnings;
  Ref<Object> reader = New<Object>();
  Subscription reading = LogListeners().Subscribe({reader, [&](const LogEntry& entry) {
                                                     // Anything above plain information counts, so a
                                                     // complaint about the vanished coin fails the test
                                                     // even if no money is paid.
                                                     if (entry.level != LogLevel::Information)
                                                       warnings.push_back(entry.text);
                                                   }});
  auto collector = New<CollectorDefault>(The::PlayerCar());
  // The delay leaves a gap to act in: the coin is destroyed after 0.1 seconds, while it is being
  // pulled in, and the wait goes on to 0.6, well past the 0.3 at which it would have paid.
  collector->SetDelay(0.3f);
  game.Car().CarTriggerForCollectables()->AddObjectCollector(collector);
  auto coin = DropCoinOn(game.Car());
  game.Seconds(0.1);
  DestroyNow(Ref<SceneObject>(&coin->sceneObject()));
  game.Seconds(0.5);
  EXPECT_TRUE(amounts.empty());
  EXPECT_EQ(warnings, std::vector<std::string>());
}

TEST_F(PickUpsTest, DoubleMoneyMakesTwoOfOne) {
  The::RaceEvents()->PlayerBoosterCollected.Invoke(EBoosterType::CollectableCurrencyX2);
  DropCoinOn(game.Car());
  game.Seconds(0.2);
  // The doubling shows as two payments of 1.25 and not as one of 2.5, so whoever listens to the
  // event must add them up.
  EXPECT_EQ(amounts, (std::vector{1.25, 1.25}));
}

TEST_F(PickUpsTest, AMagnetBringsWhatIsBesideTheCar) {
  The::RaceEvents()->PlayerBoosterCollected.Invoke(EBoosterType::CollectableMagnet);
  auto coin = DropCoinOn(game.Car());
  // Moved 4 to the side before a frame has run, so the car never touches the coin where it was
  // dropped and only the magnet can bring it.
  coin->transform().SetPosition(game.Car().transform().PointToWorld({4, 0, 0}));
  game.Seconds(0.3);
  EXPECT_EQ(amounts, std::vector{1.25});
  // A local position near zero means that the coin now hangs below the car and has reached its
  // middle.
  EXPECT_LT(glm::length(coin->transform().LocalPosition()), 0.01f);
  game.Seconds(6);
  EXPECT_FALSE(coin) << "it would ride along for ever";
}

TEST_F(PickUpsTest, AMagnetWorksBesideWhateverWasFoundBeforeAndAfterIt) {
  using enum EBoosterType;
  // The magnet comes second in one pair and first in the other, so neither an older nor a newer
  // booster may switch it off.
  for (auto [first, second] : {std::pair(CollectableCurrencyX2, CollectableMagnet),
                               std::pair(CollectableMagnet, CollectableNitro)}) {
    The::RaceEvents()->CarRespawned(The::PlayerCar());  // it has lost what it had
    The::RaceEvents()->PlayerBoosterCollected(first);
    The::RaceEvents()->PlayerBoosterCollected(second);
    auto coin = DropCoinOn(game.Car());
    coin->transform().SetPosition(game.Car().transform().PointToWorld({4, 0, 0}));
    // Starts a little above the real distance of 4, so that the first frame passes too. After that
    // the coin may not fall back by more than 0.01 in any frame, although the car is moving.
    float way = 4.1f;
    for (int frame = 0; frame < 15; ++frame) {
      game.Frames(1);
      float left = glm::distance(coin->transform().Position(), game.Car().transform().Position());
      EXPECT_LT(left, way + 0.01f) << frame;
      way = left;
    }
    EXPECT_LT(way, 0.01f);
  }
  // The first round pays twice because of the doubled money, the second once: 2 + 1 = 3. A
  // doubling that outlived the respawn would make it 4.
  EXPECT_EQ(amounts.size(), 3u);
}

TEST_F(PickUpsTest, ACollectorMayPullThingsInWithoutAMagnet) {
  auto collector = New<CollectorDefault>(The::PlayerCar());
  collector->SetDelay(0.3f);
  game.Car().CarTriggerForCollectables()->AddObjectCollector(collector);
  auto coin = DropCoinOn(game.Car());
  // With a delay of 0.3 seconds, nothing is paid after 0.2 and the coin is paid by 0.4.
  game.Seconds(0.2);
  EXPECT_TRUE(amounts.empty()) << "it is still on its way";
  game.Seconds(0.2);
  EXPECT_EQ(amounts, std::vector{1.25});
  game.Car().CarTriggerForCollectables()->RemoveObjectCollector(collector);
  DropCoinOn(game.Car());
  // Shorter than the delay of the removed collector, so a payment by now shows that coins are
  // taken at once again.
  game.Seconds(0.1);
  EXPECT_EQ(amounts.size(), 2u);
}

TEST_F(PickUpsTest, OnTheWayBackToTheRoadNothingIsCollected) {
  game.Car().TriggerRespawn(1);
  // Dropped after the respawn has begun, so the coin lies where the car is now and not where it
  // was before.
  auto coin = DropCoinOn(game.Car());
  game.Seconds(0.2);
  EXPECT_TRUE(amounts.empty());
  EXPECT_TRUE(IsSeen(*coin));
}

TEST_F(PickUpsTest, QuickCoinsSoundHigherAndHigher) {
  const Sound::SoundParameters& sounds = *The::SoundParameters();
  auto series = New<CollectableCurrencySequenceManager>();
  float step = sounds.CurrencyCollectionIncrementCoefficient / float(sounds.CurrencyCollectionMaxPitchSteps);
  // Goes two past the highest step to show that the value stays there. With 5 steps and a
  // coefficient of 1 it would be 0.2, 0.4, 0.6, 0.8, 1, 1, 1.
  for (int i = 1; i <= sounds.CurrencyCollectionMaxPitchSteps + 2; ++i) {
    EXPECT_FLOAT_EQ(series->RegisterCollectAndGetRtpcValue(),
                    std::min(float(i), float(sounds.CurrencyCollectionMaxPitchSteps)) * step);
    game.Frames(2);
  }
  // Just longer than a series may pause, so the next coin starts again from the first step.
  game.Seconds(sounds.CurrencyCollectionSeriesInterval + 0.1);
  EXPECT_FLOAT_EQ(series->RegisterCollectAndGetRtpcValue(), step);
}

TEST_F(PickUpsTest, ACoinKeepsItsHeightWhileTheNextOneSounds) {
  auto heightOf = [](const CollectableCurrency& coin) {
    // The parameter is read for the coin's own object. One value shared by all would let the
    // second coin change the sound of the first.
    return audio::Parameter("CurrencyCollected", Ref<SceneObject>(&coin.sceneObject()));
  };
  auto first = DropCoinOn(game.Car());
  game.Seconds(0.1);
  float height = heightOf(*first);
  // Comes 0.1 seconds after the first one, to belong to the same series and sound higher.
  auto second = DropCoinOn(game.Car());
  game.Seconds(0.1);
  EXPECT_GT(height, 0);
  EXPECT_GT(heightOf(*second), height);
  EXPECT_EQ(heightOf(*first), height);
}

TEST_F(PickUpsWithBotsTest, BotsLeaveCoinsToThePlayerAndEarnNothing) {
  auto coin = DropCoinOn(*Bot());
  game.Seconds(0.2);
  EXPECT_TRUE(IsSeen(*coin));
  // Calls the coin directly, past the bot's trigger, so the coin itself must also refuse to pay
  // for a bot.
  coin->OnCollected(&Bot()->sceneObject());
  EXPECT_TRUE(amounts.empty());
}

TEST_F(PickUpsWithBotsTest, BotsGetTheBoostersThatTheyFindForAWhile) {
  auto magnet = New<CollectableBoosterVirtual>(EBoosterType::CollectableMagnet);
  Ref<AICarActor> bot = Bot();
  const CarTriggerForCollectables& trigger = *bot->CarTriggerForCollectables();
  // Copies of the radii from before the booster. `trigger` is a reference and shows the current
  // value at each later check.
  float radius = trigger.Radius(), ofPlayer = game.Car().CarTriggerForCollectables()->Radius();
  magnet->OnCollected(&bot->sceneObject());
  EXPECT_FLOAT_EQ(trigger.Radius(), radius * 3);
  EXPECT_FLOAT_EQ(game.Car().CarTriggerForCollectables()->Radius(), ofPlayer);
  game.Seconds(3);
  magnet->OnCollected(&bot->sceneObject());  // its full time again
  // Seven seconds after the first pickup and four after the second. The last check comes at 8.5,
  // so one pickup lasts between 4 and 5.5 seconds, and the second must have started the time anew.
  game.Seconds(4);
  // Three times and not nine: a repeated pickup prolongs the effect without multiplying it again.
  EXPECT_FLOAT_EQ(trigger.Radius(), radius * 3);
  game.Seconds(1.5);
  EXPECT_FLOAT_EQ(trigger.Radius(), radius);
}

TEST_F(PickUpsWithBotsTest, OnlyThePlayerIsReportedForBoxesButBotsGetTheBoostersToo) {
  std::vector<std::string> reports;
  int chests = 0, boosters = 0, ofBots = 0, spawned = 0;
  Ref<Object> reader = New<Object>();
  EventManager& events = *The::EventManager();
  events.EventCollectableCollected() += {reader, [&](const Ref<ICollectable>& thing, const auto&) {
                                           reports.push_back(thing->GetAnalyticsName());
                                         }};
  events.SecretBoxCollected += {reader, [&] { ++chests; }};
  events.PlayerBoosterSpawned += {reader, [&](EBoosterType) { ++spawned; }};
  events.PlayerBoosterCollected += {reader, [&](EBoosterType) { ++boosters; }};
  events.BotBoosterCollected += {reader, [&](EBoosterType, const Ref<AICarActor>&) { ++ofBots; }};
  // The player comes first, then a bot, and each meets both boxes. The casts give the two car
  // types one common type, which the list needs.
  for (const CarActor* car :
       {static_cast<const CarActor*>(&game.Car()), static_cast<const CarActor*>(&*Bot())}) {
    for (const char* kind : {"SuperMysterizer", "SecretBox"}) {
      Ref<SceneObject> box = Instantiate(Assets::Get<SceneObject>(std::string("Collectables/") + kind));
      box->transform().SetPosition(car->transform().Position());
      game.Seconds(0.2);
      EXPECT_FALSE(box->transform().FindBelow("Looks")->sceneObject().ActiveInTree()) << kind;
      EXPECT_FALSE(box->transform().FindBelow("Sparkle")) << "it goes along with the car";
    }
  }
  // The exact list shows that the player's two boxes are reported in the order of pickup and that
  // the bot's boxes add nothing.
  EXPECT_EQ(reports,
            (std::vector<std::string>{"liveops_fridaysurprise_question", "liveops_treasuremonday_chest"}));
  EXPECT_EQ(chests, 1);
  // Two spawned against one collected by the player: this event comes for the bot's booster as
  // well, whatever its name says.
  EXPECT_EQ(spawned, 2);
  EXPECT_EQ(boosters, 1);
  EXPECT_EQ(ofBots, 1);
}
