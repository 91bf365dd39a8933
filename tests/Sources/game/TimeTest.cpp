/*
 * Checks that the time scale, the physics step and the pause agree with each other as race, level
 * and pause events arrive, and that small values are compared and named correctly. The time tests
 * work on global state, so the order of calls matters: the default steps are cached first, then
 * the controller is created or the pause is used, and the events drive the changes.
 */
#include "Sources/Common/Update/UpdatesSystem.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Time/GamePause.h"
#include "Sources/game/Time/TimeScaleUtility.h"
#include "Sources/game/Time/VariableTimestepController.h"
#include "Sources/game/Values/AppVersionUtils.h"
#include "Sources/game/Values/Currency.h"
#include "Sources/game/Values/CurrencySources.h"
#include "Sources/game/Values/ESocialNetwork.h"
#include "tests/engine/Running.h"

using namespace engine;
using namespace Ortavia::Velodash;

using GameTimeTest = Running;

TEST_F(GameTimeTest, RacesHaveFinerStepsThanWindows) {
  TimeScaleUtility::SetTimeScale(0);  // only remembered yet
  EXPECT_EQ(Time::Scale(), 1);
  TimeScaleUtility::SetTimeScale(0.5f);
  Time::SetPhysicsStep(0.02f);
  TimeScaleUtility::CacheDefaultFixedAndMaxAllowedDeltaTime();
  Ref<VariableTimestepController> controller = New<VariableTimestepController>();
  EXPECT_FLOAT_EQ(Time::PhysicsStep(), 1 / 60.f);
  EXPECT_FLOAT_EQ(Time::LongestStep(), 0.05f);
  // Outside a race the new default changes nothing yet. When the race starts it is multiplied by
  // the time scale: 0.01 * 0.5 = 0.005.
  TimeScaleUtility::SetDefaultFixedDeltaTime(0.01f);
  EXPECT_FLOAT_EQ(Time::PhysicsStep(), 1 / 60.f);
  The::RaceEvents()->RaceStarted.Invoke();
  EXPECT_FLOAT_EQ(Time::PhysicsStep(), 0.005f);
  The::LevelEvents()->LevelCompleted.Invoke(false);
  EXPECT_FLOAT_EQ(Time::PhysicsStep(), 1 / 60.f);
}

TEST_F(GameTimeTest, APauseStopsEverythingAndBringsItBack) {
  TimeScaleUtility::CacheDefaultFixedAndMaxAllowedDeltaTime();
  TimeScaleUtility::SetTimeScale(0.5f);
  std::string told;
  Ref<Object> owner = New<Object>();
  The::ApplicationEvents()->GamePauseStateChanged +=
      {owner, [&](bool paused) { told += paused ? "on " : "off "; }};
  // Disabling without a pause and enabling twice must tell listeners nothing extra, so they hear
  // one "on" and one "off". Afterwards the scale is the earlier 0.5, not 1.
  The::GamePause()->Disable();
  The::GamePause()->Enable();
  The::GamePause()->Enable();
  EXPECT_EQ(Time::Scale(), 0);
  EXPECT_EQ(Time::PhysicsStep(), 0);
  Frames(3);
  The::GamePause()->Disable();
  EXPECT_EQ(Time::Scale(), 0.5f);
  EXPECT_EQ(told, "on off ");
}

TEST(ValuesTest, VersionsAreComparedByTheirNumbers) {
  struct Case {
    const char *a, *b;
    int order;
  };
  // Parts compare as numbers, so 10 beats 9 although the text "2.10" sorts before "2.9". Spaces
  // around are ignored, and a version that merely continues another is the greater one.
  for (Case c : {Case{"2.10", "2.9", 1},
                 {"3", "2.9", 1},
                 {" 1.5 ", "1.5", 0},
                 {"1.2.x", "1.2.0", 1},
                 {"", "1.0", -1},
                 {"1.2", "1.2.0", -1}}) {
    int order = AppVersionUtils::Compare(c.a, c.b);
    // Only the sign of the result counts, so it is reduced to -1, 0 or 1 first.
    EXPECT_EQ((order > 0) - (order < 0), c.order) << c.a << " " << c.b;
  }
  EXPECT_EQ((Currency{250, ECurrencyType::Money}).ToText(), "250 Money");
  EXPECT_EQ(ESocialNetworkExtensions::GetAnalyticsName(ESocialNetwork::YouTube), "SocialYT");
  EXPECT_EQ(ESocialNetworkExtensions::ToIncomeSource(ESocialNetwork(8)), ECurrencyIncomeSource::Undefined);
}
