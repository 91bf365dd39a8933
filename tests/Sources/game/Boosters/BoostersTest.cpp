// Boosters on the cars of a real race.
#include <gtest/gtest.h>

#include "Sources/game/Actors/Car/AICarActor.h"
#include "Sources/game/Actors/Car/CarBody.h"
#include "Sources/game/Actors/Car/CarInvulnerability.h"
#include "Sources/game/Actors/Car/CarTrigger.h"
#include "Sources/game/Actors/Car/Movement/CarMovementModule.h"
#include "Sources/game/Boosters/BoosterDefinitionExtensions.h"
#include "Sources/game/Boosters/BoosterServiceProviders.h"
#include "Sources/game/Boosters/BoosterTimerInfoProvider.h"
#include "Sources/game/Boosters/BundledBoosterImplementation.h"
#include "Sources/game/Boosters/MagnetBoosterImplementation.h"
#include "Sources/game/Boosters/NitroBoosterEntity.h"
#include "Sources/game/Boosters/NitroBoosterImplementation.h"
#include "Sources/game/Boosters/ShieldBoosterImplementation.h"
#include "Sources/game/Boosters/UI/UIBoostersWidgetsList.h"
#include "Sources/game/Collectables/Core/CarTriggerForCollectables.h"
#include "Sources/game/Data/Car/CarMovementParameters.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/Parameters/Boosters/BoostersParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Track/CarVelocityChange.h"
#include "Sources/game/Track/GuideSpline.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Track/ObstacleTrigger.h"
#include "engine/audio/Audio.h"
#include "engine/physics/BoxCollider.h"
#include "engine/scene/Scene.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

/// The player alone on the road, and what the events tell of his boosters: "+Nitro -Nitro".
class BoostersTest : public testing::Test {
 protected:
  // Listens before the race starts, so that boosters which begin with it are told as well.
  BoostersTest() : game({.bots = false, .obstacles = false}) {
    The::RaceEvents()->PlayerBoosterActivated += {listener, [this](EBoosterType type) { Tell(" +", type); }};
    The::RaceEvents()->PlayerBoosterEffectEnded +=
        {listener, [this](EBoosterType type) { Tell(" -", type); }};
    game.StartRace();
  }

  static void Give(EBoosterType type, int charges) {
    // Sets the count and doesn't add to it, so whatever he held before is replaced.
    Charges().SetBoosterCharges(type, charges, EBoosterUnlockCurrencySource{});
  }
  static BoostersChargesGameData& Charges() { return The::PlayerProfile()->BoostersChargesData(); }
  // T has to be the class that the definition of this type makes, since the result is cast to it.
  template <class T>
  Ref<T> Booster(EBoosterType type) {
    return As<T>(BoosterDefinitionExtensions::GetBoosterImplementationFor(
        The::BoostersParameters()->GetBoosterDefinitionByBoosterType(type), The::PlayerCar()));
  }
  // Stands for driving over a booster on the road: whoever listens to the event gives it to the
  // car.
  static void Collect(EBoosterType type) { The::RaceEvents()->PlayerBoosterCollected.Invoke(type); }

  /// The car runs into something deadly.
  void Hit(bool destructible) {
    // Builds the obstacle and its zone by hand. Nothing has to move, because the hit is the direct
    // call on the car's trigger at the end, handled before Hit returns.
    auto obstacle = SceneObject::Make("Obstacle")->Add<Obstacle>();
    obstacle->m_IsDestructible = destructible;
    Ref<SceneObject> zone = SceneObject::Make("Zone", &obstacle->transform());
    zone->SetTag("Wall");
    zone->SetActive(false);
    auto trigger = zone->Add<ObstacleTrigger>();
    trigger->obstacle = obstacle;
    game.Car().CarBody()->Trigger->OnObstacleTriggerTriggered(trigger);
  }
  // Empties the text as it hands it over, so each check sees only what came since the last one.
  // Each entry begins with a space, and so do the expected texts.
  std::string Told() { return std::exchange(told_, ""); }

