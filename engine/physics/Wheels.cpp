/*
 * Carries a body on sprung wheels that feel for the ground with rays. Fit lists the wheels and
 * shares the mass among them. Step copies the velocities of the body into a Chassis, lets one
 * stage after another push that copy, and writes it back to Bullet. The stages pass their results
 * on in the Wheel records: the ground gives the lift, the lift gives the load, the load limits the
 * grip, and the final speed sets what the colliders report.
 */
#include "engine/physics/Wheels.h"

#include <algorithm>

#include "engine/physics/RigidBody.h"
#include "engine/physics/WheelCollider.h"
#include "engine/physics/World.h"
#include "engine/scene/SceneObject.h"

namespace engine {

using glm::cross;
using glm::dot;

/// The body while its wheels push it one after the other.
struct Wheels::Chassis {
  explicit Chassis(const Mover& mover)
      : center(mover.WorldCenter()),
        velocity(FromBullet(mover.bullet.getLinearVelocity())),
        spin(FromBullet(mover.bullet.getAngularVelocity())),
        inverseMass(mover.bullet.getInvMass()),
        inverseInertia(FromBullet(mover.bullet.getInvInertiaTensorWorld())) {}

  Vec3 VelocityAt(Vec3 point) const { return velocity + cross(spin, point - center); }
  void Push(Vec3 impulse, Vec3 point) {
    velocity += impulse * inverseMass;
    spin += inverseInertia * cross(point - center, impulse);
  }
  /// The impulse that changes the speed of a point by one.
  float Mass(Vec3 point, Vec3 direction) const {
    // The direction must have length one. A push through the center turns nothing and gives the
    // whole mass; further out the body also gives way by turning, and the result is smaller.
    const Vec3 turn = cross(point - center, direction);
    return 1 / (inverseMass + dot(turn, inverseInertia * turn));
  }

