/*
 * Checks the questions a game can put to the physics scene: rays, lines, overlapping volumes,
 * bounds and nearest points. The tests build small scenes and ask at once, without running frames,
 * so changes to transforms, shapes and activity must show in the very next answer. Below turns a
 * ray into the name it hits, which keeps the checks short.
 */
#include "engine/json/General.h"
#include "tests/engine/Running.h"
#include "tests/engine/physics/Yard.h"

using namespace yard;

class QueryTest : public Running {
 protected:
  /// The name of what a ray meets, from far above straight down.
  static std::string Below(float x, uint32_t layers = allLayers, Triggers triggers = Triggers::Hit) {
    // Starts at y = 50 and ends at y = -50; a miss gives an empty name.
    RayHit hit = Physics::Raycast({x, 50, 0}, -up, 100, layers, triggers);
    return hit ? hit.collider->Name() : "";
  }
};

TEST_F(QueryTest, RaysMeetTheNearestThatTheyAskFor) {
  NameLayers({"Default", "Road", "Vehicle"});
  auto road = MakeFloor();
  road->SetLayer(LayerByName("Road"));
  MakeBox("Low", {0, 2, 0}, Vec3(1), false);
  auto high = MakeBox("High", {0, 5, 0});
  high->SetLayer(LayerByName("Vehicle"));
  auto trigger = MakeBox("Trigger", {0, 8, 0}, Vec3(1), false);
  trigger->Get<BoxCollider>()->SetTrigger(true);

  EXPECT_EQ(Below(0), "Trigger");
  EXPECT_EQ(Below(0, allLayers, Triggers::Ignore), "High");
  EXPECT_EQ(Below(0, LayerMask({"Default", "Road"}), Triggers::Ignore), "Low");
  EXPECT_EQ(Below(0, LayerMask({"Road"})), "Ground");
  EXPECT_EQ(Below(2), "Ground");
  EXPECT_EQ(Below(200), "");

  // The box is centred at 5 with its top at 5.5, so the line from 50 meets it after 44.5 m. The
  // line further down that ends at y = 6 stops short of it, and a ray without direction hits
  // nothing.
  const RayHit hit = Physics::Linecast({0, 50, 0}, {0, 0, 0}, LayerMask({"Vehicle"}));
  EXPECT_EQ(hit.body, &*high->Get<RigidBody>());
  EXPECT_NEAR(hit.distance, 44.5f, 1e-4f);
  EXPECT_NEAR(hit.point.y, 5.5f, 1e-4f);
  EXPECT_EQ(hit.normal, up);
  EXPECT_FALSE(Physics::Linecast({0, 50, 0}, {0, 6, 0}, LayerMask({"Vehicle"})));
  EXPECT_FALSE(Physics::Raycast({0, 50, 0}, Vec3(0)));
}

/// Levels are loaded and cars are placed between two physics steps.
TEST_F(QueryTest, SeeWhatChangedAMomentAgo) {
  auto box = MakeBox("Box", {0, 0, 0});
  EXPECT_EQ(Below(0), "Box");
  auto arm = MakeBox("Arm", {3, 0, 0}, Vec3(1), false);
  // Changing the parent keeps the place in the world, so the arm stays at 3 and then follows the
  // box at that distance.
  arm->transform().SetParent(&box->transform());
  EXPECT_EQ(Below(3), "Arm");
  box->transform().SetPosition({10, 0, 0});
  EXPECT_EQ(Below(0) + Below(3), "");
  EXPECT_EQ(Below(10) + Below(13), "BoxArm");
  box->Get<RigidBody>()->MovePosition({20, 0, 0});
  EXPECT_EQ(Below(20) + Below(23), "BoxArm");
  // The arm's centre is at x = 23, so a width of 6 covers 20 to 26. Scaled by 0.1 it is 0.6 wide
  // and 25 is free again.
  arm->Get<BoxCollider>()->SetSize({6, 1, 1});
  EXPECT_EQ(Below(25), "Arm");
  arm->transform().SetLocalScale({0.1f, 1, 1});
  EXPECT_EQ(Below(25), "");
  box->SetActive(false);
  EXPECT_EQ(Below(20), "");
}

TEST_F(QueryTest, VolumesFindWhatTheyTouchTheOldestFirst) {
  MakeFloor();
  MakeBox("One", {2, 0.5f, 0});
  MakeBox("Two", {-2, 0.5f, 0}, Vec3(1), false);
  MakeBox("Far", {6, 0.5f, 0});
  auto names = [](const std::vector<Collider*>& found) {
    std::string text;
    for (const Collider* collider : found) text += collider->Name() + " ";
    return text;
  };
  EXPECT_EQ(names(Physics::OverlapSphere({0, 1, 0}, 2)), "Ground One Two ");
  EXPECT_EQ(names(Physics::OverlapSphere({0, 1, 0}, 0.9f)), "");
  // Half extents again: the box covers x from 2 to 6 and touches One, which ends at 2.5, and Far,
  // which starts at 5.5. Turned by a quarter it covers 3.9 to 4.1 and touches neither.
  EXPECT_EQ(names(Physics::OverlapBox({4, 1, 0}, {2, 0.1f, 0.1f})), "One Far ");
  EXPECT_EQ(names(Physics::OverlapBox({4, 1, 0}, {2, 0.1f, 0.1f}, glm::angleAxis(pi / 2, up))), "");
}

TEST_F(QueryTest, CollidersTellTheirBoundsAndNearestPoint) {
  auto box = MakeBox("Box", {0, 10, 0}, {2, 2, 2}, false);
  box->transform().SetLocalScale({2, 1, 1});
  EXPECT_EQ(box->Get<Collider>()->Bounds(), (Bounds{{0, 10, 0}, {2, 1, 1}}));
  EXPECT_EQ(box->Get<Collider>()->ClosestPoint({0, 20, 0}), Vec3(0, 11, 0));
  // An inactive collider still answers, and from its new place.
  box->SetActive(false);
  box->transform().SetPosition({0, 0, 0});
  EXPECT_EQ(box->Get<Collider>()->ClosestPoint({0, 20, 0}), Vec3(0, 1, 0));
}

// Index 3 asks for a fourth vertex where there are three. Reading it from JSON throws json::Error,
// and the scene must still answer queries with the component left in it.
TEST_F(QueryTest, ADamagedMeshIsRefusedAndStopsNobody) {
  MakeFloor();
  auto ramp = SceneObject::Make("Ramp")->Add<MeshCollider>();
  EXPECT_THROW(
      json::ReadInto(*ramp, R"({"vertices": [[0, 1, 0], [1, 1, 0], [0, 1, 1]], "indices": [0, 1, 3]})"),
      json::Error);
  ramp->transform().SetPosition({1, 0, 0});
  EXPECT_EQ(Below(0), "Ground");
}