  RaceGame game;

 private:
  void Tell(const char* sign, EBoosterType type) { told_ += sign + NameOf(type); }
  Ref<Object> listener = New<Object>();
  std::string told_;
};

}  // namespace

TEST_F(BoostersTest, NitroOutranksAnAreaWhichReturnsAfterIt) {
  // A copy, so that the speeds set here leave the car's own parameters alone.
  auto parameters = New<CarMovementParameters>(*game.Car().movementParameters);
  // Changes the car's own limit and reads the one in force. The car gets this same object below,
  // so a new value counts at once.
  auto limitAt = [&](float speed) {
    parameters->MaxSpeedKMPerHour = speed;
    return game.Car().MovementModule()->MaxSpeed();
  };
  game.Car().SetMovementParameters(parameters);
  auto area = SceneObject::Make("Area", &game.Car().transform())->Add<CarVelocityChangeArea>();
  // Both ends are overridden with the same 250, so the direction in which the car goes through the
  // area makes no difference.
  area->overrideAreaParametersAtMinVelocityDeviation = area->overrideAreaParametersAtMaxVelocityDeviation =
      true;
  area->areaParametersAtMinVelocityDeviation = area->areaParametersAtMaxVelocityDeviation = {250, 0};
  The::CarVelocityChangeSystem()->OnTriggerEnter(The::PlayerCar(), area);
  EXPECT_FLOAT_EQ(limitAt(200), 250);

  Give(EBoosterType::Nitro, 5);
  auto nitro = Booster<NitroBoosterImplementation>(EBoosterType::Nitro);
  nitro->ActivateBooster(2);
  // A nitro pays when it is activated: 5 less the 2 used leaves 3. A shield pays for each hit
  // instead.
  EXPECT_EQ(Charges().GetBoosterChargesAmount(EBoosterType::Nitro), 3);
  EXPECT_FLOAT_EQ(limitAt(200), 310);
  // 240 is less than the area's 250, so the nitro really outranks the area and isn't just the
  // higher of two limits.
  EXPECT_FLOAT_EQ(limitAt(120), 240);
  game.WaitUntil([&] { return !nitro->IsBoosterActivated(); }, "the end of the nitro");
  // The car hasn't left the area, so its 250 holds again as soon as the nitro is over.
  EXPECT_FLOAT_EQ(limitAt(200), 250);
  // A nitro brings a second booster of type None with it, which begins after it and ends after it.
  EXPECT_EQ(Told(), " +Nitro +None -Nitro -None");
}

TEST_F(BoostersTest, AnAreaMayGoRoundABend) {
  // The car goes along z while the area is turned by 90 degrees. That gives the limit from the
  // minimum parameters; going along with the area gives the one from the maximum.
  game.Car().Rigidbody()->SetVelocity({0, 0, 20});
  auto area = SceneObject::Make("Area")->Add<CarVelocityChangeArea>();
  area->transform().SetRotation(AngleAxis(90, up));
  const float across = area->ParametersFor(game.Car()).maxSpeedAllowed;
  EXPECT_EQ(
      across,
      The::CarVelocityChangeAreaDefaultParameters()->AreaParametersAtMinVelocityDeviation.maxSpeedAllowed);
  area->spline = SceneObject::Make("Bend")->Add<GuideSpline>();
  area->spline->transform().SetPosition(game.Car().transform().Position());
  // Relative to the car, the bend begins straight along z and ends along x. Its middle lies at the
  // car, where it runs the way the car goes, though the area itself is still turned.
  area->spline->points = {{0, 0, -20}, {0, 0, 0}, {0, 0, 20}, {20, 0, 40}, {40, 0, 40}};
  EXPECT_EQ(
      area->ParametersFor(game.Car()).maxSpeedAllowed,
      The::CarVelocityChangeAreaDefaultParameters()->AreaParametersAtMaxVelocityDeviation.maxSpeedAllowed);
  // Moves the bend's last point, 40 0 40, onto the car. The road runs along x there, so the car is
  // across it again.
  area->spline->transform().SetPosition(game.Car().transform().Position() - Vec3(40, 0, 40));
  EXPECT_EQ(area->ParametersFor(game.Car()).maxSpeedAllowed, across);
}

