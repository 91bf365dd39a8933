/*
 * Checks which track areas apply at a place and in what order, and what an area does when a car
 * comes back in it. Areas are picked by their type and normalized range, then sorted by
 * importance; an activated area passes the call on to its action components.
 */
#include "Sources/game/Track/RaceTrackAreaModifiers.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "tests/driver/Driver.h"

using namespace engine;
using namespace Ortavia::Velodash;
using testing::ElementsAre;

template <class T>
static Ref<T> MakeArea(FloatRange range) {
  auto area = SceneObject::Make("Area")->Add<T>();
  area->areaNormalizedRange = range;
  return area;
}

TEST(RaceTrackAreaModifiersTest, TheMostImportantOfAPlaceComesFirst) {
  Driver game;
  Ref<RaceTrackAreaModifierBase> aside = MakeArea<RaceTrackRespawnAreaLateralOffsetModifier>({0.25f, 0.5f}),
                                 tunnel = MakeArea<ShadowArea>({0.25f, 0.5f}),
                                 fartherAside =
                                     MakeArea<RaceTrackRespawnAreaLateralOffsetModifier>({0.25f, 0.75f}),
                                 blocked = MakeArea<RaceTrackBlockRespawnAreaModifier>({0.5f, 0.75f});
  auto at = [&](float place) {
    return RaceTrackAreaModifiersApplyingUtility::GetRaceTrackAreaModifiers(
        {aside, tunnel, fartherAside, blocked}, place, ERaceTrackAreaModifierType::Respawn);
  };
  // The tunnel covers this place too but isn't of the wanted type. The two equally important areas
  // keep the order in which they were given.
  EXPECT_THAT(at(0.25f), ElementsAre(aside, fartherAside));
  // Both ends of a range count: at 0.5 the first area still applies and the blocking one already
  // does. It was given last but comes first.
  EXPECT_THAT(at(0.5f), ElementsAre(blocked, aside, fartherAside));
  EXPECT_THAT(at(0.76f), ElementsAre());
}

TEST(RaceTrackAreaModifiersTest, AComebackShowsOnceWhatIsLeftOfItsObjects) {
  Driver game;
  Ref<SceneObject> destroyed = SceneObject::Make("Destroyed"), shown = SceneObject::Make("Shown");
  auto area = MakeArea<RaceTrackRespawnTriggerAreaModifier>({0, 1});
  auto action = area->sceneObject().Add<ObjectsToggleRespawnTriggerAction>();
  action->objectsToToggle = {destroyed, shown};
  area->actionComponents = {action};
  // Leaves a dead reference in the list, which the action has to skip to reach the object after
  // it.
  DestroyNow(destroyed);
  shown->SetActive(false);
  area->Activate();
  EXPECT_TRUE(shown->ActiveSelf());
  // Hidden again by hand, so that a second activation would show if the action ran more than once.
  shown->SetActive(false);
  area->Activate();
  EXPECT_FALSE(shown->ActiveSelf());
}
