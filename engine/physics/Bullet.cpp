/*
 * Gives Bullet shapes made from ours. Boxes and spheres become Bullet's own, while a mesh gets an
 * adapter that looks up its triangles in TriangleMesh whenever Bullet asks, and keeps no copy of
 * them.
 */
#include "engine/physics/Bullet.h"

#include <LinearMath/btAabbUtil2.h>

#include "engine/physics/TriangleMesh.h"

namespace engine {

/// One of our meshes, as Bullet asks for it.
class MeshShape final : public btConcaveShape {
 public:
  MeshShape(const TriangleMesh& mesh, int index) : mesh_(mesh), index_(index) {
    m_shapeType = TRIANGLE_MESH_SHAPE_PROXYTYPE;
  }
  void processAllTriangles(btTriangleCallback* callback, const btVector3& min,
                           const btVector3& max) const override {
    // Bullet gives corners, the search wants a centre and half the edges: 2 to 6 becomes 4 and 2.
    // Answering false keeps it going, since Bullet wants all the triangles there.
    mesh_.AnyIn({FromBullet((min + max) / 2), FromBullet((max - min) / 2)}, [&](const Triangle& triangle) {
      btVector3 corners[]{ToBullet(triangle.a), ToBullet(triangle.a + triangle.ab),
                          ToBullet(triangle.a + triangle.ac)};
      if (TestTriangleAgainstAabb2(corners, min, max)) callback->processTriangle(corners, 0, index_);
      return false;
    });
  }
  void getAabb(const btTransform& place, btVector3& min, btVector3& max) const override {
    const Bounds& bounds = mesh_.bounds();
    // The bounds needn't lie around the mesh's origin, so their centre is moved into place first.
    btTransformAabb(ToBullet(bounds.extents), getMargin(),
                    place * btTransform(btQuaternion::getIdentity(), ToBullet(bounds.center)), min, max);
  }
  const char* getName() const override { return "mesh"; }
  // Ignored, and getLocalScaling keeps answering one.
  void setLocalScaling(const btVector3&) override {}
  const btVector3& getLocalScaling() const override {
    static const btVector3 one(1, 1, 1);
    return one;
  }
  // Zero is how Bullet marks what no impact can turn.
  void calculateLocalInertia(btScalar, btVector3& inertia) const override { inertia.setZero(); }

 private:
  const TriangleMesh& mesh_;
  int index_;
};

std::unique_ptr<btCollisionShape> MakeBulletShape(const ColliderShape& shape, int index) {
  switch (shape.kind) {
    case ColliderShape::Kind::Box:
      return std::make_unique<btBoxShape>(ToBullet(shape.halfSize));
    case ColliderShape::Kind::Sphere:
      // A sphere has its radius in halfSize.x.
      return std::make_unique<btSphereShape>(shape.halfSize.x);
    case ColliderShape::Kind::Mesh:
      break;
  }
  return std::make_unique<MeshShape>(*shape.mesh, index);
}

}  // namespace engine