TEST_F(BoostersTest, TheSpeedShownWithNitroHasItsOwnScaleAndEndsWithoutALeap) {
  float most = 0, now = 0, biggestDrop = 0;
  auto listener = New<Object>();
  The::RaceEvents()->PlayerCarSpeedChanged += {listener, [&](float speed, float) {
                                                 // The drop is measured against the last speed told,
                                                 // so it must be worked out before that is
                                                 // overwritten.
                                                 biggestDrop = std::max(biggestDrop, now - speed);
                                                 now = speed;
                                                 most = std::max(most, speed);
                                               }};
  game.WaitUntil([&] { return game.Car().SpeedInKmPerHour() > 215; }, "speed", 20);
  // One is the highest speed shown, the other the car's real one. The two scales are compared by
  // their growth, not by their values.
  const float usual = most, before = game.Car().SpeedInKmPerHour();
  Booster<NitroBoosterImplementation>(EBoosterType::Nitro)->ActivateBooster(1);
  game.Frames(2);
  // The change of scale mustn't show as a jump: just after the start the number is still within 15
  // percent of the usual.
  EXPECT_NEAR(now, usual, usual * 0.15f);
  // Forgets the drops from the run-up, so that what is checked below belongs to the nitro and its
  // end.
  biggestDrop = 0;
  float fastest = 0;
  game.WaitUntil(
      [&] {
        fastest = std::max(fastest, game.Car().SpeedInKmPerHour());
        return !game.Car().IsNitroActive();
      },
      "the end of the nitro");
  // The nitro is over by now, and a leap down would come in the frames right after it.
  game.Frames(5);
  // The number shown must grow at least 5 percent more than the real speed. If the car gets 1.4
  // times as fast, the number has to pass 1.47 times the usual.
  EXPECT_GT(most / usual, fastest / before * 1.05f);
  EXPECT_LT(biggestDrop, 8);
}

TEST_F(BoostersTest, AFoundNitroMakesTheOneAtWorkLonger) {
  Give(EBoosterType::Nitro, 1);
  auto nitro = Booster<NitroBoosterImplementation>(EBoosterType::Nitro);
  nitro->ActivateBooster(1);
  float before = nitro->BoosterTimerInfoProvider()->TimeLeft();
  Collect(EBoosterType::CollectableNitro);
  // The found one doesn't start beside the nitro at work but adds its 2 seconds to it.
  EXPECT_FLOAT_EQ(nitro->BoosterTimerInfoProvider()->TimeLeft(), before + 2);
  nitro->Remove();
  Told();
  Collect(EBoosterType::CollectableNitro);
  // With no nitro left to lengthen, the same pickup starts one of its own.
  EXPECT_TRUE(game.Car().IsNitroActive());
  // A respawn ends a nitro before its time is up.
  The::RaceEvents()->CarRespawned.Invoke(The::PlayerCar());
  EXPECT_FALSE(game.Car().IsNitroActive());
}

TEST_F(BoostersTest, ANitroTakesOverFromAFoundOne) {
  Give(EBoosterType::Nitro, 1);
  Collect(EBoosterType::CollectableNitro);
  game.Seconds(1);
  Told();
  auto nitro = Booster<NitroBoosterImplementation>(EBoosterType::Nitro);
  nitro->ActivateBooster(1);
  // The found one ends completely before the new one begins, so the two are never told as active
  // together.
  EXPECT_EQ(Told(), " -CollectableNitro -None +Nitro +None");
  // The nitro's own 5 seconds and what was left of the found one: 2 seconds less the 1 that has
  // passed.
  EXPECT_NEAR(nitro->BoosterTimerInfoProvider()->TimeLeft(), 5 + 1, 0.1f);
  // Longer than the found one had left, so this notices if its end still switched the car's nitro
  // off.
  game.Seconds(2);
  EXPECT_TRUE(game.Car().IsNitroActive());
}