  Vec3 center, velocity, spin;
  float inverseMass;
  glm::mat3 inverseInertia;
};

void Wheels::Fit(Mover& mover) {
  const RigidBody& body = mover.owner;
  Clear();
  const Stand base = Stand::Of(body.transform());
  glm::mat3 arms(0);
  for (const Ref<WheelCollider>& wheel : body.sceneObject().GetAllInChildren<WheelCollider>()) {
    if (!wheel->IsActiveAndEnabled() || World::CarrierOf(*wheel) != &mover) continue;
    wheel->mover_ = &mover;
    wheel->rest_ = base.ToLocal(wheel->transform().Position());
    wheels_.push_back({&*wheel});
    const Vec3 arm(1, wheel->rest_.x - mover.center.x, wheel->rest_.z - mover.center.z);
    arms += glm::outerProduct(arm, arm);
  }
  // The loads that hold the body level, as even as they can be.
  const bool spread = glm::determinant(arms) > 1e-3f;
  // Each load is the dot product of share and (1, x, z); together they add up to the mass, and
  // their moments about the center cancel. Under 1200 kg, a pair of wheels 1 m ahead of the center
  // gets 400 kg each and a pair 2 m behind it 200 kg each. Wheels in one line leave no inverse, so
  // they share evenly.
  const Vec3 share = spread ? glm::inverse(arms) * Vec3(body.Mass(), 0, 0) : Vec3(0);
  for (Wheel& wheel : wheels_) {
    const Vec3 arm = wheel.collider->rest_ - mover.center;
    // At least 1 kg, even where balance would need a wheel to pull down: Spring divides by it.
    wheel.carries =
        spread ? std::max(1.f, dot(share, Vec3(1, arm.x, arm.z))) : body.Mass() / float(wheels_.size());
  }
}

void Wheels::Remove(const WheelCollider& collider) {
  std::erase_if(wheels_, [&](const Wheel& wheel) { return wheel.collider == &collider; });
}

void Wheels::Clear() {
  for (const Wheel& wheel : wheels_) {
    wheel.collider->mover_ = nullptr;
    wheel.collider->hit_.reset();
  }
  wheels_.clear();
}

void Wheels::Step(World& world, Mover& mover, float step) {
  Chassis chassis(mover);
  const Vec3 up = mover.stand.axes[1];
  FindGround(world, mover, chassis, step);
  Spring(chassis, up, step);
  Grip(mover, chassis, step);
  StopAtEndOfTravel(chassis, up, step);  // after the tires: before them, a fast car leaves a loop
  Report(chassis, up, step);
  mover.bullet.setLinearVelocity(ToBullet(chassis.velocity));
  mover.bullet.setAngularVelocity(ToBullet(chassis.spin));
}

void Wheels::FindGround(World& world, const Mover& mover, const Chassis& chassis, float step) {
  const Vec3 up = mover.stand.axes[1];
  const float fall =
      std::max(0.f, -dot(chassis.velocity, up)) * step;  // see the ground that this step reaches
  // Needs at least one wheel, or the box stays infinite; World::Prepare asks Empty first.
  Vec3 least(INFINITY), most(-INFINITY);                 // around all rays
  for (Wheel& wheel : wheels_) {
    const WheelCollider& collider = *wheel.collider;
    wheel.center = mover.stand.ToWorld(collider.rest_);
    // The ray starts above the highest point of the travel, so ground that has already come up
    // past the wheel is still found.
    wheel.above = collider.travelUp_ + 0.3f;
    wheel.below = collider.travelDown_ + collider.radius_ + fall;
    for (const Vec3 end : {wheel.center + up * wheel.above, wheel.center - up * wheel.below}) {
      least = glm::min(least, end);
      most = glm::max(most, end);
    }
  }
  world.FindGrounds({(least + most) * 0.5f, (most - least) * 0.5f + 0.01f}, grounds_);

  for (Wheel& wheel : wheels_) {
    const WheelCollider& collider = *wheel.collider;
    const Vec3 center = wheel.center;
    const RayHit ground = world.FindGround(grounds_, center + up * wheel.above, -up,
                                           wheel.above + wheel.below, collider.sceneObject().Layer());
    wheel.grounded = ground && dot(ground.normal, up) >= 0.2f;  // else it is a wall
    // Ground 0.25 m below the center under a radius of 0.3 m gives a lift of 0.05. It can lie
    // below the travel, because the ray also looks ahead by the fall: Spring skips such a wheel,
    // StopAtEndOfTravel still counts it.
    wheel.lift = wheel.grounded ? dot(ground.point - center, up) + collider.radius_ : -collider.travelDown_;
    wheel.point = ground.point;
    wheel.normal = ground.normal;
    wheel.load = wheel.stopped = 0;
    wheel.collider->hit_.reset();
    if (wheel.grounded) {
      WheelHit& hit = wheel.collider->hit_.emplace();
      hit.ground = ground;
      hit.layer = ground.collider->sceneObject().Layer();
    }
  }
}

void Wheels::Spring(Chassis& chassis, Vec3 up, float step) {
  for (Wheel& wheel : wheels_) {
    const WheelCollider& collider = *wheel.collider;
    if (!wheel.grounded || wheel.lift < -collider.travelDown_) continue;
    const float closing =
        -dot(chassis.VelocityAt(wheel.point), wheel.normal) / std::max(0.3f, dot(wheel.normal, up));
    const float spring = collider.spring_, damper = collider.damper_;
    // The last 3 cm of the travel are seven times as stiff: with travelUp_ 0.1 and a lift of 0.09,
    // last is 0.02 and the spring acts as if lifted by 0.21.
    const float last = std::max(0.f, wheel.lift - (collider.travelUp_ - 0.03f));
    // Gravity is already in the velocity, as World::Prepare adds it first. At rest with a lift of
    // zero, default gravity and no damping, the closing speed is gravity times step, and the force
    // below comes out as exactly this weight.
    const float weight =
        wheel.carries * standardGravity;  // its tension at rest, so that nothing hops at the start
    // The force at the end of the step rather than at its start: a stiff damper would overshoot.
    const float force = (weight + spring * (wheel.lift + last * 6) + (damper + spring * step) * closing) /
                        (1 + (damper * step + spring * step * step) / wheel.carries);
    wheel.load = std::max(0.f, force) * step;
  }
  // Only after all loads are known, so that no wheel sees the push of another and their order
  // doesn't matter.
  for (const Wheel& wheel : wheels_) chassis.Push(wheel.normal * wheel.load, wheel.point);
}

/// Each wheel cancels its own slip, as far as its grip reaches. Three passes: they share a body.
void Wheels::Grip(const Mover& mover, Chassis& chassis, float step) {
  const Vec3 up = mover.stand.axes[1];
  for (Wheel& wheel : wheels_) {
    const WheelCollider& collider = *wheel.collider;
    wheel.wantedForward = wheel.wantedSideways = wheel.gotForward = wheel.gotSideways = 0;
    if (wheel.load <= 0) continue;
    const float steer = glm::radians(collider.steerAngle_);
    const Vec3 forward = mover.stand.axes * Vec3(std::sin(steer), 0, std::cos(steer));
    // Laid into the plane of the ground. Its length can't be zero: forward is square to up, and
    // the normal has at least 0.2 along up.
    wheel.forward = glm::normalize(forward - wheel.normal * dot(forward, wheel.normal));
    wheel.sideways = cross(wheel.normal, wheel.forward);
    wheel.pushAt = wheel.point + up * (dot(chassis.center - wheel.point, up) * collider.forceHeight_);
    wheel.forwardMass = chassis.Mass(wheel.pushAt, wheel.forward);
    wheel.sidewaysMass = chassis.Mass(wheel.pushAt, wheel.sideways);
    wheel.mostForward = collider.forwardGrip_ * collider.forwardStiffness_ * wheel.load;
    wheel.mostSideways = collider.sidewaysGrip_ * collider.sidewaysStiffness_ * wheel.load;
    // Kept unclipped for Report: a motor that asks for more than the grip shows as a slip above
    // one.
    wheel.wantedForward = collider.motorTorque_ / collider.radius_ * step;
    wheel.gotForward = std::clamp(wheel.wantedForward, -wheel.mostForward, wheel.mostForward);
    chassis.Push(wheel.forward * wheel.gotForward, wheel.pushAt);
  }
  // Adds to an impulse what stops the slip along a direction, up to a limit.
  auto stop = [&](const Wheel& wheel, Vec3 direction, float mass, float limit, float& wanted, float& got) {
    // The limit holds for the sum over all passes, so a later pass can take back what an earlier
    // one gave. With 50 given, a slip of -0.2, a mass of 400 and a limit of 100, 130 is wanted,
    // 100 stands and 50 is pushed.
    const float slip = dot(chassis.VelocityAt(wheel.point), direction), before = got;
    wanted = before - slip * mass;
    got = std::clamp(wanted, -limit, limit);
    chassis.Push(direction * (got - before), wheel.pushAt);
  };
  for (int pass = 0; pass < 3; ++pass) {
    for (Wheel& wheel : wheels_) {
      if (wheel.load <= 0) continue;
      const WheelCollider& collider = *wheel.collider;
      if (collider.brakeTorque_ > 0) {
        const float brake = collider.brakeTorque_ / collider.radius_ * step;
        stop(wheel, wheel.forward, wheel.forwardMass, std::min(wheel.mostForward, brake), wheel.wantedForward,
             wheel.gotForward);
        wheel.wantedForward = std::clamp(wheel.wantedForward, -brake, brake);
      }
      const float used = wheel.gotForward / wheel.mostForward;  // the grip is an ellipse
      // Using 0.6 of the forward grip leaves 0.8 of the sideways one. The floor leaves about 22
      // percent to a wheel that spins or locks.
      const float limit = wheel.mostSideways * std::sqrt(std::max(0.05f, 1 - used * used));
      stop(wheel, wheel.sideways, wheel.sidewaysMass, limit, wheel.wantedSideways, wheel.gotSideways);
    }
  }
}

/// A contact that looks one step ahead: the closing speed is cut to what the travel still allows. Without it,
/// wheels sink 25 cm on landing.
void Wheels::StopAtEndOfTravel(Chassis& chassis, Vec3 up, float step) {
  bool pushes = true;
  for (int pass = 0; pass < 6 && std::exchange(pushes, false); ++pass) {
    for (Wheel& wheel : wheels_) {
      if (!wheel.grounded) continue;
      const float closing = -dot(chassis.VelocityAt(wheel.point), wheel.normal);
      // On flat ground with 0.02 m left and a step of 0.02 s, 1 m/s is allowed. Past the end it
      // turns negative, and the body is pushed back out.
      const float allowed = (wheel.collider->travelUp_ - wheel.lift) * dot(wheel.normal, up) / step;
      // A wheel that has pushed is looked at again even when it is slow enough, as the others may
      // have made its push too large.
      if (closing <= allowed && wheel.stopped == 0) continue;
      const float before = wheel.stopped;
      wheel.stopped = std::max(0.f, before + (closing - allowed) * chassis.Mass(wheel.point, wheel.normal));
      chassis.Push(wheel.normal * (wheel.stopped - before), wheel.point);
      pushes = true;
    }
  }
}

void Wheels::Report(const Chassis& chassis, Vec3 up, float step) {
  for (const Wheel& wheel : wheels_) {
    WheelCollider& collider = *wheel.collider;
    const Vec3 velocity = chassis.VelocityAt(wheel.point);
    // Where the body will be after the step.
    const float rises = wheel.grounded ? -dot(velocity, wheel.normal) / dot(wheel.normal, up) * step : 0;
    collider.lift_ = std::max(wheel.lift + rises, -collider.travelDown_);
    // A load means that the wheel is grounded, so hit_ is set. Without one rollsAt_ keeps its
    // value, and the wheel spins on in the air.
    if (wheel.load > 0) {
      collider.rollsAt_ = glm::degrees(dot(velocity, wheel.forward) / collider.radius_);
      collider.hit_->forwardSlip = wheel.wantedForward / wheel.mostForward;
      collider.hit_->sidewaysSlip = wheel.wantedSideways / wheel.mostSideways;
    }
    collider.rolled_ = std::fmod(collider.rolled_ + collider.rollsAt_ * step, 360.f);
  }
}

}  // namespace engine
