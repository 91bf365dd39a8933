/*
 * Handles a car picking up a coin: the player's car gets the amount, the events and a rising
 * sound, while another car only sets off the effect. OnCollected leaves the sound to PlaySound,
 * which asks the race's sequence manager for the next height. That state belongs to the race and
 * not to the coin, so different coins build one rising series.
 */
#include "Sources/game/Collectables/Core/CollectableCurrency.h"

#include <algorithm>

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Race/Race.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Sound/SoundParameters.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/Map.h"
#include "engine/host/Time.h"
#include "engine/json/Value.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CollectableCurrency) {
  BASE(CollectableOnTrackBase);
  FIELD(_amount);
  FIELD(_playerVFX);
  FIELD(_collectSound);
}

float CollectableCurrencySequenceManager::RegisterCollectAndGetRtpcValue() {
  const Sound::SoundParameters& sounds = *The::SoundParameters();
  double now = Time::Game();
  if (now - _lastCollectTime > sounds.CurrencyCollectionSeriesInterval) _pitchStep = 0;
  _lastCollectTime = now;
  // With a maximum of 10 and a coefficient of 1, the first coin of a series gives 0.1, the second
  // 0.2, and the tenth and later ones 1.
  _pitchStep = std::min(_pitchStep + 1, sounds.CurrencyCollectionMaxPitchSteps);
  float height = Clamp01(float(_pitchStep) / float(sounds.CurrencyCollectionMaxPitchSteps) *
                         sounds.CurrencyCollectionIncrementCoefficient);
  LogInfo(Format("RTPC value: {0}", height));
  return height;
}

void CollectableCurrency::OnCollected(const Ref<SceneObject>& collectingCar) {
  if (!collectingCar->Get<CarActor>()) return;
  bool isPlayer = bool(collectingCar->Get<PlayerCarActor>());
  if (isPlayer) {
    The::RaceEvents()->CurrencyCollected.Invoke(_amount);
    The::EventManager()->InvokeCollectableCollected(this, {});
    PlaySound();
  }
  // Whichever car comes first uses up the effect, as Play moves the particle system to that car;
  // the lines above run again at a later call.
  if (!std::exchange(_effectActivated, true)) _playerVFX.Play(collectingCar->transform(), isPlayer);
}

void CollectableCurrency::PlaySound() {
  const Ref<Race>& race = Race::Current();
  if (!race) return;
  float height = race->CollectableCurrencySequenceManager()->RegisterCollectAndGetRtpcValue();
  // On its own object: on the car its height would also change the coins that still ring.
  if (auto sound = _collectSound.CreateInstance(&sceneObject())) {
    sound->SetParameter(The::SoundParameters()->CurrencyCollectedParameter, height);
    sound->Play();
  }
}

}  // namespace Ortavia::Velodash
