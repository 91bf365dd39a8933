/*
 * Moves, ages and emits particles, and builds one mesh of them for a camera. Play starts the
 * emission with a burst, and OnUpdate calls Simulate, which moves the old particles, drops the
 * expired ones and adds new ones. Particles are kept in world space, or in the object's own space
 * if followsObject is set; Face and WorldBounds convert the latter. Face writes world places into
 * the mesh that DrawnMesh returns, so it must run for a camera before that mesh shows the present
 * state.
 */
#include "engine/render/ParticleSystem.h"

#include "engine/core/QuickCast.h"
#include "engine/core/Random.h"
#include "engine/host/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Mesh.h"
#include "engine/render/Quads.h"
#include "engine/scene/SceneObject.h"

namespace engine {

REFLECT(ParticleSystem) {
  BASE(Renderer);
  FIELD(duration);
  FIELD(speed);
  FIELD(loop);
  FIELD(playOnEnable);
  FIELD(rate);
  FIELD(burst);
  FIELD(maxParticles);
  FIELD(shape);
  FIELD(angle);
  FIELD(size);
  FIELD(lifetime);
  FIELD(startSpeed);
  FIELD(startSize);
  FIELD(startTurn);
  FIELD(turning);
  FIELD(velocity);
  FIELD(gravity);
  FIELD(drag);
  FIELD(followsObject);
  FIELD(colors);
  FIELD(endSize);
  FIELD(glow);
  FIELD(facing);
  FIELD(stretch);
  FIELD(mesh);
}

namespace {

constexpr float fall = 9.81f;

float Between(Vec2 range) { return Random::Effects().Range(range.x, range.y); }

Color ColorAt(const std::vector<Color>& colors, float share) {
  if (colors.empty()) return {};
  // Of three colours, a share of .75 gives place 1.5: halfway between the second and the third. At
  // share 1 the next index is held at the last colour.
  float place = share * (colors.size() - 1);
  size_t i = std::min(size_t(place), colors.size() - 1);
  return Lerp(colors[i], colors[std::min(i + 1, colors.size() - 1)], place - i);
}

}  // namespace

/// Without a list of them: effects start and are asked for in the midst of a race.
template <class F>
static void ForAllIn(const SceneObject& object, const F& work) {
  // Visits the object itself, then everything below it, depth first.
  for (const Ref<Component>& component : object.Components()) {
    if (auto* system = QuickCast<ParticleSystem>(&*component)) work(*system);
  }
  for (const Ref<SceneObject>& child : object.transform().Children()) ForAllIn(*child, work);
}

void ParticleSystem::ForAll(bool children, const std::function<void(ParticleSystem&)>& work) {
  if (children) {
    ForAllIn(sceneObject(), work);
  } else {
    work(*this);
  }
}

void ParticleSystem::Play(bool children) {
  ForAll(children, [](ParticleSystem& system) {
    // One that still emits isn't started again. One that has stopped starts a new round, and its
    // remaining particles live on.
    if (system.emitting_) return;
    system.playing_ = system.emitting_ = true;
    system.time_ = system.owed_ = 0;
    system.Emit(system.burst);
  });
}

void ParticleSystem::Stop(bool children, bool clear) {
  ForAll(children, [&](ParticleSystem& system) {
    system.emitting_ = false;
    if (clear) system.particles_.clear();
    // Without `clear`, it keeps playing until Simulate finds the last particle gone.
    system.playing_ = !system.particles_.empty();
  });
}

void ParticleSystem::Clear(bool children) {
  ForAll(children, [](ParticleSystem& system) { system.particles_.clear(); });
}

bool ParticleSystem::IsAlive(bool children) const {
  if (!children) return emitting_ || !particles_.empty();
  bool any = false;
  // Each system is asked about itself alone, as ForAllIn already goes through the children.
  ForAllIn(sceneObject(), [&](const ParticleSystem& system) { any |= system.IsAlive(false); });
  return any;
}

void ParticleSystem::Emit(int count) {
  for (int i = 0; i < count; ++i) EmitOne(0);
}

// `secondsAgo` is how long before the end of the step the particle was born; it starts with that
// age and that much of its way behind it. When maxParticles are alive, nothing is emitted.
void ParticleSystem::EmitOne(float secondsAgo) {
  if (int(particles_.size()) >= maxParticles) return;
  Random& chance = Random::Effects();
  Vec3 place{0}, way = forward;
  switch (shape) {
    case Shape::Point:
      break;
    case Shape::Cone: {
      float spread = glm::radians(angle);
      Vec2 aside = chance.InsideUnitCircle();
      place = Vec3(aside * Vec2(size), 0);
      // The further from the axis it starts, the more it leans outwards: at the middle straight
      // ahead, at the rim by the full angle. The limit of 1.5 radians keeps the tangent from
      // running off near 90 degrees.
      way = Normalize(Vec3(aside * std::tan(std::min(spread, 1.5f)), 1));
      break;
    }
    case Shape::Sphere:
      way = chance.OnUnitSphere();
      place = way * chance.Value() * size;
      break;
    case Shape::Box:
      place = Vec3(chance.Range(-1.f, 1.f), chance.Range(-1.f, 1.f), chance.Range(-1.f, 1.f)) * size;
      break;
  }
  Particle particle;
  particle.number = emitted_++;
  particle.speed = way * Between(startSpeed) + velocity;
  // Place and speed were chosen in the object's space. Unless the particles follow it, they go to
  // world space now, and later moves of the object don't touch them.
  if (!followsObject) {
    place = transform().PointToWorld(place);
    particle.speed = transform().DirectionToWorld(particle.speed);
  }
  particle.place = place + particle.speed * secondsAgo;
  particle.age = secondsAgo;
  // The age is divided by the lifetime in Visit and Face, so it can't be zero.
  particle.lifetime = std::max(Between(lifetime), .001f);
  particle.size = Between(startSize) * sizeMultiplier_;
  particle.turn = Between(startTurn);
  particle.turning = Between(turning);
  particles_.push_back(particle);
}

void ParticleSystem::Simulate(float seconds) {
  if (!playing_ || seconds <= 0) return;
  for (Particle& p : particles_) {
    p.age += seconds;
    p.speed.y -= gravity * fall * seconds;
    // The exponential slows by the same share over a second however the steps divide it;
    // subtracting a part per step would not.
    if (drag > 0) p.speed *= std::exp(-drag * seconds);
    p.place += p.speed * seconds;
    p.turn += p.turning * seconds;
  }
  // The expired go first, to make room under maxParticles for the new ones.
  std::erase_if(particles_, [](const Particle& p) { return p.age >= p.lifetime; });

  if (emitting_) {
    // In a long step the particles spread over it, and a round may end within.
    float left = seconds;
    // Each pass goes to the end of the step or of the round, whichever is first. A loop without a
    // duration takes the step whole.
    while (left > 0 && emitting_) {
      float here = loop && duration <= 0 ? left : std::min(left, std::max(duration - time_, 0.f));
      owed_ += rate * here;
      left -= here;
      time_ += here;
      // What exceeds maxParticles is not carried over; only the fraction below one stays owed.
      int count = std::min(int(owed_), maxParticles);
      // The births are spread evenly over the stretch. At a rate of 7, a step of .5 owes 3.5:
      // three particles get the ages .125, .25 and .375, and .5 is kept for the next step.
      for (int i = 0; i < count; ++i) EmitOne(left + here * (i + 1) / (count + 1));
      owed_ -= std::floor(owed_);
      if (time_ < duration || duration <= 0) {
        // Without a duration, a system that doesn't loop gives its burst and stops here.
        emitting_ = loop || duration > 0;
        continue;
      }
      if (loop) {
        time_ = 0;
        Emit(burst);
      } else {
        emitting_ = false;
      }
    }
    // In a long step, a new particle may already be older than its lifetime.
    std::erase_if(particles_, [](const Particle& p) { return p.age >= p.lifetime; });
  }
  playing_ = emitting_ || !particles_.empty();
}

void ParticleSystem::Visit(const std::function<void(uint32_t, float, Vec3&)>& visit) {
  for (Particle& particle : particles_)
    visit(particle.number, particle.age / particle.lifetime, particle.place);
}

void ParticleSystem::OnUpdate() { Simulate(Time::Step() * speed); }

void ParticleSystem::Activated() {
  Renderer::Activated();
  particles_.reserve(size_t(std::clamp(burst, 0, maxParticles)));  // it may come in a physics step
  if (playOnEnable) Play(false);
}

void ParticleSystem::Deactivated() {
  Renderer::Deactivated();
  Stop(false, true);
}

Bounds ParticleSystem::WorldBounds() const {
  Mat4 toWorld = followsObject ? transform().ToWorld() : Mat4(1);
  Bounds bounds{transform().Position(), Vec3(0)};
  // Starts at a particle rather than at the object, which may have moved far from them.
  if (!particles_.empty()) bounds.center = Vec3(toWorld * Vec4(particles_[0].place, 1));
  for (const Particle& p : particles_) {
    Vec3 place(toWorld * Vec4(p.place, 1));
    bounds.Encapsulate({place, Vec3(p.size)});
  }
  return bounds;
}

// The vertices are already in world space, so the object's own matrix must not be applied again.
Mat4 ParticleSystem::ToWorld(Vec3) const { return Mat4(1); }
// The mesh of the last particles stays in drawn_, so an empty system must return none.
const Mesh* ParticleSystem::DrawnMesh() const { return particles_.empty() || !drawn_ ? nullptr : &*drawn_; }

void ParticleSystem::Face(const Camera& camera) {
  constexpr float nearest = 5;  // metres: from nearer, what is solid would hide the world
  if (particles_.empty()) return;
  if (!drawn_) drawn_ = New<Mesh>();
  const Transform& view = camera.transform();
  Vec3 right = view.Right(), up = view.Up(), eye = view.Position();
  const Transform& own = transform();
  Quads quads;
  for (const Particle& p : particles_) {
    float share = std::min(p.age / p.lifetime, 1.f), half = p.size * Lerp(1, endSize, share) / 2;
    Vec3 place = followsObject ? own.PointToWorld(p.place) : p.place;
    Vec3 speed = followsObject ? own.DirectionToWorld(p.speed) : p.speed;
    Color color = ColorAt(colors, share);
    if (mesh) {
      // At 2 of the 5 metres, the mesh has 40% of its size.
      half *= std::min(glm::distance(place, eye) / nearest, 1.f);
      quads.AddMesh(*mesh, place, Euler(p.turn, p.turn * .7f, p.turn * .4f), half * 2, color);
      continue;
    }
    Vec3 x = right, y = up;
    float length = half;
    if (facing == Facing::Up) {
      // Flat in the world's plane of right and forward; the local `right` is the camera's, hence
      // the qualified name.
      x = engine::right, y = forward;
    } else if (facing == Facing::Flight && Length(speed) > .001f) {
      y = Normalize(speed);
      // Across both the flight and the line of sight, so the quad shows the eye its broad side.
      x = Normalize(glm::cross(y, place - eye));
      // Half, because `length` runs from the middle: speed 10 with stretch .1 adds .5 at either
      // end.
      length += Length(speed) * stretch / 2;
    }
    if (p.turn != 0 && facing != Facing::Flight) {
      float c = std::cos(glm::radians(p.turn)), s = std::sin(glm::radians(p.turn));
      // Held apart, because y still needs the old x.
      Vec3 turned = x * c + y * s;
      y = y * c - x * s, x = turned;
    }
    quads.Add(place, x * half, y * length, color, glow);
  }
  quads.MoveTo(*drawn_);
}

}  // namespace engine
