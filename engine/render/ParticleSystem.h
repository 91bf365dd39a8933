// Sparks, smoke, flakes, flying pieces.
#pragma once

#include <functional>
#include <vector>

#include "engine/render/Renderer.h"

namespace engine {

/// Counts and durations are true without a picture. Its chance doesn't touch the game's.
class ParticleSystem : public Renderer {
 public:
  enum class Shape { Point, Cone, Sphere, Box };
  enum class Facing {
    Camera,
    Flight,
    Up
  };  // towards the camera; stretched along its way; flat on the ground

  // How it emits.
  float duration = 1;  // seconds
  float speed = 1;     // of its time
  bool loop = false;
  bool playOnEnable = true;
  float rate = 0;  // particles a second
  int burst = 0;   // at once, when a round begins
  int maxParticles = 200;
  Shape shape = Shape::Cone;
  float angle = 25;  // of the cone, degrees
  Vec3 size{0.1f};   // of the sphere or box it starts in, half of it

  // What a particle does. Pairs are the least and the most.
  Vec2 lifetime{1, 1};    // seconds
  Vec2 startSpeed{1, 1};  // metres a second, along the shape
  Vec2 startSize{0.1f, 0.1f};
  Vec2 startTurn{0, 0}, turning{0, 0};                    // degrees, degrees a second
  Vec3 velocity{0};                                       // on top, in the object's own axes
  float gravity = 0;                                      // of the world's
  float drag = 0;                                         // share of the speed lost a second
  bool followsObject = false;                             // or stays in the world where it was emitted
  std::vector<Color> colors{{1, 1, 1, 1}, {1, 1, 1, 0}};  // over its life, at even steps
  float endSize = 1;                                      // times the start's
  float glow = 0;
  Facing facing = Facing::Camera;
  float stretch = 0;  // seconds of its flight that a particle is long
  Ref<Mesh> mesh;     // instead of a flat square

  /// With all systems below it, when `children` says so.
  void Play(bool children = true);
  /// Ends emission; what lives runs out, or goes at once.
  void Stop(bool children = true, bool clear = false);
  void Clear(bool children = true);
  void Emit(int count);

  bool IsPlaying() const { return playing_; }  // since Play, until the last particle has died
  bool IsEmitting() const { return emitting_; }
  bool IsAlive(bool children = true) const;  // emits or has particles
  int ParticleCount() const { return int(particles_.size()); }
  /// What lives, to be moved by hand: its number, its age from 0 to 1, and its place in the world, or in the
  /// object when it follows that.
  void Visit(const std::function<void(uint32_t number, float age, Vec3& place)>& visit);
  float StartSizeMultiplier() const { return sizeMultiplier_; }
  void SetStartSizeMultiplier(float factor) { sizeMultiplier_ = factor; }

  /// Moves on by this many seconds.
  void Simulate(float seconds);

  Bounds WorldBounds() const override;
  const Mesh* DrawnMesh() const override;
  Mat4 ToWorld(Vec3 eye) const override;
  void Face(const Camera& camera) override;

 protected:
  void OnUpdate() override;
  void Activated() override;
  void Deactivated() override;

 private:
  struct Particle {
    Vec3 place, speed;
    float age, lifetime, size, turn, turning;
    uint32_t number;
  };
  void EmitOne(float secondsAgo);
  void ForAll(bool children, const std::function<void(ParticleSystem&)>& work);

  std::vector<Particle, Reused<Particle>> particles_;
  float time_ = 0, owed_ = 0, sizeMultiplier_ = 1;
  bool playing_ = false, emitting_ = false;
  uint32_t emitted_ = 0;
  Ref<Mesh> drawn_;  // made anew for each picture
  REFLECTED(ParticleSystem);
};

}  // namespace engine
