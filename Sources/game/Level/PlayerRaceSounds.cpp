/*
 * Turns what happens to the player's car into sounds and audio parameters. Race events play a
 * sound at once or note a new place, and each update works out landing, skid, place and way from
 * the car's state. Events are heard from OnEnable to OnDisable, and OnRaceStarted clears what an
 * earlier race left behind.
 */
#include "Sources/game/Level/PlayerRaceSounds.h"

#include <algorithm>

#include "Sources/game/Actors/Car/CarActor.h"
#include "Sources/game/Actors/Car/TrailEmitter.h"
#include "Sources/game/Race/CarsRaceDataUpdateSystem.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "engine/audio/Audio.h"
#include "engine/host/Time.h"
#include "engine/render/Trail.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash::Sound {

REFLECT(PlayerRaceSounds) {
  BASE(Component);
  FIELD(speedPad);
  FIELD(landing);
  FIELD(respawn);
  FIELD(overtake);
  FIELD(overtaken);
}

static constexpr float lowestJump = 0.5f, fullFall = 4;    // metres
static constexpr double placeHolds = 0.5, firstCrowd = 5;  // seconds: two cars side by side change places

void PlayerRaceSounds::OnCreate() {
  car_ = Get<CarActor>();
  for (const auto& wheel : sceneObject().GetAllInChildren<TrailEmitter>(true))
    skidMarks_.push_back(wheel->trail);
}

void PlayerRaceSounds::OnEnable() {
  audio::SetFocus(&sceneObject());
  RaceEvents& events = *The::RaceEvents();
  listens_.To<&PlayerRaceSounds::OnRaceStarted>(events.RaceStarted, this);
  listens_.To<&PlayerRaceSounds::OnPadEntered>(events.CarEnteredSpeedBoostArea, this);
  listens_.To<&PlayerRaceSounds::OnRespawned>(events.CarRespawned, this);
  listens_.To<&PlayerRaceSounds::OnPlaceChanged>(events.PlayerCarPlaceInRaceChanged, this);
}
void PlayerRaceSounds::OnDisable() { listens_.Clear(); }

void PlayerRaceSounds::OnRaceStarted() {
  highest_ = 0;
  place_ = toldPlace_ = way_ = 0;
  raceSince_ = Time::Game();
  audio::SetParameter("Way", 0);
}

void PlayerRaceSounds::OnPadEntered(const Ref<CarActor>& car) {
  // The event names whichever car entered a pad, so the others are filtered out here.
  if (car == car_) speedPad.Play(&sceneObject());
}
void PlayerRaceSounds::OnRespawned(const Ref<CarActor>& car) {
  if (car == car_) respawn.Play(&sceneObject());
}
void PlayerRaceSounds::OnPlaceChanged(int place) {
  place_ = place;
  placeSince_ = Time::Game();
}

void PlayerRaceSounds::OnUpdate() {
  // A respawning car counts as being on the road. That leads TellLanding to forget the height
  // reached, without the sound of a landing.
  TellLanding(car_->IsRespawning() ? 0 : car_->HeightAboveRoad());
  TellSkid();
  TellPlace();
  TellWay();
}

/// Where there is a mark, there is a sound; a long slide gets quieter.
void PlayerRaceSounds::TellSkid() {
  const bool skids = std::ranges::any_of(skidMarks_, [](const auto& mark) { return mark && mark->emitting; });
  // A slide starts at 100 and loses 60 a second, so it reaches its floor of 40 after one second.
  // Once the marks stop it is 0, and the next slide starts at 100 again.
  slip_ = !skids ? 0 : slip_ == 0 ? 100 : std::max(slip_ - 60 * Time::Step(), 40.f);
  audio::SetParameter("Slip", slip_, &sceneObject());
}

void PlayerRaceSounds::TellLanding(float height) {
  // Between 0.25 and 0.5 m nothing happens, so small bounces don't count as landings. A jump that
  // peaked at 2 m gives a FallHeight of 100 * 2 / 4 = 50.
  if (height > lowestJump) {
    highest_ = std::max(highest_, height);
  } else if (highest_ > 0 && height < lowestJump / 2) {
    audio::SetParameter("FallHeight", 100 * highest_ / fullFall, &sceneObject());
    if (!car_->IsRespawning()) landing.Play(&sceneObject());
    highest_ = 0;
  }
}

void PlayerRaceSounds::TellPlace() {
  const double now = Time::Game();
  // A place must hold for half a second. Going from 3 to 2 and back within that time ends at the
  // place already told, and nothing is heard.
  if (place_ == toldPlace_ || now - placeSince_ < placeHolds) return;
  const int before = std::exchange(toldPlace_, place_);
  // The place was marked as told above, so a change that stays silent here isn't made up for
  // later. A value of 0 before means the first place of the race, which nobody overtook for.
  if (before == 0 || now - raceSince_ < firstCrowd || car_->IsRespawning() || car_->IsFinished()) return;
  (place_ < before ? overtake : overtaken).Play(&sceneObject());
}

void PlayerRaceSounds::TellWay() {
  Ref<CarRaceData> data = CarActorExtensions::GetRaceData(car_);
  if (!data) return;
  const int way = std::clamp(int(100 * data->RacePercentCompleted()), 0, 100);
  // Sent only when the whole percent changes: 0.475 gives 47, and nothing more is sent until 48.
  if (way != std::exchange(way_, way)) audio::SetParameter("Way", float(way));
}

}  // namespace Ortavia::Velodash::Sound
