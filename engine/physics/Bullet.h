// Where our numbers become Bullet's. Nothing is turned round on the way: vectors and quaternions are
// multiplied alike on both sides, and left or right is only a matter of who looks.
#pragma once

#include <btBulletDynamicsCommon.h>

#include <memory>

#include "engine/physics/ColliderShape.h"

namespace engine {

inline btVector3 ToBullet(Vec3 v) { return {v.x, v.y, v.z}; }
inline Vec3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
inline glm::mat3 FromBullet(const btMatrix3x3& m) {  // rows there, columns here
  return glm::transpose(glm::mat3(FromBullet(m[0]), FromBullet(m[1]), FromBullet(m[2])));
}
inline btTransform ToBullet(const Stand& stand) {
  const glm::mat3& m = stand.axes;
  const btMatrix3x3 rows(m[0].x, m[1].x, m[2].x, m[0].y, m[1].y, m[2].y, m[0].z, m[1].z, m[2].z);
  return btTransform(rows, ToBullet(stand.origin));
}

/// Bullet hands on the index of a mesh with each contact. The shape must not outlive the mesh.
std::unique_ptr<btCollisionShape> MakeBulletShape(const ColliderShape& shape, int index);

}  // namespace engine
