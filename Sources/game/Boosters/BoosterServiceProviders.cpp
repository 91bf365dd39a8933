/*
 * Turns collected and respawn events into calls on booster objects. For the player's car a shared
 * base hears both events, checks type and car, and leaves the work to Add and RemoveCollected,
 * which each kind of booster carries out in its own way. A bot's car has one provider per kind,
 * and each reuses a single booster object that it was given. Providers hold their subscriptions
 * until Dispose, which drops them first and then ends the booster that was found.
 */
#include "Sources/game/Boosters/BoosterServiceProviders.h"

#include "Sources/game/Actors/Car/AICarActor.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Boosters/BoosterTimerInfoProvider.h"
#include "Sources/game/Boosters/CurrencyX2BoosterImplementation.h"
#include "Sources/game/Boosters/MagnetBoosterImplementation.h"
#include "Sources/game/Boosters/NitroBoosterImplementation.h"
#include "Sources/game/Boosters/ShieldBoosterImplementation.h"
#include "Sources/game/Parameters/Boosters/BoosterDefinitions.h"
#include "Sources/game/Parameters/Boosters/BoostersParameters.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"

using namespace engine;

namespace Ortavia::Velodash {

// Looks the definition up by type and casts it to the class that the caller needs. A missing entry
// and one of another class both end in the exception, so callers use the result without a check.
template <class Definition>
static Ref<Definition> DefinitionOf(EBoosterType type) {
  auto definition = As<Definition>(The::BoostersParameters()->GetBoosterDefinitionByBoosterType(type));
  if (!definition) throw StateError("BoostersParameters lacks a booster: nitro, shield or magnet");
  return definition;
}

// ---- The player's ----

BoosterServiceProvider::BoosterServiceProvider(Ref<PlayerCarActor> car, EBoosterType type)
    : car_(std::move(car)), type_(type) {
  // Both handlers end in pure virtual methods, so neither event may be raised until the derived
  // constructor has finished.
  listens_.To<&BoosterServiceProvider::OnCollected>(The::RaceEvents()->PlayerBoosterCollected, this);
  listens_.To<&BoosterServiceProvider::OnCarRespawned>(The::RaceEvents()->CarRespawned, this);
}

// Unsubscribes first, so that nothing raised while the booster is being removed can add a new one.
void BoosterServiceProvider::Dispose() {
  listens_.Clear();
  RemoveCollected();
}

void BoosterServiceProvider::OnCollected(EBoosterType type) {
  if (type == type_) Add();
}
void BoosterServiceProvider::OnCarRespawned(const Ref<CarActor>& car) {
  // The event comes for bots' cars too; only this car's return ends the booster.
  if (car == car_) RemoveCollected();
}

// Listens for CollectableNitro but reads its settings under Nitro: the found nitro and the one
// paid with charges share one definition. The shield below does the same.
BoosterServiceProviderNitro::BoosterServiceProviderNitro(Ref<PlayerCarActor> car)
    : BoosterServiceProvider(std::move(car), EBoosterType::CollectableNitro),
      _boosterDefinition(DefinitionOf<NitroBoosterDefinition>(EBoosterType::Nitro)) {}

Ref<IBoosterImplementation> BoosterServiceProviderNitro::GetDefaultBoosterImplementation() {
  // A running booster is handed out again, a finished or unused one is replaced. Two calls without
  // an activation between them therefore give two objects, and the caller has to activate the one
  // it got last for this provider to know of it.
  if (!_defaultBoosterImplementation || !_defaultBoosterImplementation->IsBoosterActivated()) {
    _defaultBoosterImplementation = New<PlayerNitroBoosterImplementation>(_boosterDefinition, car_);
  }
  return _defaultBoosterImplementation;
}

void BoosterServiceProviderNitro::GiveAfterCrash(float seconds) {
  // Ends an earlier consolation first, so that two of them never overlap.
  if (crashBoosterImplementation_) crashBoosterImplementation_->Remove();
  crashBoosterImplementation_ = New<CrashNitroBoosterImplementation>(_boosterDefinition, car_, seconds);
  crashBoosterImplementation_->ActivateBooster(1);
}

float BoosterServiceProviderNitro::EndFound() {
  if (!_boosterImplementation || !_boosterImplementation->IsBoosterActivated()) return 0;
  // Read before Remove, while the timer still belongs to a running booster.
  float left = _boosterImplementation->BoosterTimerInfoProvider()->TimeLeft();
  _boosterImplementation->Remove();
  return left;
}

// Tries the nitro paid with charges first, then the found one, and lengthens whichever is running
// by the player's full duration. Only when neither runs does a new one start, so a pickup doesn't
// put a second nitro on top of these. The crash nitro isn't considered.
void BoosterServiceProviderNitro::Add() {
  float seconds = _boosterDefinition->internalData.durationSecondsForPlayer;
  if (_defaultBoosterImplementation && _defaultBoosterImplementation->IsBoosterActivated()) {
    _defaultBoosterImplementation->ExtendByTime(seconds);
  } else if (_boosterImplementation && _boosterImplementation->IsBoosterActivated()) {
    _boosterImplementation->ExtendByTime(seconds);
  } else {
    _boosterImplementation = New<CollectableNitroBoosterImplementation>(_boosterDefinition, car_);
    _boosterImplementation->ActivateBooster(1);
  }
}

// Touches only the found nitro; the one paid with charges and the crash nitro are left as they
// are.
void BoosterServiceProviderNitro::RemoveCollected() {
  if (_boosterImplementation) _boosterImplementation->Remove();
}

BoosterServiceProviderShield::BoosterServiceProviderShield(Ref<PlayerCarActor> car)
    : BoosterServiceProvider(std::move(car), EBoosterType::CollectableShield),
      _boosterDefinition(DefinitionOf<ShieldBoosterDefinition>(EBoosterType::Shield)) {
  // This is how the waiting charges come back: the found shield's end is heard here, whatever
  // caused it.
  listens_.To<&BoosterServiceProviderShield::OnBoosterEffectEnded>(
      The::RaceEvents()->PlayerBoosterEffectEnded, this);
  // Heard before the shield itself hears it: nothing comes back when the race is over.
  listens_.To<&BoosterServiceProviderShield::OnLevelCompleted>(The::LevelEvents()->LevelCompleted, this);
  listens_.To<&BoosterServiceProviderShield::OnLevelCleared>(The::LevelEvents()->LevelCleared, this);
}

void BoosterServiceProviderShield::Dispose() {
  // Has to come before the base's Dispose. That one removes the found shield, whose end would
  // otherwise be heard here and would start the shield with charges again.
  listens_.Clear();
  BoosterServiceProvider::Dispose();
}

Ref<IBoosterImplementation> BoosterServiceProviderShield::GetDefaultBoosterImplementation() {
  if (!_defaultBoosterImplementation || !_defaultBoosterImplementation->IsBoosterActivated()) {
    _defaultBoosterImplementation = New<PlayerShieldBoosterImplementation>(_boosterDefinition, car_);
  }
  return _defaultBoosterImplementation;
}

// Lets a found shield take over from the one with charges. With 2 charges left, 2 is cached, the
// charged shield is removed and the found one starts; when that ends, OnBoosterEffectEnded
// activates the charged one with 2.
void BoosterServiceProviderShield::Add() {
  if (_defaultBoosterImplementation && _defaultBoosterImplementation->IsBoosterActivated()) {
    // The count must be taken before Remove ends the shield that holds it.
    _chargesLeftCached = _defaultBoosterImplementation->BoosterChargesLeft();
    _defaultBoosterImplementation->Remove();
  }
  if (_boosterImplementation && _boosterImplementation->IsBoosterActivated()) {
    // Lengthening keeps the same shield at work, so charges cached earlier go on waiting for its
    // end.
    _boosterImplementation->ExtendByTime(_boosterDefinition->_shieldDurationSecondsForPlayer);
  } else {
    _boosterImplementation = New<CollectableShieldBoosterImplementation>(_boosterDefinition, car_);
    _boosterImplementation->ActivateBooster(1);
  }
}

void BoosterServiceProviderShield::OnBoosterEffectEnded(EBoosterType type) {
  if (type != EBoosterType::CollectableShield) return;
  // Sets the cache to 0 before activating, so the same charges can't be given back twice. A count
  // above 0 also means that Add has seen a charged shield, so the reference below is set.
  if (int charges = std::exchange(_chargesLeftCached, 0)) {
    _defaultBoosterImplementation->ActivateBooster(charges);
  }
}

void BoosterServiceProviderShield::RemoveCollected() {
  if (_boosterImplementation) _boosterImplementation->Remove();
}

BoosterServiceProviderCollector::BoosterServiceProviderCollector(Ref<PlayerCarActor> car, EBoosterType type,
                                                                 MakeBooster make)
    : BoosterServiceProvider(std::move(car), type), make_(std::move(make)) {
  // Magnet and double money don't watch the level themselves, so the provider ends them both when
  // it is completed and when it is cleared.
  listens_.To<&BoosterServiceProviderCollector::OnLevelCompleted>(The::LevelEvents()->LevelCompleted, this);
  listens_.To<&BoosterServiceProviderCollector::RemoveCollected>(The::LevelEvents()->LevelCleared, this);
}

void BoosterServiceProviderCollector::Dispose() {
  // The base has its own list of subscriptions and clears that itself; this one holds just the
  // level events.
  listens_.Clear();
  BoosterServiceProvider::Dispose();
}

void BoosterServiceProviderCollector::Add() {
  // A second find while the first still works changes nothing: there is no time to lengthen, as
  // the booster lasts until respawn or the end of the level.
  if (_boosterImplementation && _boosterImplementation->IsBoosterActivated()) return;
  _boosterImplementation = make_(car_);
  _boosterImplementation->ActivateBooster(1);
}

void BoosterServiceProviderCollector::RemoveCollected() {
  if (_boosterImplementation) _boosterImplementation->Remove();
}

static Ref<IBoosterImplementation> MakeMagnet(const Ref<CarActor>& car) {
  // Looked up at each pickup, not when the provider is built, so a missing magnet definition
  // throws only when a magnet is found.
  auto definition = DefinitionOf<MagnetBoosterDefinition>(EBoosterType::CollectableMagnet);
  return New<MagnetBoosterImplementation>(car, definition->m_VfxPrefab, EBoosterType::CollectableMagnet,
                                          definition->m_CollectableTriggerRadiusMultiplier);
}
static Ref<IBoosterImplementation> MakeCurrencyX2(const Ref<CarActor>& car) {
  return New<CurrencyX2BoosterImplementation>(car);
}

PlayerBoosters::PlayerBoosters(const Ref<PlayerCarActor>& car)
    : nitro_(New<BoosterServiceProviderNitro>(car)),
      shield_(New<BoosterServiceProviderShield>(car)),
      magnet_(New<BoosterServiceProviderCollector>(car, EBoosterType::CollectableMagnet, MakeMagnet)),
      currencyX2_(
          New<BoosterServiceProviderCollector>(car, EBoosterType::CollectableCurrencyX2, MakeCurrencyX2)) {}

void PlayerBoosters::Dispose() {
  // The references differ in type, so the loop goes through pointers to the base; Dispose is
  // virtual and runs each kind's own version.
  for (BoosterServiceProvider* provider :
       std::initializer_list<BoosterServiceProvider*>{&*nitro_, &*shield_, &*magnet_, &*currencyX2_}) {
    provider->Dispose();
  }
}

// ---- The bots' ----

BotBoosterServiceProvider::BotBoosterServiceProvider(Ref<AICarActor> car, EBoosterType type,
                                                     Ref<IBoosterImplementation> booster, float seconds)
    : _carActor(std::move(car)),
      type_(type),
      _botBoosterImplementation(std::move(booster)),
      _boosterTimeDurationSeconds(seconds) {
  // The event is shared by all bots, which is why OnCollected compares the car as well as the
  // type.
  listens_.To<&BotBoosterServiceProvider::OnCollected>(The::RaceEvents()->BotBoosterCollected, this);
  listens_.To<&BotBoosterServiceProvider::OnCarRespawned>(The::RaceEvents()->CarRespawned, this);
}

void BotBoosterServiceProvider::Dispose() {
  listens_.Clear();
  // The booster object exists from the start, whether or not it was ever found, so it is asked
  // first.
  if (_botBoosterImplementation->IsBoosterActivated()) _botBoosterImplementation->Remove();
}

void BotBoosterServiceProvider::OnCollected(EBoosterType type, const Ref<AICarActor>& car) {
  if (type != type_ || !(car == _carActor)) return;
  if (_botBoosterImplementation->IsBoosterActivated()) {
    // Adds a full duration to what is left. Double money found again with 2 seconds to go gets 5
    // more and runs for 7.
    _botBoosterImplementation->ExtendByTime(_boosterTimeDurationSeconds);
  } else {
    _botBoosterImplementation->ActivateBooster(1);
  }
}

void BotBoosterServiceProvider::OnCarRespawned(const Ref<CarActor>& car) {
  if (car == _carActor && _botBoosterImplementation->IsBoosterActivated())
    _botBoosterImplementation->Remove();
}

// Builds one provider for each of the four collectable kinds. The booster objects are made here,
// once, and are activated again at each pickup.
BotBoosters::BotBoosters(const Ref<AICarActor>& car) {
  constexpr float currencyX2Seconds = 5;
  auto add = [&](EBoosterType type, const Ref<IBoosterImplementation>& booster, float seconds) {
    providers_.push_back(New<BotBoosterServiceProvider>(car, type, booster, seconds));
  };
  auto nitro = DefinitionOf<NitroBoosterDefinition>(EBoosterType::Nitro);
  auto shield = DefinitionOf<ShieldBoosterDefinition>(EBoosterType::Shield);
  auto magnet = DefinitionOf<MagnetBoosterDefinition>(EBoosterType::CollectableMagnet);
  // Passed on twice: the booster uses it for a fresh activation, the provider for lengthening. The
  // two should stay equal, and the same goes for double money.
  float magnetSeconds = magnet->internalData.durationSecondsForBot;
  add(EBoosterType::CollectableNitro, New<CollectableNitroBoosterImplementation>(nitro, car),
      nitro->internalData.durationSecondsForBot);
  add(EBoosterType::CollectableShield, New<CollectableShieldBoosterImplementation>(shield, car),
      shield->_shieldDurationSecondsForBot);
  add(EBoosterType::CollectableMagnet,
      New<MagnetBoosterImplementationWithDuration>(car, magnet->m_VfxPrefab, EBoosterType::CollectableMagnet,
                                                   magnet->m_CollectableTriggerRadiusMultiplier,
                                                   magnetSeconds),
      magnetSeconds);
  add(EBoosterType::CollectableCurrencyX2,
      New<CurrencyX2BoosterImplementationWithDuration>(car, currencyX2Seconds), currencyX2Seconds);
}

void BotBoosters::Dispose() {
  for (const auto& provider : providers_) provider->Dispose();
  // Drops the providers, so a second Dispose finds nothing to do.
  providers_.clear();
}

}  // namespace Ortavia::Velodash
