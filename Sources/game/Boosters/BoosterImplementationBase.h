// What nitro and shield have in common, the player's and the bots'.
#pragma once

#include "Sources/game/Boosters/IBoosterImplementation.h"
#include "engine/core/Object.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

enum class EBoosterType : int;
class CarActor;
class CarObstacleDestroyer;

/// Ends with its level. Whoever fires it holds it until then. Of the player's boosters the events tell: while
/// PlayerBoosterActivated and PlayerBoosterEffectEnded are raised, the effect is there.
class BoosterImplementationBase : public engine::Object, public IBoosterImplementation {
 public:
  bool IsBoosterActivated() const final { return m_IsBoosterActivated; }
  void ActivateBooster(int numberOfCharges) override;
  void ExtendByCharges(int) override {}
  void ExtendByTime(float) override {}
  void Remove() override;

  virtual EBoosterType BoosterType() const = 0;
  bool IsPlayer() const { return isPlayer_; }
  int NumberOfChargesToUse() const { return numberOfChargesToUse; }

 protected:
  explicit BoosterImplementationBase(engine::Ref<CarActor> car);
  virtual void OnBoosterApplying() = 0;
  virtual void OnBoosterRemoving() = 0;
  void StartBreakingObstacles();
  void StopBreakingObstacles();

  const engine::Ref<CarActor> carActor;
  int numberOfChargesToUse = 0;

 private:
  void OnLevelCompleted(bool) { Remove(); }
  void OnLevelCleared() { Remove(); }

  const bool isPlayer_;
  bool m_IsBoosterActivated = false;
  engine::Ref<CarObstacleDestroyer> carObstacleDestroyer;
  engine::Subscriptions listens_;
};

}  // namespace Ortavia::Velodash
