/*
 * Turns a part by the angle that matches the object's sideways way since the last frame.
 */
#include "Sources/game/Track/ObstacleRolling.h"

#include "engine/scene/Transform.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(ObstacleRolling) {
  BASE(Component);
  FIELD(part);
  FIELD(radius);
}

// Starts afresh, so that a move made while disabled does not spin the part.
void ObstacleRolling::OnEnable() { lastPlace_ = transform().Position(); }

void ObstacleRolling::OnUpdate() {
  Vec3 place = transform().Position();
  float way = dot(place - lastPlace_, transform().Right());
  lastPlace_ = place;
  // Way by radius is the angle in radians: 0.5 m at a radius of 1 m turns it by about 28.6
  // degrees.
  part->SetLocalRotation(AngleAxis(-glm::degrees(way / radius), forward) * part->LocalRotation());
}

}  // namespace Ortavia::Velodash
