/*
 * Builds a winding road and a fixed load of Bullet work on it, and gives the time of other steps
 * as a multiple of that load's. The road's points come first, then the mesh from them; the load is
 * a world with that mesh, eight boxes and their rays. Both sides are timed in turns by the
 * processor time of this thread.
 */
#include "tests/benchmarks/engine/physics/Yardstick.h"

#include <btBulletDynamicsCommon.h>
#include <time.h>

namespace engine {

LongRoad::LongRoad() {
  // Straight, to the right, over two crests, to the left; again and again.
  constexpr float straight = 150, bend = 131, crests = 200, radius = 150;
  Vec3 place(0);
  float heading = 0;
  for (float distance = 0; distance <= 5300; ++distance) {
    // One round is 612 m long. From -150 to 0 the road is straight, then it bends until 131,
    // crosses the crests until 331 and bends back until 462.
    const float along = std::fmod(distance, straight + bend + crests + bend) - straight;
    // 131 steps of 1/150 turn the road by about 50 degrees; the second bend takes the same back.
    if (along >= 0 && along < bend) heading += 1 / radius;
    if (along >= bend + crests) heading -= 1 / radius;
    const bool onCrests = along >= bend && along < bend + crests;
    // Two waves in 200 m, with tops of 1 m at 50 and 150 m. They start and end at 0, so the road
    // has no ledge there.
    place.y = onCrests ? 0.5f - 0.5f * std::cos((along - bend) * 4 * pi / crests) : 0;
    line_.push_back({place, glm::angleAxis(heading, up)});
    place += line_.back().rotation * forward;
  }
  for (float distance = 0; distance < 5300; distance += 2.5f) {
    const Pose pose = At(distance);
    for (int i = 0; i < 7; ++i)
      vertices.push_back(pose.position + pose.rotation * Vec3(float(i - 3) * 2.5f, 0, 0));
    // The first row has none before it to join, and the subtraction below would wrap around.
    if (vertices.size() == 7) continue;
    const auto first = uint32_t(vertices.size() - 14);
    // Two triangles for each of six squares between the rows. The second row starts with 0, 7, 1
    // and 1, 7, 8.
    for (uint32_t i = first; i < first + 6; ++i)
      indices.insert(indices.end(), {i, i + 7, i + 1, i + 1, i + 7, i + 8});
  }
}

// Takes distances from 0 to just under 5300; beyond, the lookup throws. The position is blended,
// the rotation is that of the metre before: 2.5 gives the middle of points 2 and 3, turned like 2.
Pose LongRoad::At(float distance) const {
  const Pose &a = line_.at(size_t(distance)), &b = line_.at(size_t(distance) + 1);
  return {glm::mix(a.position, b.position, distance - std::floor(distance)), a.rotation};
}

namespace {

class Yardstick {
 public:
  Yardstick() {
    // The road is in group 1 and meets group 2. The boxes are in group 2 and meet both.
    world_.addRigidBody(&road_, 1, 2);
    for (int i = 0; i < 8; ++i) {
      const Pose pose = line_.At(100 + float(i) * 8);
      const Quat& turn = pose.rotation;
      btVector3 inertia;
      box_.calculateLocalInertia(1200, inertia);
      btRigidBody& body = *bodies_.emplace_back(std::make_unique<btRigidBody>(1200, nullptr, &box_, inertia));
      body.setWorldTransform(
          btTransform(btQuaternion(turn.x, turn.y, turn.z, turn.w),
                      btVector3(pose.position.x, pose.position.y + 0.8f, pose.position.z)));
      // Boxes that don't move would fall asleep, and Bullet would then skip their work.
      body.setActivationState(DISABLE_DEACTIVATION);
      world_.addRigidBody(&body, 2, 3);
      // Must follow addRigidBody, which gives the body the world's gravity.
      body.setGravity({0, 0, 0});  // lying on the road they would cost three times as much
    }
  }
  ~Yardstick() {
    for (auto& body : bodies_) world_.removeRigidBody(&*body);
    world_.removeRigidBody(&road_);
  }

  void Step() {
    for (auto& body : bodies_) {
      for (int ray = 0; ray < 9; ++ray) {
        const btVector3 from =
            body->getWorldTransform().getOrigin() + btVector3(float(ray) * 0.2f - 0.8f, 1, 0);
        const btVector3 to = from - btVector3(0, 3, 0);
        btCollisionWorld::ClosestRayResultCallback nearest(from, to);
        // The road accepts only group 2, and mask 1 lets the ray pass through the box it starts
        // above.
        nearest.m_collisionFilterGroup = 2;
        nearest.m_collisionFilterMask = 1;
        world_.rayTest(from, to, nearest);
        // With the box's centre 0.8 m above the road, a ray goes from 1.8 m above it to 1.2 m
        // below.
        if (!nearest.hasHit()) throw std::logic_error("a ray of the yardstick missed the road");
      }
    }
    // With 0 substeps allowed, Bullet takes exactly one step of the given length.
    world_.stepSimulation(0.02f, 0);
  }

 private:
  // The order of the members matters: the triangles point into the road's vectors, the shape into
  // the triangles, the body to the shape. The world comes last and so goes first.
  LongRoad line_;
  btTriangleIndexVertexArray triangles_{int(line_.indices.size() / 3),
                                        reinterpret_cast<int*>(line_.indices.data()),
                                        3 * sizeof(int),
                                        int(line_.vertices.size()),
                                        &line_.vertices[0].x,
                                        sizeof(Vec3)};
  btBvhTriangleMeshShape mesh_{&triangles_, true};
  btBoxShape box_{btVector3(0.95f, 0.45f, 2.15f)};
  btRigidBody road_{0, nullptr, &mesh_};
  std::vector<std::unique_ptr<btRigidBody>> bodies_;

  btDefaultCollisionConfiguration configuration_;
  btCollisionDispatcher dispatcher_{&configuration_};
  btDbvtBroadphase broadphase_;
  btSequentialImpulseConstraintSolver solver_;
  btDiscreteDynamicsWorld world_{&dispatcher_, &broadphase_, &solver_, &configuration_};
};

}  // namespace

/// Of this thread: what else the machine does hardly counts.
static double ProcessorSeconds() {
  // Work that a step hands to other threads is not in this time.
  timespec now{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}

/// For 500 steps.
static double SecondsFor(const std::function<void()>& step) {
  const double start = ProcessorSeconds();
  for (int i = 0; i < 500; ++i) step();
  return ProcessorSeconds() - start;
}

// Turns alternate, so a slow spell of the machine hits both sides, and each side keeps its own
// best. If those are 40 and 84 ms, the answer is 2.1. The step runs 500 times a turn and goes on
// where it stopped. At least one turn is needed, or infinity is divided by infinity.
double ByYardstick(const std::function<void()>& step, int turns) {
  Yardstick yardstick;
  double bare = INFINITY, own = INFINITY;
  for (int turn = 0; turn < turns; ++turn) {
    bare = std::min(bare, SecondsFor([&] { yardstick.Step(); }));
    own = std::min(own, SecondsFor(step));
  }
  return own / bare;
}

}  // namespace engine