TEST_F(BoostersTest, AShieldWithTwoChargesTakesTwoHits) {
  Give(EBoosterType::Shield, 2);
  auto shield = Booster<ShieldBoosterImplementation>(EBoosterType::Shield);
  shield->ActivateBooster(2);
  Hit(true);
  EXPECT_EQ(shield->BoosterChargesLeft(), 1);
  // The profile loses a charge with each hit and not at the activation: 2 before, 1 now.
  EXPECT_EQ(Charges().GetBoosterChargesAmount(EBoosterType::Shield), 1);
  Hit(true);
  EXPECT_FALSE(shield->IsBoosterActivated());
  EXPECT_EQ(Charges().GetBoosterChargesAmount(EBoosterType::Shield), 0);
  EXPECT_FALSE(game.Car().IsRespawning());
  // Both charges are gone, so the third hit meets a bare car.
  Hit(true);
  EXPECT_TRUE(game.Car().IsRespawning());
}

TEST_F(BoostersTest, MoreChargesAreNoHit) {
  Give(EBoosterType::Shield, 2);
  auto shield = Booster<ShieldBoosterImplementation>(EBoosterType::Shield);
  shield->ActivateBooster(1);
  // Changes the number of charges as a hit does, but upwards from 1 to 2. The sparks must tell the
  // two apart.
  shield->ExtendByCharges(1);
  // Found while it is still hidden, and looked at again after the hit.
  const SceneObject& sparks = game.Car().transform().FindBelow("Hit")->sceneObject();
  EXPECT_EQ(shield->BoosterChargesLeft(), 2);
  EXPECT_FALSE(sparks.ActiveInTree());
  Hit(true);
  EXPECT_TRUE(sparks.ActiveInTree());
}

TEST_F(BoostersTest, AShieldIsNoHelpAgainstWhatCannotBreak) {
  Give(EBoosterType::Shield, 2);
  auto shield = Booster<ShieldBoosterImplementation>(EBoosterType::Shield);
  shield->ActivateBooster(2);
  Hit(false);
  EXPECT_TRUE(game.Car().IsRespawning());
  // The shield doesn't pay for a hit that it couldn't stop.
  EXPECT_EQ(shield->BoosterChargesLeft(), 2);
}

TEST_F(BoostersTest, AFoundShieldSavesTheCharges) {
  Give(EBoosterType::Shield, 2);
  auto shield = Booster<ShieldBoosterImplementation>(EBoosterType::Shield);
  shield->ActivateBooster(2);
  Collect(EBoosterType::CollectableShield);
  // The found shield goes first. The one with charges is set aside, not used up, and waits for its
  // turn.
  EXPECT_FALSE(shield->IsBoosterActivated());
  game.Seconds(0.1);  // what ended in the last frame has gone
  Hit(true);          // the found one takes it
  EXPECT_FALSE(game.Car().IsRespawning());
  EXPECT_TRUE(shield->IsBoosterActivated());
  EXPECT_TRUE(game.Car().IsShieldActive());
  // Opened again by itself with both charges, since the found one paid for the hit.
  EXPECT_EQ(shield->BoosterChargesLeft(), 2);

  // Sets the charged shield aside once more. Now the finish comes before its turn, and has to call
  // off its return.
  Collect(EBoosterType::CollectableShield);
  The::LevelEvents()->LevelCompleted.Invoke(true);
  EXPECT_FALSE(shield->IsBoosterActivated()) << "it would open again behind the finish";

  // The finish ended it, so it is activated anew to try the same with a level that is cleared.
  shield->ActivateBooster(2);
  Collect(EBoosterType::CollectableShield);
  The::LevelEvents()->LevelCleared.Invoke();
  EXPECT_FALSE(shield->IsBoosterActivated()) << "it would go on without a level";
}

