/*
 * Checks what Instantiate makes of a tree of scene objects: references into the tree lead to their
 * copied counterparts, references to objects outside stay shared, and the copy lands at the
 * expected position. The small types here give it a field of each kind to carry over: a list of
 * structs, a component reference and a plain object referenced twice. Registered fields reach the
 * copy, while an unregistered one starts afresh.
 */
#include "engine/scene/RectTransform.h"
#include "tests/engine/scene/Stage.h"

namespace engine {

struct Gear : Object {
  int teeth = 0;
  REFLECTED(Gear);
};
REFLECT(Gear) { FIELD(teeth); }

struct Wire {
  std::string name;
  Ref<SceneObject> target;
  REFLECTED(Wire);
};
REFLECT(Wire) { FIELD(name), FIELD(target); }

class Machine : public Component {
 public:
  std::vector<Wire> links;
  Ref<Machine> other;
  Ref<Gear> gear, sameGear;
  // The source reaches 1 in its own OnCreate; if this were copied, the copy's OnCreate would make
  // it 2.
  int runs = 0;  // not registered

 protected:
  void OnCreate() override { ++runs; }
  REFLECTED(Machine);
};
REFLECT(Machine) { BASE(Component), FIELD(links), FIELD(other), FIELD(gear), FIELD(sameGear); }

using InstantiateTest = Stage;

TEST_F(InstantiateTest, ReferencesInsideTheTreePointIntoTheCopyAndOthersAreShared) {
  auto outside = SceneObject::Make("Outside");
  auto root = SceneObject::Make("Root");
  auto child = SceneObject::MakeRect("Child", &root->transform());
  auto machine = root->Add<Machine>(), lower = child->Add<Machine>();
  machine->links = {{"in", child}, {"out", outside}};
  machine->other = lower, lower->other = machine;  // a circle that nobody opens
  machine->gear = machine->sameGear = New<Gear>();
  machine->gear->teeth = 12;
  lower->SetEnabled(false);
  root->SetTag("Vehicle");

  Ref<Machine> copy = Instantiate(machine);
  // The search begins at the copy's own object, so `other` leads from there to the lower machine.
  auto below = copy->GetInChildren<Machine>()->other;
  EXPECT_EQ(copy->runs, 1);
  EXPECT_EQ(copy->sceneObject().Tag(), "Vehicle");
  ASSERT_EQ(copy->links.size(), 2u);
  EXPECT_EQ(copy->links[0].target, &copy->transform().Child(0).sceneObject());
  EXPECT_EQ(copy->links[1].target, outside);
  EXPECT_EQ(below->other, copy);
  EXPECT_FALSE(below->Enabled());
  EXPECT_TRUE(dynamic_cast<RectTransform*>(&below->transform()));
  // The gear is duplicated, but only once: two fields that shared a gear share the new one too.
  EXPECT_NE(copy->gear, machine->gear);
  EXPECT_EQ(copy->gear, copy->sameGear);
  EXPECT_EQ(copy->gear->teeth, 12);
}

TEST_F(InstantiateTest, ACopyStandsWhereItIsWanted) {
  auto garage = SceneObject::Make("Garage"), car = SceneObject::Make("Car", &garage->transform());
  garage->transform().SetPosition({10, 0, 0});
  car->transform().SetLocalPosition({1, 0, 0});
  EXPECT_EQ(Instantiate(car)->transform().Position(), Vec3(11, 0, 0));
  EXPECT_EQ(Instantiate(car, &garage->transform())->transform().Position(), Vec3(11, 0, 0));
  auto street = SceneObject::Make("Street");
  // Given a new parent, the copy keeps its local position, here 1; the final true keeps the world
  // position of 10 + 1 = 11 instead.
  EXPECT_EQ(Instantiate(car, &street->transform())->transform().Position(), Vec3(1, 0, 0));
  EXPECT_EQ(Instantiate(car, &street->transform(), true)->transform().Position(), Vec3(11, 0, 0));
}

}  // namespace engine
