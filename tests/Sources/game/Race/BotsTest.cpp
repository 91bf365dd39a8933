// How bots are chosen, how well they drive, and where they come back.
#include <gtest/gtest.h>
#include <algorithm>

#include "Sources/game/Actors/Car/AI/AICarBehaviour.h"
#include "Sources/game/Actors/Car/AI/AITrajectoryRebuildLimiter.h"
#include "Sources/game/Actors/Car/AICarActor.h"
#include "Sources/game/Actors/Car/Movement/CarMovementModule.h"
#include "Sources/game/Level/GameDifficulty.h"
#include "Sources/game/Level/LevelConfig.h"
#include "Sources/game/Parameters/GlobalGameParameters.h"
#include "Sources/game/Race/CarsRaceDataUpdateSystem.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Track/RoadSlicesMap.h"
#include "engine/physics/RigidBody.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

// Tunes the bots through the shared AI parameters, lets them race on a level without obstacles,
// and reads back the skill, speed or place of the first one. Parameters are changed in place on
// shared objects: most are set before the race starts, and a few during it to see whether the
// drivers follow. The limiter of planning, the respawn validator and the choice of profiles are
// also called directly, so that their answers can be compared with exact numbers.
class BotsGame : public RaceGame {
 public:
  explicit BotsGame(int level = 0) : RaceGame({.level = level, .obstacles = false}) {}
  /// All bots are of this kind in the race that begins.
  void StartRaceWith(const std::function<void(AICarProfile&)>& change) {
    // Only the fields that the function sets become equal; the rest still differ from kind to
    // kind, so a test has to set whatever its numbers rest on.
    for (auto& kind : The::AIParameters()->AICarProfiles) change(*kind.aiCarProfile);
    StartRace();
  }
  Ref<CarActor> Bot() { return BotCarsLoader::Instance()->BotCarsInUse().front(); }
  AICarBehaviour& Driver() { return *Bot()->Get<AICarBehaviour>(); }
};

}  // namespace

TEST(BotsTest, DriveBetterTheFurtherTheyAreBehindTheirPlace) {
  BotsGame game;
  for (auto& difficulty : The::AIParameters()->AICarByGameDifficultyLevelParameters)
    difficulty.pointOfOvertakingPlayerEndOffset = 0.25f;
  game.StartRaceWith([](AICarProfile& kind) {
    kind.trackDistancePercentToMatchWithThePlayer = 0.5f;
    kind.targetDistanceFromPlayerAtTheStart = 40;
    kind.targetDistanceFromPlayerAtTheEnd = -20;
    kind.AISkillNearTargetDistance = 0.6f;
    kind.offsetFromTargetDistanceForMaxSkillDeviation = 50;
  });
  // Skill is 0.6 at the wanted distance and changes in proportion up to 50 metres away. 25 metres
  // too far ahead gives 0.6 * (1 - 25/50) = 0.3, and 25 too far behind gives 0.6 + 0.4 * 25/50 =
  // 0.8. Beyond 50 metres it stays at 0 or 1.
  for (auto [ahead, skill] :
       {std::pair(0.f, 0.6f), {25.f, 0.3f}, {50.f, 0.f}, {90.f, 0.f}, {-25.f, 0.8f}, {-70.f, 1.f}})
    EXPECT_NEAR(game.Driver().GetAISkillByDistanceFromPlayerCar(10, 10 + ahead), skill, 0.001f) << ahead;
  // From its first place to its last, with a stretch beside the player between.
  for (auto [share, offset] : {std::pair(0.f, 40.f), {0.4f, 10.f}, {0.6f, 10.f}, {1.f, -20.f}})
    EXPECT_NEAR(game.Driver().GetTargetOffsetFromPlayerCar(share), offset, 0.001f) << share;
}

