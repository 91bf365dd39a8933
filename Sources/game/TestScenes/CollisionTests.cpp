/*
 * Two components that log collisions of their object. One draws the contact points; the other
 * remembers its velocity at each physics step and, on contact with a repulsion actor, compares it
 * with the velocity afterwards. The latter implements IRepulsionActor but throws when asked for
 * its road slice or resistance, or when pushed.
 */
#include "Sources/game/TestScenes/CollisionTests.h"

#include "Sources/Common/Debug/MyDebugTools.h"
#include "engine/core/Format.h"
#include "engine/physics/Contact.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash::Tests {

REFLECT(CollisionPointDebugTest) { BASE(Component); }
REFLECT(TestRepulsionActor) { BASE(Component); }

void CollisionPointDebugTest::OnContactEnter(const Contact& contact) {
  LogError(Format("{0} collided with: {1}", sceneObject().Name(), contact.object.Name()));
  for (const ContactPoint& point : contact.points)
    MyDebugTools::DrawCross(point.position, 1, {1, 0, 1, 1}, 3);
}

// Being noreturn, it lets the functions below end without a value, even the one that returns a
// reference.
[[noreturn]] static void RefuseToTakePart() { throw StateError("a TestRepulsionActor isn't pushed"); }
int TestRepulsionActor::InstanceID() const { return sceneObject().InstanceId(); }
const RoadSliceNative& TestRepulsionActor::RoadSliceAtPosition() const { RefuseToTakePart(); }
float TestRepulsionActor::ResistanceToLateralRepulsion() const { RefuseToTakePart(); }
float TestRepulsionActor::ResistanceToForwardRepulsion() const { RefuseToTakePart(); }
void TestRepulsionActor::ApplyRepulsionForceAtPosition(Vec3, Vec3, ForceMode, float, float) {
  RefuseToTakePart();
}

// Kept because the velocity read during the contact may already include the collision's effect.
// The object needs a RigidBody, which is used unchecked here and in OnContactEnter.
void TestRepulsionActor::OnPhysicsStep() { velocityCache = Get<RigidBody>()->Velocity(); }

static std::string TextOf(Vec3 v) { return Format("({0:F2}, {1:F2}, {2:F2})", v.x, v.y, v.z); }

void TestRepulsionActor::OnContactEnter(const Contact& contact) {
  if (!contact.object.Get<IRepulsionActor>()) return;
  const RigidBody& body = *Get<RigidBody>();
  const std::string& name = sceneObject().Name();
  // An object without a body, such as a wall, counts as standing still.
  const Vec3 other = contact.body ? contact.body->Velocity() : Vec3(0);
  // The conjugate of a unit quaternion is its inverse, so this turns world directions into the
  // object's own.
  const auto toLocal = [this](Vec3 direction) { return glm::conjugate(transform().Rotation()) * direction; };
  LogError(Format("[{0}] Object Last Velocity: {1}", name, TextOf(velocityCache)));
  // The impulse is worked out as the change of momentum: a mass of 1000 slowed from 10 to 8 along
  // an axis gives -2000.
  LogError(
      Format("[{0}]\nContacts: {1}\nImpulse: {2}\nRelativeVelocity: {3}\nVelocity: {4}\n"
             "LocalVelocity:{5}\nOtherVelocity:{6}",
             name + " > " + contact.object.Name(), contact.points.size(),
             TextOf((body.Velocity() - velocityCache) * body.Mass()), TextOf(contact.relativeVelocity),
             TextOf(body.Velocity()), TextOf(toLocal(body.Velocity())), TextOf(toLocal(other))));
}

}  // namespace Ortavia::Velodash::Tests
