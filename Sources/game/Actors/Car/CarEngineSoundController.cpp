/*
 * Runs the engine sound of a car from the start of the race until the component is disabled. The
 * race event stops the old instance, makes a new one and plays it; from then on each update feeds
 * it the car's relative speed and its height above the road. Before the first start there is no
 * instance, and updates do nothing.
 */
#include "Sources/game/Actors/Car/CarEngineSoundController.h"

#include "Sources/game/Actors/Car/CarActor.h"
#include "Sources/game/Actors/Car/CarVisualConfigurator.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Sound/SoundParameters.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash::Sound {

REFLECT(CarEngineSoundController) {
  BASE(Component);
  FIELD(car);
  FIELD(sound);
  METHOD(Play);
  METHOD(Stop);
}

constexpr float maxHeightFromGround = 10;

void CarEngineSoundController::Play() {
  if (soundInstance) soundInstance->Play();
}
void CarEngineSoundController::Stop() {
  if (soundInstance) soundInstance->Stop();
}

void CarEngineSoundController::OnEnable() {
  listens_.To<&CarEngineSoundController::OnRaceStarted>(The::RaceEvents()->RaceStarted, this);
}
void CarEngineSoundController::OnDisable() {
  Stop();
  // The sounds of road and wind last as long as the car, and follow its speed.
  engine::Ref<SoundParameters> parameters = The::SoundParameters();
  if (soundInstance && parameters) soundInstance->SetParameter(parameters->CarRPMParameter, 0);
  listens_.Clear();
}
void CarEngineSoundController::OnRaceStarted() {
  Stop();  // a second race may begin before the car was switched off
  RefreshSoundInstance();
  Play();
}

void CarEngineSoundController::RefreshSoundInstance() {
  SoundItemID id = sound;
  // No sound set: the car's tier, found through a parent, picks the model whose engine sound is
  // used. Without such a parent no new instance is made.
  if (id.ID == 0) {
    engine::Ref<CarVisualConfigurator> look = GetInParents<CarVisualConfigurator>();
    if (!look) return;
    if (const auto model = The::CarBank()->GetCarWithTier(look->CurrentCarTier())) id = model->engineSound;
  }
  soundInstance = id.CreateInstance(&sceneObject());
  parameters_ = The::SoundParameters();
}

void CarEngineSoundController::OnUpdate() {
  if (!soundInstance) return;
  float fastest = car->MaxSpeed();
  // A share of the top speed: 90 of 180 km/h gives 0.5. The test for a top speed of 0 comes before
  // the division.
  float speed = car->IsRespawning() || fastest <= 0 ? 0 : car->SpeedInKmPerHour() / fastest;
  soundInstance->SetParameter(parameters_->CarRPMParameter, speed);
  // 2.5 m above the road gives 0.25.
  soundInstance->SetParameter(parameters_->CarLoadParameter, car->HeightAboveRoad() / maxHeightFromGround);
}

}  // namespace Ortavia::Velodash::Sound
