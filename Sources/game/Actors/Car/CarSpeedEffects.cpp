/*
 * Turns a car's speed into particle playback and trail lifetime each frame, and its height above
 * the road into whether the neon object is on. The particle and trail components look for a car
 * among their parents when none was set. The neon handler has no such search and idles until both
 * its references are set.
 */
#include "Sources/game/Actors/Car/CarSpeedEffects.h"

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Trail.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(ParticlesHandlerByCarSpeed) {
  BASE(Component);
  FIELD(playWhenAbove);
  FIELD(SpeedThreshold);
  FIELD(playerCar);
  FIELD(car);
  FIELD(particles);
}
REFLECT(TrailLifetimeByCarSpeed) {
  BASE(Component);
  FIELD(maxSpeed);
  FIELD(timeToSpeedCurve);
  FIELD(car);
  FIELD(Trails);
}
REFLECT(CarNeonHandler) {
  BASE(Component);
  FIELD(Car);
  FIELD(NeonObject);
  FIELD(maxHeight);
  FIELD(heightToAlphaCurve);
}

void ParticlesHandlerByCarSpeed::OnCreate() {
  if (!car) car = GetInParents<CarActor>(true);
}

void ParticlesHandlerByCarSpeed::SetParticles(std::vector<Ref<ParticleSystem>> newParticles) {
  particles = std::move(newParticles);
  SetEnabled(true);
}

void ParticlesHandlerByCarSpeed::OnLateUpdate() {
  // With nothing to play the component switches itself off; SetParticles switches it on again.
  if (particles.empty()) return SetEnabled(false);
  Ref<CarActor> target = playerCar ? Ref<CarActor>(The::PlayerCar()) : car;
  if (!target) return;
  float speed = target->SpeedInKmPerHour();
  // Both comparisons are strict, so at exactly the threshold neither mode plays.
  bool plays = playWhenAbove ? speed > SpeedThreshold : speed < SpeedThreshold;
  for (const auto& system : particles) {
    if (!system || system->IsEmitting() == plays) continue;
    if (plays) {
      system->Play();
    } else {
      system->Stop();
    }
  }
}

void TrailLifetimeByCarSpeed::OnCreate() {
  if (!car) car = GetInParents<CarActor>(true);
}

void TrailLifetimeByCarSpeed::OnLateUpdate() {
  if (!car) return;
  float lifetime = timeToSpeedCurve.At(Clamp01(car->SpeedInKmPerHour() / maxSpeed));
  for (const auto& trail : Trails) {
    if (trail) trail->lifetime = lifetime;
  }
}

void CarNeonHandler::OnUpdate() {
  if (!Car || !NeonObject) return;
  // The curve's value works as a switch, not a fade: 0.6 shows the neon, 0.5 hides it.
  NeonObject->SetActive(heightToAlphaCurve.At(Clamp01(Car->HeightAboveRoad() / maxHeight)) > 0.5f);
}

}  // namespace Ortavia::Velodash