TEST(BotsTest, RaceAlsoWhenTheServerNamesAnUnknownDifficulty) {
  BotsGame game;
  // The value 9 names no difficulty. The bots must still get usable parameters and drive, and the
  // log must tell of the missing entry.
  The::GameDifficulty()->SetGameDifficultyOverride(EGameDifficultyLevel(9));
  game.StartRace();
  game.Seconds(5);
  EXPECT_GT(game.Bot()->SpeedInKmPerHour(), 80);
  EXPECT_NE(game.TakeLog().find("for game difficulty level"), std::string::npos);
}

TEST(BotsTest, LetThePlayersNitroCount) {
  BotsGame game;
  The::AIParameters()->AISkillChangingTime = 0.5f;
  // Without this the skill would also shift with places at the front and blur the factor measured
  // below.
  The::AIParameters()->AISkillDeviationInFightForLead = 0;
  // A spread of a million metres switches off the influence of distance: even 1000 metres away
  // from the wanted place moves the skill by only a thousandth of its range.
  game.StartRaceWith([](AICarProfile& kind) { kind.offsetFromTargetDistanceForMaxSkillDeviation = 1e6f; });
  game.Seconds(7);
  const float usual = game.Driver().AISkillLevel();
  The::RaceEvents()->PlayerBoosterActivated.Invoke(EBoosterType::Nitro);
  game.Seconds(4);
  // While the player's nitro lasts, bots settle at 0.7 of their usual skill.
  EXPECT_NEAR(game.Driver().AISkillLevel(), usual * 0.7f, 0.01f);
  The::RaceEvents()->PlayerBoosterEffectEnded.Invoke(EBoosterType::Nitro);
  game.Seconds(1);
  // One second after the nitro ends the skill must still be below its usual level; only after the
  // further four seconds is it fully back.
  EXPECT_LT(game.Driver().AISkillLevel(), usual * 0.95f);
  game.Seconds(4);
  EXPECT_NEAR(game.Driver().AISkillLevel(), usual, 0.01f);
}

TEST(BotsTest, CatchUpLaterWhereTheDifficultySaysSo) {
  BotsGame game;
  auto& difficulties = The::AIParameters()->AICarByGameDifficultyLevelParameters;
  The::AIParameters()->DistanceBehindPlayerForMaxSpeedBoostClamping = 1000;
  game.StartRaceWith([](AICarProfile& kind) {
    // With equal ends the wanted lead is 500 metres over the whole track, so a bot near the player
    // at the start is about 500 short of it.
    kind.targetDistanceFromPlayerAtTheStart = kind.targetDistanceFromPlayerAtTheEnd = 500;
    kind.offsetFromTargetDistanceFromPlayerToEnableCatchUpMode = -100;
  });
  game.Seconds(1);
  EXPECT_TRUE(game.Driver().IsInCatchUpMode());
  // Being 500 short is beyond the limit of 100 but within ten times that, so catching up has to
  // stop. The change is made during the race and must be taken up within a tenth of a second.
  for (auto& difficulty : difficulties) difficulty.catchUpModeDistanceMultiplier = 10;
  game.Seconds(0.1);
  EXPECT_FALSE(game.Driver().IsInCatchUpMode());
}

/// Whoever follows would run into it.
TEST(BotsTest, DontBrakeAtOnceWhenABoostOfTheRoadEnds) {
  BotsGame game;
  game.StartRace();
  Input::Release();  // they wait for the player
  int boosts = 0;
  auto listener = New<Object>();
  The::RaceEvents()->CarLeftSpeedBoostArea += {listener, [&](const Ref<CarActor>&) { ++boosts; }};
  float hardest = 0, before = 0;
  const Ref<CarActor> bot = game.Bot();
  // The count is tested only at the next turn, so the frame in which it rises is still measured.
  // The limit of 3000 frames keeps a race without any boost from running on for ever.
  for (int frame = 0; frame < 3000 && boosts == 0; ++frame) {
    before = bot->MovementModule()->MaxSpeed();
    game.Frames(1);
    // A positive difference is a loss of top speed in one frame; gains are negative and leave the
    // maximum alone.
    hardest = std::max(hardest, before - bot->MovementModule()->MaxSpeed());
  }
  // Without this a race in which no boost ended would pass for a smooth one.
  EXPECT_GT(boosts, 0);
  EXPECT_LT(hardest, 10) << "km/h in a frame";
}

