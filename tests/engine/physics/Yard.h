// Grounds of any form, and things to put on them.
#pragma once

#include <functional>

#include "engine/physics/BoxCollider.h"
#include "engine/physics/Contact.h"
#include "engine/physics/MeshCollider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/SphereCollider.h"
#include "engine/physics/WheelCollider.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Scene.h"

namespace yard {

using namespace engine;

/// A strip along z, 100 m wide, whose height follows from the distance.
inline Ref<SceneObject> MakeGround(float length, const std::function<float(float)>& height,
                                   float every = 2.5f) {
  std::vector<Vec3> vertices;
  std::vector<uint32_t> indices;
  // Rows start 20 m behind the origin, so a car placed there has road under its rear wheels too.
  for (float z = -20; z <= length; z += every) {
    // The first row has no predecessor, and i is 0, so it adds no triangles. For the second row i
    // is 2 and the triangles are 0, 2, 1 and 1, 2, 3, wound so that their normals point up.
    if (const auto i = uint32_t(vertices.size())) {
      indices.insert(indices.end(), {i - 2, i, i - 1, i - 1, i, i + 1});
    }
    vertices.insert(vertices.end(), {{-50, height(z), z}, {50, height(z), z}});
  }
  auto ground = SceneObject::Make("Ground");
  ground->Add<MeshCollider>()->SetMesh(vertices, indices);
  return ground;
}
inline Ref<SceneObject> MakeFloor() {
  return MakeGround(100, [](float) { return 0; });
}

inline Ref<SceneObject> MakeBox(std::string name, Vec3 position, Vec3 size = Vec3(1), bool moves = true) {
  auto box = SceneObject::Make(std::move(name));
  box->transform().SetPosition(position);
  if (moves) box->Add<RigidBody>();
  box->Add<BoxCollider>()->SetSize(size);
  return box;
}

/// 1200 kg on four wheels, the rear ones driven, with its origin 6 cm above the road.
struct Car {
  explicit Car(Vec3 position = {0, 0.06f, 0}, Quat rotation = noTurn) {
    object = SceneObject::Make("Car");
    object->transform().SetPose(position, rotation);
    body = object->Add<RigidBody>();
    body->SetMass(1200);
    body->SetCenterOfMass({0, 0.35f, 0});
    body->SetLinearDamping(0.02f);
    body->SetAngularDamping(2);
    auto shell = object->Add<BoxCollider>();
    // The shell's underside lies at 0.80 - 0.45 = 0.35 m above the origin, so on a level road the
    // wheels alone touch the ground.
    shell->SetCenter({0, 0.80f, 0});
    shell->SetSize({1.9f, 0.9f, 4.3f});
    shell->SetFriction(0);
    for (int i = 0; i < 4; ++i) {
      auto wheel = SceneObject::Make("Wheel", &object->transform());
      // Bit 0 of i chooses the side and i < 2 the axle: 0 is front left, 1 front right, 2 rear
      // left, 3 rear right. Steer and Drive rely on this order.
      wheel->transform().SetLocalPosition({i & 1 ? 0.8f : -0.8f, 0.29f, i < 2 ? 1.3f : -1.3f});
      wheels[i] = wheel->Add<WheelCollider>();
    }
  }
  // Sets brakes and torque afresh on all four wheels, so nothing of an earlier call remains. The
  // brake acts on each wheel, the torque on the rear pair; the front pair gets a torque far too
  // small to move the car.
  void Drive(float torque, float brake = 0) {
    for (auto& wheel : wheels) wheel->SetBrakeTorque(brake), wheel->SetMotorTorque(0.0001f);
    wheels[2]->SetMotorTorque(torque);
    wheels[3]->SetMotorTorque(torque);
  }
  void Steer(float degrees) {
    wheels[0]->SetSteerAngle(degrees);
    wheels[1]->SetSteerAngle(degrees);
  }
  float Speed() const { return glm::length(body->Velocity()) * 3.6f; }  // km/h
  Vec3 Position() const { return body->Position(); }

  // The shell, the body and the wheels hang on this object, so destroying it is enough to clear
  // the car away.
  Ref<SceneObject> object;
  Ref<RigidBody> body;
  std::array<Ref<WheelCollider>, 4> wheels;
};

}  // namespace yard