TEST_F(BoostersTest, AMagnetReachesFurtherUntilTheCarRespawns) {
  const CarTriggerForCollectables& trigger = *game.Car().CarTriggerForCollectables();
  float radius = trigger.Radius();
  Collect(EBoosterType::CollectableMagnet);
  // A second one while the first works mustn't multiply again: the radius is 3 times the usual,
  // not 9, and just one start is told.
  Collect(EBoosterType::CollectableMagnet);
  EXPECT_FLOAT_EQ(trigger.Radius(), radius * 3);
  EXPECT_EQ(Told(), " +CollectableMagnet");
  The::RaceEvents()->CarRespawned.Invoke(The::PlayerCar());
  EXPECT_FLOAT_EQ(trigger.Radius(), radius);
  // Gives an effect that was still on its way when the magnet ended the time to turn up.
  game.Seconds(0.2);
  EXPECT_EQ(game.Car().transform().FindBelow("Magnet"), nullptr) << "its effect came after its end";
}

TEST_F(BoostersTest, SeveralMayWorkAsOne) {
  auto magnet = [&](EBoosterType type) {
    return New<MagnetBoosterImplementation>(The::PlayerCar(), AssetRef<SceneObject>(), type, 2);
  };
  auto bundle = New<BundledBoosterImplementation>(std::vector<Ref<IBoosterImplementation>>{
      magnet(EBoosterType::CollectableMagnet), magnet(EBoosterType::None)});
  bundle->ActivateBooster(1);
  EXPECT_TRUE(bundle->IsBoosterActivated());
  bundle->Remove();
  EXPECT_FALSE(bundle->IsBoosterActivated());
  // The parts begin and end in the order of the list, and the bundle adds no event of its own.
  EXPECT_EQ(Told(), " +CollectableMagnet +None -CollectableMagnet -None");
}

TEST(BoostersOnTheRoadTest, AShieldBreaksABarrier) {
  for (bool isShielded : {false, true}) {
    // A new game for each turn, because the first leaves a crashed car and the second a broken
    // barrier.
    RaceGame game({.bots = false});
    Ref<Obstacle> barrier = game.FindOnTrack("Barrier").Get<Obstacle>();
    game.StartRace();
    if (isShielded) The::RaceEvents()->PlayerBoosterCollected.Invoke(EBoosterType::CollectableShield);
    const Transform& place = barrier->transform();
    // Puts the car 25 before the barrier and facing it. At 40 a second it covers about 32 in the
    // 0.8 seconds, enough to reach the barrier.
    game.Car().Setup(place.PointToWorld({0, 0, -25}), place.Rotation(),
                     LevelPrefabConfig::Current()->RoadSlicesMap());
    game.Car().EnableAcceleration();
    game.Car().Rigidbody()->SetVelocity(place.Forward() * 40.f);
    game.Seconds(0.8);
    EXPECT_EQ(game.Car().IsRespawning(), !isShielded);
    EXPECT_EQ(barrier->sceneObject().ActiveInTree(), !isShielded);
    // Holds in both turns: the found shield was used up by the barrier, and the bare car had none.
    EXPECT_FALSE(game.Car().CarBody()->Trigger->IsInObstacleIgnoreMode()) << "it took one hit";
  }
}

