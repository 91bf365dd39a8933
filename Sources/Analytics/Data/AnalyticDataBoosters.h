// How many boosters lay on the track of this level, and how many the player took.
#pragma once

#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {
enum class EBoosterType : int;
}

namespace Ortavia::Analytics::Velodash {

class AnalyticDataBoosters final : public engine::Object {
 public:
  struct Amounts {
    int Nitro = 0, Shield = 0, Magnet = 0, X2Currency = 0;
  };
  AnalyticDataBoosters();
  void Dispose() { listens_.Clear(); }

  const Amounts& Spawned() const { return spawned_; }
  const Amounts& Collected() const { return collected_; }

 private:
  using EBoosterType = Ortavia::Velodash::EBoosterType;
  static void Count(Amounts& amounts, EBoosterType type);
  void OnSpawned(EBoosterType type) { Count(spawned_, type); }
  void OnCollected(EBoosterType type) { Count(collected_, type); }
  void OnLevelCleared() { spawned_ = collected_ = {}; }

  Amounts spawned_, collected_;
  engine::GuardedSubscriptions listens_;
};

}  // namespace Ortavia::Analytics::Velodash
