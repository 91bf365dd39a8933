/*
 * Drives a physics car along a RoadLine. Each Step first finds where the body is on the road and
 * puts it back if it has been lost too long; otherwise it steers for a point ahead and sets motor,
 * brakes and downforce. The distance along the road is carried from step to step and corrected
 * from its last value, so it has to start near the car.
 */
#include "Sources/FirstScene/DrivenCar.h"

#include "engine/assets/Assets.h"
#include "engine/host/Time.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

static constexpr const char* wheelNames[] = {"FrontLeft", "FrontRight", "RearLeft", "RearRight"};

DrivenCar::DrivenCar(const RoadLine& road, const Ref<SceneObject>& model, float along)
    : road_(road), along_(along) {
  object_ = Instantiate(Assets::Get<SceneObject>("Cars/Chassis"));
  body_ = object_->Get<RigidBody>();
  model->transform().SetParent(&object_->transform(), false);
  for (int i = 0; i < 4; ++i) {
    wheels_[i] = object_->transform().Find(wheelNames[i])->sceneObject().Get<WheelCollider>();
  }
  PutBack();
  // PutBack sends the car off at 15 m/s, but a new one starts from rest.
  body_->SetVelocity(Vec3(0));
}

void DrivenCar::PutBack() {
  RoadLine::Place road = road_.At(along_);
  object_->transform().SetPose(road_.OnRoad(along_, 0, 0.1f), LookRotation(road.forward, road.up));
  body_->SetVelocity(road.forward * 15.f);
  body_->SetAngularVelocity(Vec3(0));
  lost_ = 0;
}

void DrivenCar::Locate() {
  Vec3 place = body_->Position();
  // Follows the road's direction at the last known place. On a straight the first round is enough;
  // the others correct for bends, where that direction leaves the road.
  for (int i = 0; i < 3; ++i) along_ += glm::dot(place - road_.At(along_).centre, road_.At(along_).forward);
  across_ = glm::dot(place - road_.At(along_).centre, road_.At(along_).right);
}

void DrivenCar::Step(float across, float speed) {
  Locate();
  RoadLine::Place road = road_.At(along_);
  Vec3 velocity = body_->Velocity();
  Transform& t = object_->transform();
  speed_ = glm::dot(velocity, t.Forward());
  float step = Time::Step();

  // Too far aside, tipped by more than about 73 degrees, or hardly moving though asked to. A start
  // from rest counts as well, but has 1.5 seconds to reach 2 m/s.
  bool isLost = std::abs(across_) > 7 || glm::dot(t.Up(), road.up) < 0.3f || (speed > 10 && speed_ < 2);
  lost_ = isLost ? lost_ + step : 0;
  if (lost_ > 1.5f) return PutBack();

  // A point ahead on the wanted line: near for a slow car, far for a fast one.
  Vec3 target = road_.OnRoad(along_ + 7 + 0.35f * std::max(speed_, 0.f), across);
  Vec3 way = t.PointToLocal(target);
  // A target 1 m to the right and 10 m ahead lies at 5.7 degrees and gives 7.4.
  float wanted = std::clamp(glm::degrees(std::atan2(way.x, way.z)) * 1.3f, -25.f, 25.f);
  steer_ = SmoothDamp(steer_, wanted, steerSpeed_, 0.06f, step);

  // Wanting 20 m/s, the car gets a torque of 300 at 19 and a brake of 200 at 23. Between 20 and 22
  // it just rolls.
  float torque = std::clamp((speed - speed_) * 300, 0.f, 950.f),
        brake = speed == 0 ? 3000 : std::clamp((speed_ - speed - 2) * 200, 0.f, 900.f);
  for (int i = 0; i < 4; ++i) {
    wheels_[i]->SetSteerAngle(i < 2 ? steer_ : 0);
    wheels_[i]->SetMotorTorque(std::max(torque, 0.0001f));
    wheels_[i]->SetBrakeTorque(brake);
  }
  // Pressed onto the road the more, the faster it is, so that it stays on crests.
  float press = 9.81f * glm::smoothstep(50 / 3.6f, 220 / 3.6f, speed_);
  // Grows to a second gravity at 220 km/h.
  body_->AddForce(-road.up * press, ForceMode::Acceleration);
}