TEST(BotsTest, DontBrakeAtOnceWhenTheirNitroEnds) {
  BotsGame game;
  game.StartRace();
  Input::Release();  // they wait for the player
  game.Seconds(8);
  const Ref<CarActor> bot = game.Bot();
  // The event is raised by hand, so the test does not depend on a bot finding a nitro on the road.
  The::RaceEvents()->BotBoosterCollected.Invoke(EBoosterType::CollectableNitro, As<AICarActor>(bot));
  float hardest = 0, most = 0;
  for (int frame = 0; frame < 300; ++frame) {
    const float before = bot->MovementModule()->MaxSpeed();
    game.Frames(1);
    hardest = std::max(hardest, before - bot->MovementModule()->MaxSpeed());
    most = std::max(most, before);
  }
  // Shows that the nitro did raise the top speed; otherwise there would have been no drop to look
  // for.
  EXPECT_GT(most, 200);
  EXPECT_LT(hardest, 10) << "km/h in a frame";
}

TEST(BotsTest, TwoAtTheFrontPassEachOtherInTurns) {
  BotsGame game;
  // The skill follows its goal almost at once, so the exact comparisons below need no long wait.
  The::AIParameters()->AISkillChangingTime = 0.01f;
  game.StartRaceWith([](AICarProfile& kind) {
    kind.AISkillNearTargetDistance = 0.5f;
    kind.offsetFromTargetDistanceForMaxSkillDeviation = 1e6f;
  });
  // This refers to the live list, sorted by place. The lambda below therefore answers for whoever
  // holds the place when it is called, and after the player's jump for a different car.
  const auto& cars = Level::Current()->CarsRaceDataUpdateSystem()->CarsRaceData();
  auto skill = [&](size_t place) {
    return cars[place - 1]->CarActor()->Get<AICarBehaviour>()->AISkillLevel();
  };
  Input::Release();
  game.Seconds(8);
  // With the player last, the first three places belong to bots, and the third can serve as the
  // measure for the two in front.
  ASSERT_TRUE(cars.back()->IsPlayer());
  const float deviation = The::AIParameters()->AISkillDeviationInFightForLead;
  // The leader drives worse and the second better than the rest: with a deviation of 0.1 and a
  // skill of 0.5 that is 0.45 against 0.55. Once the second has passed, the roles change over.
  EXPECT_NEAR(skill(1), skill(3) * (1 - deviation), 0.001f);
  EXPECT_NEAR(skill(2), skill(3) * (1 + deviation), 0.001f);
  game.Car().TriggerRespawn(1000, 0);
  game.Seconds(0.5);
  ASSERT_TRUE(cars.front()->IsPlayer());
  // With the player in the lead the bots behind him have no such duel, so second and third are
  // equal.
  EXPECT_NEAR(skill(2), skill(3), 0.001f);
}

