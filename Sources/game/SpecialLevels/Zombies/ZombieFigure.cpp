/*
 * Gives a zombie its looks and its flight: a mesh per pose, a texture, and a push from the car. A
 * pose number goes through SetPose, which picks one mesh for each level of detail and the height
 * they hang at. The texture is chosen once, when the randomizer starts. A flight begins with
 * Start, which derives the body's speed from the car's; from then on each physics step puts its
 * own gravity in place of the engine's.
 */
#include "Sources/game/SpecialLevels/Zombies/ZombieFigure.h"

#include <algorithm>

#include "engine/animation/Animator.h"
#include "engine/core/Random.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(ZombiePoses) {
  BASE(Asset);
  FIELD(poses);
  FIELD(firstFlying);
  FIELD(middle);
}
REFLECT(ZombieFigure) {
  BASE(Component);
  FIELD(poses);
  type.Property<&ZombieFigure::Pose, &ZombieFigure::SetPose>("pose");
}
REFLECT(ZombieTextureRandomizer) {
  BASE(Component);
  FIELD(m_TargetRenderer);
  FIELD(m_Textures);
}
REFLECT(ZombieFlight) {
  BASE(Component);
  FIELD(shareOfCarSpeed);
  FIELD(upwards);
  FIELD(asidePerMetre);
  FIELD(asideAtRandom);
  FIELD(turning);
  FIELD(gravity);
  FIELD(animator);
  FIELD(flyingState);
}

void ZombieFigure::OnCreate() {
  for (const Ref<SceneObject>& level : transform().Children()) levels_.push_back(level->Get<MeshRenderer>());
  SetPose(pose_);
}

// Before OnCreate has found the levels only the number is kept, and OnCreate shows it afterwards.
// Numbers out of range take the nearest end: of 10 poses, 12.3 shows number 9.
void ZombieFigure::SetPose(float pose) {
  pose_ = pose;
  if (levels_.empty() || !poses || poses->poses.empty()) return;
  const int wanted = std::clamp(RoundToInt(pose), 0, int(poses->poses.size()) - 1);
  // Poses that round to the same number cost nothing more.
  if (wanted == shown_) return;
  shown_ = wanted;
  const std::vector<Ref<Mesh>>& meshes = poses->poses[size_t(wanted)];
  for (size_t i = 0; i < std::min(levels_.size(), meshes.size()); ++i) levels_[i]->SetMesh(meshes[i]);
  // Flying meshes have their origin in the middle of the body, so they are lifted to stay level
  // with those that stand on their feet.
  transform().SetLocalPosition({0, wanted < poses->firstFlying ? 0 : poses->middle, 0});
}

void ZombieTextureRandomizer::OnStart() {
  if (m_Textures.empty()) return;
  const Ref<Texture>& texture = Random::Effects().Pick(m_Textures);
  const auto dress = [&](MeshRenderer& renderer) { renderer.Overrides().SetTexture("_MainTex", texture); };
  if (m_TargetRenderer) return dress(*m_TargetRenderer);
  for (const Ref<MeshRenderer>& renderer : sceneObject().GetAllInChildren<MeshRenderer>(true)) {
    dress(*renderer);
  }
}

void ZombieFlight::Start(const Ref<SceneObject>& car) {
  // Setting body_ also starts the gravity in OnPhysicsStep.
  body_ = Get<RigidBody>();
  const Ref<RigidBody> hitter = car->GetInParents<RigidBody>();
  if (!hitter) return;
  Random& random = Random::Effects();
  const Quat way = hitter->Rotation();
  // Measured along the car's own right, negative on its left: 0.6 m to the right gives 3 m/s to
  // the right by default, give or take up to 2.
  const float aside = dot(body_->Position() - hitter->Position(), way * right);
  const Vec3 speed{aside * asidePerMetre + random.Range(-asideAtRandom, asideAtRandom),
                   random.Range(upwards.min, upwards.max),
                   Length(hitter->Velocity()) * random.Range(shareOfCarSpeed.min, shareOfCarSpeed.max)};
  body_->SetVelocity(way * speed);
  body_->SetAngularVelocity(random.OnUnitSphere() * turning);
  if (animator) animator->Play(flyingState);
}

void ZombieFlight::OnPhysicsStep() {
  // Taking away the engine's gravity leaves just this one, whatever the project sets.
  if (body_) body_->AddForce(Vec3(0, -gravity, 0) - Physics::Gravity(), ForceMode::Acceleration);
}

}  // namespace Ortavia::Velodash