TEST(BoostersOnTheRoadTest, OnlyThePlayersShieldShowsItsTime) {
  RaceGame game({.obstacles = false});
  game.StartRace();
  // This game keeps its bots, so there is a rival to give the same shield to.
  auto bot = Scene::FindFirst<AICarActor>();
  The::RaceEvents()->PlayerBoosterCollected.Invoke(EBoosterType::CollectableShield);
  The::RaceEvents()->BotBoosterCollected.Invoke(EBoosterType::CollectableShield, bot);
  auto isSeen = [](const CarActor& car, const char* part) {
    // Looks a part up even when it is hidden, so both cars must have it. Whether it is seen
    // depends on its parents too.
    return car.transform().FindBelow(part)->sceneObject().ActiveInTree();
  };
  for (const char* part : {"Arch", "Over"}) {
    EXPECT_TRUE(isSeen(game.Car(), part)) << part;
    EXPECT_FALSE(isSeen(*bot, part)) << part;
  }
  // The rival does have a shield, so the missing parts above aren't just a missing shield.
  EXPECT_TRUE(isSeen(*bot, "Bubble"));
}

TEST(BoostersOnTheRoadTest, TheWaitingCarShowsWhatItBeginsWith) {
  RaceGame game({.bots = false, .obstacles = false});
  auto shown = [&] {
    // Counts direct children alone. A bubble that lies deeper, within something else on the car,
    // isn't counted.
    return std::ranges::count(game.Car().transform().Children(), "Bubble",
                              [](const auto& child) { return child->Name(); });
  };
  BoostersChargesGameData& charges = The::PlayerProfile()->BoostersChargesData();
  EXPECT_EQ(shown(), 0) << "nitro waits for its button";
  // Going from 1 to 2 charges changes the profile again, and mustn't put a second bubble on the
  // car.
  for (int held : {1, 2}) {
    charges.SetBoosterCharges(EBoosterType::Shield, held, {});
    EXPECT_EQ(shown(), 1);
  }
  The::LevelSetupUtility()->PerformLevelTransition(false, false);
  // While the gameplay is paused between two levels no bubble may be left over. The next level
  // brings it back.
  game.WaitUntil([] { return Ortavia::GetUpdater(Ortavia::EUpdateLayer::Gameplay)->IsPaused(); }, "the way");
  EXPECT_EQ(shown(), 0);
  game.WaitForLevel();
  EXPECT_EQ(shown(), 1);
  game.StartRace();
  game.Frames(1);
  EXPECT_EQ(shown(), 0) << "the shield itself is there now";
}

TEST(BoostersOnTheRoadTest, AShieldIsListedFromTheStart) {
  RaceGame game({.bots = false, .obstacles = false});
  // Must come before the start, because the shield begins with the race and nobody activates it
  // here.
  PlayerProfile::Current()->BoostersChargesData().SetBoosterCharges(EBoosterType::Shield, 1, {});
  game.StartRace();
  game.Seconds(1);
  ASSERT_TRUE(game.Car().IsShieldActive());
  EXPECT_TRUE(game.Find("Boosters").GetInChildren<UIBoosterWidget>());
  // Clearing the level has to empty the list as well, or the widget would stay on for the next
  // one.
  The::LevelEvents()->LevelCleared.Invoke();
  EXPECT_FALSE(game.Find("Boosters").GetInChildren<UIBoosterWidget>());
}

TEST(BoostersOnTheRoadTest, WhereNoChargeMayBeUsedNoShieldBeginsAndLastsForever) {
  RaceGame game({.bots = false, .obstacles = false});
  // Changes the definition before the charge is given, so the waiting car is already judged by it:
  // one is held, but none may be used.
  As<ShieldBoosterDefinition>(
      The::BoostersParameters()->GetBoosterDefinitionByBoosterType(EBoosterType::Shield))
      ->internalData.numberOfChargesAllowedToUsePerLevel = 0;
  PlayerProfile::Current()->BoostersChargesData().SetBoosterCharges(EBoosterType::Shield, 1, {});
  EXPECT_EQ(game.Car().transform().FindBelow("Bubble"), nullptr);
  game.StartRace();
  EXPECT_FALSE(game.Car().IsShieldActive());
}