TEST(BotsTest, GoOnPastAPlayerWhoBrakesOrStandsBeforeAnObstacle) {
  // Speed in metres per second, the player's distance before the truck, and the time allowed: once
  // standing 45 metres before it, once rolling at 40 from 68 metres.
  for (auto [speed, before, seconds] : {std::tuple(0.f, 45.f, 8), {40.f, 68.f, 3}}) {
    SCOPED_TRACE(speed);
    // A plain RaceGame, because BotsGame leaves out the obstacles and the truck is needed here.
    RaceGame game({.level = 1});
    const RoadSlicesMap& road = *LevelPrefabConfig::Current()->RoadSlicesMap();
    const Vec3 place = game.FindOnTrack("Truck").transform().Position();
    const RoadSliceNative atTruck = road.Project(place);
    // The truck's place becomes a distance along the road and an offset across it, so that cars
    // can be set down relative to it.
    const float truck = atTruck.distanceFromStart, lane = atTruck.ToLocal(place).x;
    game.StartRace();
    game.Seconds(4);
    auto put = [&](CarActor& car, float distance, float across) {
      const RoadSliceNative here = road.EvaluateByDistance(distance);
      car.Rigidbody()->SetPosition(here.ToWorld({across, 0.1f, 0}));
      car.Rigidbody()->SetRotation(here.Rotation());
      car.Rigidbody()->SetVelocity(here.forward * speed);
      car.MovementModule()->Reset();
    };
    const std::vector<Ref<CarActor>> bots = BotCarsLoader::Instance()->BotCarsInUse();
    const Ref<CarActor>& bot = bots.front();
    // The other bots wait beyond the truck, the first of them 95 metres past it, and keep out of
    // the manoeuvre.
    for (size_t i = 1; i < bots.size(); ++i) put(*bots[i], truck + 80 + 15 * float(i), 0);
    put(game.Car(), truck - before, lane);
    // The bot starts 2.5 metres behind the player and 2.3 to the side that leads towards the
    // middle of the road: for a truck at 1.8 that is -0.5, for one at -1.8 it is 0.5.
    put(*bot, truck - before - 2.5f, lane + (lane > 0 ? -2.3f : 2.3f));
    game.Frames(2);
    Input::Release();
    game.Seconds(seconds);
    // The bot has to clear the truck by 40 metres. In the second case that is 68 + 2.5 + 40 =
    // 110.5 metres in 3 seconds, about 37 a second, so from 40 it can hardly afford to brake.
    EXPECT_GT(bot->DistanceFromStart(), truck + 40);
  }
}

TEST(BotsTest, ThreePlanInAFrameAndNobodyTwiceBeforeAll) {
  BotsGame game;
  auto limiter = New<AITrajectoryRebuildLimiter>();
  std::vector<int> ids{1, 2, 3, 4, 5};
  for (size_t i = 0; i < ids.size(); ++i) limiter->OnAIAgentEnabled();
  auto frame = [&] {
    std::vector<int> planned;
    for (int id : ids) {
      if (limiter->IsTrajectoryCanBeRebuilded(id)) planned.push_back(id);
    }
    // The flag and the update together end a frame; the next one has its three turns again.
    limiter->SetResetRebuildsLimitFlag();
    limiter->UpdateObject(0);
    return planned;
  };
  EXPECT_EQ(frame(), (std::vector{1, 2, 3}));
  // Only two are planned although three are allowed: 1 to 3 have had their turn and must wait
  // until 4 and 5 have had theirs.
  EXPECT_EQ(frame(), (std::vector{4, 5}));
  EXPECT_EQ(frame(), (std::vector{1, 2, 3}));
  limiter->OnAIAgentDisabled(4);  // nobody waits for who has left
  // Number 4 stops asking as well. The round is then complete with 5 alone; if 4 were still
  // counted, the others would go on waiting for it.
  std::erase(ids, 4);
  EXPECT_EQ(frame(), (std::vector{5}));
  EXPECT_EQ(frame(), (std::vector{1, 2, 3}));
}

TEST(BotsTest, WhoIsFarBehindComesBackNearerToThePlayerButNotNearTheFinish) {
  BotsGame game;
  game.StartRaceWith([](AICarProfile& kind) {
    kind.targetDistanceFromPlayerAtTheStart = kind.targetDistanceFromPlayerAtTheEnd = 0;
  });
  game.Seconds(1);
  const float rollback = GlobalGameParameters::Instance()->CarRollbackDistanceAfterCrash;
  const AIParameters& parameters = *The::AIParameters();
  const float finish = LevelPrefabConfig::Current()->TrackFinishPointDistanceFromStart();
  AICarRespawnDistanceValidator validator(CarActorExtensions::GetRaceData(game.Bot()), game.Driver());
  auto comesBackAt = [&](float crash) {
    // The validator answers with the distance before the rollback is taken off, so it is
    // subtracted here to get the place where the car really stands.
    return validator.ValidateDistanceFromStartBeforeRespawn(crash) - rollback;
  };
  auto putPlayerAt = [&](float distance) {
    // The rollback is added beforehand because the respawn takes it off again; the distance
    // returned is read from the race data one frame later.
    game.Car().TriggerRespawn(distance + rollback, 0);
    game.Frames(1);
    return CarActorExtensions::GetRaceData(The::PlayerCar())->CarDistanceFromStart();
  };
  float player = putPlayerAt(1000);
  EXPECT_NEAR(comesBackAt(500), player + parameters.OffsetFromPlayerOnRespawnIfBotTooFarBehind, 0.1f);
  // Only 10 metres behind, or ahead as in the next line, the crash place is kept and just the
  // usual rollback applies.
  EXPECT_NEAR(comesBackAt(player - 10), player - 10 - rollback, 0.1f);
  EXPECT_NEAR(comesBackAt(player + 100), player + 100 - rollback, 0.1f);
  putPlayerAt(finish - 60);
  // With the player 60 metres from the finish, a place near him would be too close to it, so the
  // minimum distance to the finish decides.
  EXPECT_NEAR(comesBackAt(500), finish - parameters.BotMinDistanceToFinishOnRespawn, 0.1f);
}

