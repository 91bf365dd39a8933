// Gives cars the boosters that they find, and takes them away when they return to the road.
#pragma once

#include <functional>
#include <vector>

#include "engine/core/Object.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

enum class EBoosterType : int;
class AICarActor;
class CarActor;
class CollectableNitroBoosterImplementation;
class CollectableShieldBoosterImplementation;
class CrashNitroBoosterImplementation;
class IBoosterImplementation;
class NitroBoosterDefinition;
class PlayerCarActor;
class PlayerNitroBoosterImplementation;
class PlayerShieldBoosterImplementation;
class ShieldBoosterDefinition;

/// One kind of booster for the player's car.
class BoosterServiceProvider : public engine::Object {
 public:
  /// Ends what was found.
  virtual void Dispose();

 protected:
  BoosterServiceProvider(engine::Ref<PlayerCarActor> car, EBoosterType type);
  virtual void Add() = 0;
  virtual void RemoveCollected() = 0;
  const engine::Ref<PlayerCarActor> car_;

 private:
  void OnCollected(EBoosterType type);
  void OnCarRespawned(const engine::Ref<CarActor>& car);
  const EBoosterType type_;
  engine::Subscriptions listens_;
};

/// One that is found makes the one at work last longer.
class BoosterServiceProviderNitro final : public BoosterServiceProvider {
 public:
  explicit BoosterServiceProviderNitro(engine::Ref<PlayerCarActor> car);
  /// The one that charges pay for.
  engine::Ref<IBoosterImplementation> GetDefaultBoosterImplementation();
  /// Seconds that it still had; 0 when there was none.
  float EndFound();
  /// A consolation, for so many seconds.
  void GiveAfterCrash(float seconds);

 private:
  void Add() override;
  void RemoveCollected() override;
  const engine::Ref<NitroBoosterDefinition> _boosterDefinition;
  engine::Ref<CollectableNitroBoosterImplementation> _boosterImplementation;
  engine::Ref<PlayerNitroBoosterImplementation> _defaultBoosterImplementation;
  engine::Ref<CrashNitroBoosterImplementation> crashBoosterImplementation_;
};

/// While one that was found works, the one with charges waits and keeps them.
class BoosterServiceProviderShield final : public BoosterServiceProvider {
 public:
  explicit BoosterServiceProviderShield(engine::Ref<PlayerCarActor> car);
  engine::Ref<IBoosterImplementation> GetDefaultBoosterImplementation();
  void Dispose() override;

 private:
  void Add() override;
  void RemoveCollected() override;
  void OnBoosterEffectEnded(EBoosterType type);
  void OnLevelCompleted(bool) { _chargesLeftCached = 0; }
  void OnLevelCleared() { _chargesLeftCached = 0; }
  const engine::Ref<ShieldBoosterDefinition> _boosterDefinition;
  engine::Ref<CollectableShieldBoosterImplementation> _boosterImplementation;
  engine::Ref<PlayerShieldBoosterImplementation> _defaultBoosterImplementation;
  int _chargesLeftCached = 0;
  engine::Subscriptions listens_;
};

/// Magnet and double money: until the car respawns or the level ends.
class BoosterServiceProviderCollector final : public BoosterServiceProvider {
 public:
  using MakeBooster = std::function<engine::Ref<IBoosterImplementation>(const engine::Ref<CarActor>& car)>;
  BoosterServiceProviderCollector(engine::Ref<PlayerCarActor> car, EBoosterType type, MakeBooster make);
  void Dispose() override;

 private:
  void Add() override;
  void RemoveCollected() override;
  void OnLevelCompleted(bool) { RemoveCollected(); }
  const MakeBooster make_;
  engine::Ref<IBoosterImplementation> _boosterImplementation;
  engine::Subscriptions listens_;
};

/// All of the player's car.
class PlayerBoosters final : public engine::Object {
 public:
  explicit PlayerBoosters(const engine::Ref<PlayerCarActor>& car);
  void Dispose();
  BoosterServiceProviderNitro& Nitro() const { return *nitro_; }
  BoosterServiceProviderShield& Shield() const { return *shield_; }

 private:
  const engine::Ref<BoosterServiceProviderNitro> nitro_;
  const engine::Ref<BoosterServiceProviderShield> shield_;
  const engine::Ref<BoosterServiceProvider> magnet_, currencyX2_;
};

/// One kind of booster for a bot's car: the same object each time, and for a certain time.
class BotBoosterServiceProvider final : public engine::Object {
 public:
  BotBoosterServiceProvider(engine::Ref<AICarActor> car, EBoosterType type,
                            engine::Ref<IBoosterImplementation> booster, float seconds);
  void Dispose();

 private:
  void OnCollected(EBoosterType type, const engine::Ref<AICarActor>& car);
  void OnCarRespawned(const engine::Ref<CarActor>& car);

  const engine::Ref<AICarActor> _carActor;
  const EBoosterType type_;
  const engine::Ref<IBoosterImplementation> _botBoosterImplementation;
  const float _boosterTimeDurationSeconds;
  engine::Subscriptions listens_;
};

/// All of a bot's car.
class BotBoosters final : public engine::Object {
 public:
  explicit BotBoosters(const engine::Ref<AICarActor>& car);
  void Dispose();

 private:
  std::vector<engine::Ref<BotBoosterServiceProvider>> providers_;
};

}  // namespace Ortavia::Velodash
