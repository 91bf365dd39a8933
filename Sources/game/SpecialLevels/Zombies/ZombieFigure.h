// What a zombie looks like: a mesh for each pose, clothes, and a car that sends it flying.
#pragma once

#include <string>
#include <vector>

#include "Sources/Common/Values/FloatRange.h"
#include "engine/assets/Asset.h"
#include "engine/scene/Component.h"

namespace engine {
class Animator;
class Mesh;
class MeshRenderer;
class RigidBody;
class Texture;
}  // namespace engine

namespace Ortavia::Velodash {

class ZombieObstacleInteractionBehaviour;

/// By number, each for all levels of detail.
class ZombiePoses final : public engine::Asset {
 public:
  std::vector<std::vector<engine::Ref<engine::Mesh>>> poses;
  int firstFlying = 0;  // from this one on they are made around the middle of the body, not on its feet
  float middle = 0.9f;  // metres up
  REFLECTED(ZombiePoses);
};

/// Stands on the object whose children are the levels of detail.
class ZombieFigure final : public engine::Component {
 public:
  engine::Ref<ZombiePoses> poses;
  float Pose() const { return pose_; }
  void SetPose(float pose);  // the nearest: motions glide

 protected:
  void OnCreate() override;

 private:
  std::vector<engine::Ref<engine::MeshRenderer>> levels_;
  float pose_ = 0;
  int shown_ = -1;
  REFLECTED(ZombieFigure);
};

/// Dresses all levels of detail alike.
class ZombieTextureRandomizer final : public engine::Component {
 public:
  engine::Ref<engine::MeshRenderer> m_TargetRenderer;  // unset: all on this object and below
  std::vector<engine::Ref<engine::Texture>> m_Textures;

 protected:
  void OnStart() override;
  REFLECTED(ZombieTextureRandomizer);
};

/// Flies ahead of the car that hit it, turning over, and lies where it lands.
class ZombieFlight final : public engine::Component {
 public:
  FloatRange shareOfCarSpeed{0.95f, 1.25f}, upwards{6, 11};  // metres a second
  float asidePerMetre = 5, asideAtRandom = 2;                // by how far off the car's middle it stood
  float turning = 420;                                       // degrees a second
  float gravity = 17;                                        // metres per second squared
  engine::Ref<engine::Animator> animator;
  std::string flyingState = "Flying";

  void Start(const engine::Ref<engine::SceneObject>& car);

 protected:
  void OnPhysicsStep() override;

 private:
  engine::Ref<engine::RigidBody> body_;
  REFLECTED(ZombieFlight);
};

}  // namespace Ortavia::Velodash