TEST(BotsTest, AreAsManyAsTheLevelWantsAndUsedAgain) {
  BotsGame game;
  GlobalGameParameters::Instance()->NumberOfAdditionalBots = 2;
  LevelConfig& level = *The::LevelChanger()->GetCurrentLevelConfig();
  auto number = [&] { return BotsNumberOnLevelCalculationUtility::GetBotsNumberOnLevel(level); };
  EXPECT_EQ(number(), 9);
  level.botsNumberOverride = {true, 3};
  // The extra two are added to an override as well, 3 + 2 = 5, but an override of 0 means no bots
  // at all.
  EXPECT_EQ(number(), 5);
  level.botsNumberOverride = {true, 0};
  EXPECT_EQ(number(), 0);

  BotCarsLoader& loader = *BotCarsLoader::Instance();
  const std::vector<Ref<CarActor>> before = loader.BotCarsInUse();
  // These cars were loaded before the two extra bots were asked for, hence 7 and not 9.
  ASSERT_EQ(before.size(), 7u);
  Task<> prepared = loader.PrepareBotCars(4);
  game.WaitUntil([&] { return prepared.Done(); }, "fewer bots");
  ASSERT_EQ(loader.BotCarsInUse().size(), 4u);
  // The four come out of the seven already loaded; no new car is made for a smaller field.
  for (const auto& car : loader.BotCarsInUse()) EXPECT_NE(std::ranges::find(before, car), before.end());
  // All seven are switched off, including the four chosen again: preparing them does not yet put
  // them on the track.
  for (const auto& car : before) EXPECT_FALSE(car->sceneObject().ActiveSelf());
}

TEST(BotsTest, EachKindComesAsOftenAsItMayAndAnyFillsUp) {
  auto calm = New<AICarProfile>(), fast = New<AICarProfile>();
  // Repeated because the mix may differ from call to call, while the bounds have to hold each
  // time.
  for (int i = 0; i < 20; ++i) {
    auto kinds = BotCarsLoader::GenerateAIProfiles({{calm, 2, 2}, {fast, 1, 3}}, 5);
    EXPECT_EQ(kinds.size(), 5u);
    // Two calm and one fast are certain; the remaining two of the five may be of either kind,
    // hence lower bounds.
    EXPECT_GE(std::ranges::count(kinds, calm), 2);
    EXPECT_GE(std::ranges::count(kinds, fast), 1);
    // With two places the first entry takes both, and nothing is left for the second, though it
    // asks for one.
    EXPECT_EQ(std::ranges::count(BotCarsLoader::GenerateAIProfiles({{calm, 2, 2}, {fast, 1, 3}}, 2), fast),
              0);
  }
  using enum EAIDifficultyLevel;
  // The first three difficulties have fixed tiers, while All gives back the number passed in, here
  // 4.
  for (auto [difficulty, tier] : {std::pair(Easy, 0), {Normal, 1}, {High, 2}, {All, 4}})
    EXPECT_EQ(BotCarsLoader::GetCarTierByDifficulty(difficulty, 4), tier);
}
