/*
 * Checks that physics components work when they come from JSON templates instead of code. The
 * fixture supplies the files, in which the car uses the wheel's template four times, and the test
 * makes a ground and a car, copies the car and drives just the copy.
 */
#include "tests/engine/assets/Content.h"
#include "tests/engine/physics/Yard.h"

using namespace yard;

class PhysicsTemplateTest : public Content {
 protected:
  PhysicsTemplateTest()
      : Content({
            {"Wheel.json", R"({"WheelCollider": {"radius": 0.35, "spring": 50000}})"},
            {"Car.json", R"({
              "RigidBody": {"mass": 1200, "centerOfMass": [0, 0.35, 0], "angularDamping": 2},
              "children": [
                {"name": "Shell", "BoxCollider": {"center": [0, 0.8, 0], "size": [1.9, 0.9, 4.3], "friction": 0}},
                {"name": "FrontLeft", "use": "Wheel", "position": [-0.8, 0.29, 1.3]},
                {"name": "FrontRight", "use": "Wheel", "position": [0.8, 0.29, 1.3]},
                {"name": "RearLeft", "use": "Wheel", "position": [-0.8, 0.29, -1.3]},
                {"name": "RearRight", "use": "Wheel", "position": [0.8, 0.29, -1.3]}]})"},
            {"Ground.json", R"({"MeshCollider": {
              "vertices": [[-50, 0, -50], [-50, 0, 50], [50, 0, -50], [50, 0, 50]], "indices": [0, 1, 2, 2, 1, 3]}})"},
        }) {}
};

TEST_F(PhysicsTemplateTest, ACarStandsAndACopyOfItDrives) {
  Instantiate(Assets::Get<SceneObject>("Ground"));
  auto car = Instantiate(Assets::Get<SceneObject>("Car"));
  // The wheels sit at 0.29, so 0.06 more puts their centres at 0.35, their radius: the car starts
  // at its resting height.
  car->transform().SetPosition({0, 0.06f, 0});
  Frames(10);
  EXPECT_NEAR(car->transform().Position().y, 0.06f, 1e-3f);

  // Copied from the car in the scene, not from the template. Torque on the copy's wheels must
  // leave the first car where it stands.
  auto copy = Instantiate(car);
  copy->transform().SetPosition({5, 0.06f, 0});
  for (const char* wheel : {"RearLeft", "RearRight"}) {
    copy->transform().Find(wheel)->sceneObject().Get<WheelCollider>()->SetMotorTorque(1000);
  }
  Frames(50);
  EXPECT_GT(copy->transform().Position().z, 1);
  EXPECT_NEAR(car->transform().Position().z, 0, 1e-3f);
}