TEST(BoostersOnTheRoadTest, NoNitroGetsACarThroughATriggerAgainstIt) {
  RaceGame game({.bots = false, .obstacles = false});
  game.StartRace();
  The::RaceEvents()->PlayerBoosterCollected.Invoke(EBoosterType::CollectableNitro);
  Ref<SceneObject> wall = SceneObject::Make("Wall");
  // Right on the car, so the two touch at the next steps of the physics without any driving.
  wall->transform().SetPosition(game.Car().transform().Position());
  wall->Add<BoxCollider>()->SetTrigger(true);
  wall->Add<NitroBoosterCarTrigger>();
  game.Seconds(0.1);
  EXPECT_TRUE(game.Car().IsRespawning());
}

TEST(BoostersOnTheRoadTest, ANitroThatIsFoundBehindTheFinishLeavesTheCarThere) {
  RaceGame game({.obstacles = false});
  game.StartRace();
  game.Seconds(2);
  The::RaceEvents()->CarFinished.Invoke(&game.Car());
  The::RaceEvents()->PlayerBoosterCollected.Invoke(EBoosterType::CollectableNitro);
  // Long enough for the nitro to run out, so both its start and its end are tried on a car that
  // has finished.
  game.Seconds(10);
  EXPECT_TRUE(game.Car().Rigidbody()->IsKinematic());
  const Vec3 place = game.Car().transform().Position();
  game.Seconds(1);
  // Compared exactly: even a slow drift counts as moving.
  EXPECT_EQ(game.Car().transform().Position(), place);
}

TEST(BoostersOnTheRoadTest, AFoundShieldThatIsLostInACrashLeavesTheUsualProtection) {
  RaceGame game({.obstacles = false});
  game.StartRace();
  The::RaceEvents()->PlayerBoosterCollected.Invoke(EBoosterType::CollectableShield);
  // The crash takes the shield and protects the car at the same moment. The shield's end mustn't
  // switch that protection off.
  game.Car().TriggerRespawn(0);
  EXPECT_TRUE(game.Car().Invulnerability()->IsInvulnerabilityEnabled());
}

TEST_F(BoostersTest, EachIsHeardWhileItWorks) {
  for (auto [type, sound] : {std::pair(EBoosterType::CollectableNitro, "Nitro"),
                             std::pair(EBoosterType::CollectableShield, "Shield"),
                             std::pair(EBoosterType::CollectableMagnet, "Magnet")}) {
    Collect(type);
    game.Frames(3);
    // A reference to the growing list, so a stop that is added later is seen too.
    const std::vector<audio::Call>& calls = audio::Calls();
    auto loop = std::ranges::find(calls, sound, &audio::Call::name);
    ASSERT_NE(loop, calls.end()) << sound;
    // Copies the id, because the list may move its calls when it grows and the iterator would no
    // longer be good.
    auto isStopped = [&calls, id = loop->id] {
      return std::ranges::any_of(
          calls, [id](const audio::Call& call) { return call.what == "stop" && call.id == id; });
    };
    EXPECT_FALSE(isStopped()) << sound;
    The::RaceEvents()->CarRespawned.Invoke(The::PlayerCar());
    // The sound may stop somewhat later than the booster.
    game.Seconds(1.2);
    EXPECT_TRUE(isStopped()) << sound;
  }
}

TEST(BoosterTimeTextTest, RoundsUpBeforeItSplits) {
  // 59.5 becomes 60 first and then splits into 1 minute and 0 seconds. Split first, it would read
  // 00:60.
  EXPECT_EQ(BoosterTimeText(59.5f), "01:00");
  EXPECT_EQ(BoosterTimeText(29.5f), "00:30");
  // A timer may end slightly below zero, and that rounds up to 0 without a minus.
  EXPECT_EQ(BoosterTimeText(-0.01f), "00:00");
}
