// How cars that touch push each other.
#include <gtest/gtest.h>

#include "Sources/Common/Update/UpdatesSystem.h"
#include "Sources/game/Actors/Car/CarsRepulsionResolver.h"
#include "Sources/game/Actors/Car/IRepulsionActor.h"
#include "Sources/game/Parameters/GlobalGameParameters.h"
#include "engine/physics/BoxCollider.h"
#include "engine/physics/Contact.h"
#include "tests/driver/Driver.h"

using namespace engine;
using namespace Ortavia;
using namespace Ortavia::Velodash;

namespace {

// Stands in for a car: it answers the resolver with the fixed values it was built with and adds up
// each push it gets. The point of attack, the force mode and the two last numbers are dropped, so
// the tests judge direction and size alone.
struct Pushed : Object, IRepulsionActor {
  Pushed(int id, Vec3 velocity, float resistance = 0) : id(id), velocity(velocity), resistance(resistance) {}
  int InstanceID() const override { return id; }
  const RoadSliceNative& RoadSliceAtPosition() const override { return road; }
  Vec3 VelocityBeforeCollision() const override { return velocity; }
  float ResistanceToLateralRepulsion() const override { return resistance; }
  float ResistanceToForwardRepulsion() const override { return resistance; }
  void ApplyRepulsionForceAtPosition(Vec3 push, Vec3, ForceMode, float, float) override { force += push; }

  const int id;
  const Vec3 velocity;
  const float resistance;
  const RoadSliceNative road;  // along z
  Vec3 force{0};
};

class RepulsionTest : public testing::Test {
 protected:
  RepulsionTest() {
    UpdateLayersManager::Create(UpdatesSystem::Instance());
    other = SceneObject::Make("Other")->Add<BoxCollider>();
  }
  /// The second lies that way from the first.
  void Touch(const Ref<Pushed>& a, const Ref<Pushed>& b, Vec3 way) {
    // The normal is the reverse of the way, so it points from the second car back to the first.
    // For a second car on the right it is -right.
    const ContactPoint point{{0, 0, 0}, -way};
    Contact contact{other->sceneObject(), *other, nullptr, {}, std::span(&point, 1)};
    CarsRepulsionResolver::Instance()->ResolveRepulsion(a, b, contact);
  }
  Driver game;
  Ref<BoxCollider> other;
};

}  // namespace

TEST_F(RepulsionTest, TheFasterOnePushesWhoeverTells) {
  for (bool fastOneTells : {true, false}) {
    // The rounds use ids 1 and 2, then 3 and 4, so the second pair shares no id with the pair that
    // has just touched.
    int id = fastOneTells ? 1 : 3;
    auto fast = New<Pushed>(id, Vec3(8, 0, 40)), slow = New<Pushed>(id + 1, Vec3(0, 0, 40));
    if (fastOneTells) {
      Touch(fast, slow, right);
    } else {
      // Order and direction are swapped together, which leaves the slow car on the right of the
      // fast one as before.
      Touch(slow, fast, -right);
    }
    EXPECT_GT(slow->force.x, 1);
    // The pusher gets seven tenths of the push back: 10 to the right for the slow car means 7 to
    // the left for the fast one.
    EXPECT_NEAR(fast->force.x, -0.7f * slow->force.x, 0.001f);
  }
}

TEST_F(RepulsionTest, FromBehindOnlyTheOneAheadIsPushed) {
  auto fast = New<Pushed>(1, Vec3(0, 0, 50)), slow = New<Pushed>(2, Vec3(0, 0, 40));
  Touch(fast, slow, forward);
  EXPECT_GT(slow->force.z, 1);
  EXPECT_EQ(fast->force, Vec3(0));
}

TEST_F(RepulsionTest, OneContactCountsOnceAndWhoResistsStays) {
  auto fast = New<Pushed>(1, Vec3(8, 0, 40)), slow = New<Pushed>(2, Vec3(0, 0, 40));
  Touch(fast, slow, right);
  const Vec3 once = slow->force;
  // The same contact told by the other car, with no time passed, must add nothing.
  Touch(slow, fast, -right);
  EXPECT_EQ(slow->force, once);
  game.Seconds(GlobalGameParameters::Instance()->ContiguousRepulsionIgnoreTime + 0.1);
  Touch(slow, fast, -right);
  // Forces are summed and not reset, so a second push of equal size gives exactly twice the first.
  EXPECT_EQ(slow->force, once * 2.f);

  // It drives just like the slow car and has a new id, so only its full resistance of 1 can keep
  // the push at zero.
  auto rock = New<Pushed>(3, Vec3(0, 0, 40), 1.f);
  Touch(fast, rock, right);
  EXPECT_EQ(rock->force, Vec3(0));
}
